import { Dimensions, LayoutRectangle, StyleSheet } from 'react-native';
import { Config, Edge, Errata, Gutter, loadYoga, MeasureMode, Node } from 'yoga-layout/load';

import { hostsIn, Instance, nameOf, placeOf, textsIn } from './tree';

// Devices lay out with Yoga's old rules ("errata"), a browser by the standard. Screens are only ever seen in a browser,
// so whatever the two lay out differently is a surprise on a device.

const TOLERANCE = 12; // points

type Style = Record<string, string | number | undefined>;

/** A native view with its place inside its parent. */
export type Box = { node: Instance; frame: LayoutRectangle; children: Box[] };

let yoga: Awaited<ReturnType<typeof loadYoga>>;

export async function prepareLayout(): Promise<void> {
  yoga = await loadYoga();
}

export function layOut(root: Instance, rules: 'device' | 'browser'): Box {
  const config = yoga.Config.create();
  config.setErrata(rules === 'device' ? Errata.All : Errata.None);
  const { width, height } = Dimensions.get('window');
  const window = build(root, { width, height }, config);
  window.view.calculateLayout(width, height);
  const box = window.read();
  window.view.freeRecursive();
  config.free();
  return box;
}

/** The topmost boxes whose size on a device is not that in a browser. */
export function differences(device: Box, browser: Box): string[] {
  const sides = ['width', 'height'] as const;
  if (sides.every((side) => Math.abs(device.frame[side] - browser.frame[side]) <= TOLERANCE))
    return device.children.flatMap((child, index) => differences(child, browser.children[index]!));
  const [onDevice, inBrowser] = widthCause(device, browser) ?? [device, browser];
  const size = ({ frame }: Box) => `${Math.round(frame.width)} x ${Math.round(frame.height)}`;
  const { node } = onDevice;
  return [
    `A ${nameOf(node)} is ${size(onDevice)} on a device and ${size(inBrowser)} in a browser. ` +
      'Most often a child has flex or flexGrow, and this parent no size of its own.' +
      `\n    style ${JSON.stringify(StyleSheet.flatten(node.props.style))}` +
      `\n    texts ${JSON.stringify(textsIn(node).slice(0, 5))}${placeOf(node)}`,
  ];
}

/** A box that grows too wide makes its line wrap, and all around it higher: it is the one to mend. */
function widthCause(device: Box, browser: Box): [Box, Box] | undefined {
  if (Math.abs(device.frame.width - browser.frame.width) > TOLERANCE) return [device, browser];
  const causes = device.children.flatMap((child, index) => {
    const cause = widthCause(child, browser.children[index]!);
    return cause ? [cause] : [];
  });
  // One that grows only takes what the culprit has left on its line.
  return causes.find(([{ node }]) => !styleOf(node).flexGrow && !styleOf(node).flex) ?? causes[0];
}

function build(node: Instance, style: Style, config: Config): { view: Node; read: () => Box } {
  const view = yoga.Node.create(config);
  for (const [key, value] of Object.entries(style)) if (value != null) setStyle(view, key, value);

  const isText = nameOf(node) === 'Text' || nameOf(node) === 'TextInput';
  if (isText)
    view.setMeasureFunc((room, mode) =>
      measure(node, style, mode === MeasureMode.Undefined ? Infinity : room),
    );
  const hosts = isText ? [] : hostsIn(node).filter((child) => typeof child !== 'string');
  const children = hosts.map((child, index) =>
    build(child, styleOf(child, index === hosts.length - 1 ? node : undefined), config),
  );
  children.forEach((child, index) => view.insertChild(child.view, index));

  function read(): Box {
    const { left: x, top: y, width, height } = view.getComputedLayout();
    return { node, frame: { x, y, width, height }, children: children.map((child) => child.read()) };
  }
  return { view, read };
}

/** Under Jest a scroll view lacks the styles that it gives itself and its content, which is its last child. */
function styleOf(node: Instance, lastChildOf?: Instance): Style {
  const direction = ({ props }: Instance) => ({ flexDirection: props.horizontal ? 'row' : 'column' });
  return (
    StyleSheet.flatten([
      nameOf(node) === 'RCTScrollView' && {
        flexGrow: 1,
        flexShrink: 1,
        overflow: 'scroll',
        ...direction(node),
      },
      lastChildOf &&
        nameOf(lastChildOf) === 'RCTScrollView' && [
          direction(lastChildOf),
          lastChildOf.props.contentContainerStyle,
        ],
      node.props.style,
    ]) ?? {}
  );
}

/** A character is taken to be half as wide as its font is large. */
function measure(node: Instance, style: Style, room: number) {
  const fontSize = Number(style.fontSize ?? 14);
  const isField = nameOf(node) === 'TextInput';
  const text: string = isField ? node.props.value || node.props.placeholder || '' : textsIn(node).join('');
  const width = (text.length * fontSize) / 2;
  const mostLines = node.props.numberOfLines || (isField && !node.props.multiline ? 1 : Infinity);
  const lines = Math.min(mostLines, Math.max(1, Math.ceil(width / Math.max(room, fontSize))));
  return { width: Math.min(width, room), height: lines * Number(style.lineHeight ?? fontSize * 1.2) };
}

// Each list is in the order of Yoga's own numbers.
const align = [
  'auto',
  'flex-start',
  'center',
  'flex-end',
  'stretch',
  'baseline',
  'space-between',
  'space-around',
  'space-evenly',
];
const keywords: Record<string, [setter: string, values: string[]]> = {
  alignContent: ['setAlignContent', align],
  alignItems: ['setAlignItems', align],
  alignSelf: ['setAlignSelf', align],
  display: ['setDisplay', ['flex', 'none', 'contents']],
  flexDirection: ['setFlexDirection', ['column', 'column-reverse', 'row', 'row-reverse']],
  flexWrap: ['setFlexWrap', ['nowrap', 'wrap', 'wrap-reverse']],
  justifyContent: [
    'setJustifyContent',
    ['flex-start', 'center', 'flex-end', 'space-between', 'space-around', 'space-evenly'],
  ],
  overflow: ['setOverflow', ['visible', 'hidden', 'scroll']],
  position: ['setPositionType', ['static', 'relative', 'absolute']],
};
const gutters: Record<string, Gutter> = { gap: Gutter.All, rowGap: Gutter.Row, columnGap: Gutter.Column };
const capital = (word: string) => word.charAt(0).toUpperCase() + word.slice(1);

function setStyle(view: Node, key: string, value: string | number): void {
  const call = (setter: string, ...values: unknown[]) => Reflect.get(view, setter).apply(view, values);
  const edge = (name: string) => Edge[capital(name || 'all') as keyof typeof Edge];
  const keyword = keywords[key];
  const [, spacing, side = ''] = /^(margin|padding|border(?=\w*Width))(\w*?)(?:Width)?$/.exec(key) ?? [];

  if (keyword) call(keyword[0], keyword[1].indexOf(String(value)));
  else if (spacing) call(`set${capital(spacing)}`, edge(side), value);
  else if (key in gutters) call('setGap', gutters[key], value);
  else if (/^(top|bottom|left|right|start|end)$/.test(key)) call('setPosition', edge(key), value);
  else if (key === 'inset') call('setPosition', Edge.All, value);
  else if (/^(flex(Grow|Shrink|Basis)?|aspectRatio|width|height|(min|max)(Width|Height))$/.test(key))
    call(`set${capital(key)}`, value);
}

const told = new WeakMap<Instance, string>();

/** Sends `onLayout` as a device would: lists then render the rows in sight, and what measures itself appears. */
export function sendLayoutEvents({ node, frame, children }: Box): void {
  const content = nameOf(node) === 'RCTScrollView' ? children.at(-1)?.frame : undefined;
  const news = JSON.stringify([frame, content]);
  if (told.get(node) !== news) {
    told.set(node, news);
    node.props.onLayout?.({ nativeEvent: { layout: frame }, persist() {} });
    if (content) node.props.onContentSizeChange?.(content.width, content.height);
  }
  children.forEach(sendLayoutEvents);
}
