import { format } from 'node:util';

import { cleanup, fireEvent, render, screen } from '@testing-library/react-native/pure';
import { createElement, Profiler } from 'react';
import { Keyboard } from 'react-native';

import { App } from '#/app/App';
import { isTablet, os } from '#/foundation/device';
import { shownToast, Toast } from '#/foundation/messages';

import { demoPassword } from '../../service/demo';
import { demoService } from '../demoService';
import { disagreements, focusedField, NativeField, pass, settle } from '../fields/nativeFields';
import { Box, differences, layOut, prepareLayout, sendLayoutEvents } from './layout';
import { brokenRules } from './rules';
import { ancestorsOf, controls, hostsIn, Instance, isHost, nameOf, textsIn } from './tree';

type Name = string | RegExp;

/**
 * The whole app as iOS and as Android run it, against a fresh stand-in service. Every step waits for what it needs, and
 * then holds all that is rendered against `rules.ts` and `layout.ts`. One walk a file, which is named
 * `test/walks/<feature>.phone.test.ts` or `<feature>.tablet.test.ts`.
 */
export function walk(title: string, steps: (device: Device) => Promise<void>): void {
  afterEach(cleanup);
  test(
    title,
    async () => {
      Error.stackTraceLimit = 100;
      await prepareLayout();
      const device = new Device();
      render(createElement(Profiler, { id: 'app', onRender: () => device.renders++ }, createElement(App)));
      await steps(device);
      device.check();
    },
    600_000, // with a cold cache, screens are compiled on the way
  );
}

/** The app as a person uses it: by what stands on its controls. Of several with one name, the first is taken. */
export class Device {
  /** Its `faults` let requests fail. */
  readonly service = demoService();
  private readonly errors = jest.spyOn(console, 'error').mockImplementation();
  /** Counts the changes of what is rendered. */
  renders = 0;
  private checked: number | undefined;
  private layout: { renders: number; box: Box } | undefined;
  private readonly toasts: Toast[] = [];

  constructor() {
    shownToast.subscribe(() => {
      const shown = shownToast.get();
      if (shown) this.toasts.push(shown);
    });
  }

  /** Signs a demo user in (service/demo.ts), as far as the dashboard's greeting. */
  async signIn(username: string): Promise<void> {
    await this.press('Login With Username');
    await this.type('Username', username);
    await this.type('Password', demoPassword);
    await this.press('LOGIN');
    await this.see(/^(Hello|Bonjour)/);
  }

  /** Goes to a home by its name in the menu, or on the tablet's rail. */
  async open(home: Name): Promise<void> {
    if (!isTablet) await this.press('Menu');
    await this.press(home);
  }

  /** Presses buttons, tabs, links or the like, one after another. As on a device, a field keeps the focus. */
  async press(...names: Name[]): Promise<void> {
    for (const name of names) {
      const control = await this.control(name);
      fireEvent.press(control, { nativeEvent: {}, persist() {} });
      await settle();
    }
  }

  /** Presses a control as VoiceOver and TalkBack do. */
  async activate(name: Name): Promise<void> {
    const control = await this.control(name);
    const action = { nativeEvent: { actionName: 'activate' } };
    if (os === 'android' && control.props.onAccessibilityAction)
      fireEvent(control, 'accessibilityAction', action);
    else if (os === 'ios' && control.props.onAccessibilityTap) fireEvent(control, 'accessibilityTap');
    else fireEvent.press(control, { nativeEvent: { touches: [] }, persist() {} }); // a simulated touch
  }

  /** Swipes a bar from its handle. The list around takes what the bar does not claim as a finger comes down. */
  async swipe(name: Name): Promise<void> {
    const step = new Error();
    const bar = await this.control(name);
    const { props } = ancestorsOf(bar).find((above) => above.props.onStartShouldSetResponderCapture)!;
    const [handle, label] = hostsIn(bar).map((part) => (part as Instance).parent!.instance);
    handle.contains = (view: unknown) => view === handle;
    const other = { startPageX: 0, currentPageX: 900 }; // a finger that swipes elsewhere
    const touch = (currentPageX: number, target = handle) => ({
      target,
      nativeEvent: { identifier: 1, touches: [] },
      touchHistory: { touchBank: [other, { startPageX: 0, currentPageX }] },
    });
    if (props.onStartShouldSetResponderCapture(touch(0, label)))
      throw failure(step, `No list can be scrolled from the label of ${name}.`);
    if (!props.onStartShouldSetResponderCapture(touch(0)))
      throw failure(step, `A list can take the touch from the handle of ${name}.`);

    props.onResponderGrant(touch(0));
    props.onResponderRelease(touch(0));
    await this.control(name); // not ordered
    props.onResponderRelease(touch(900));
    await settle();
  }

  /** Waits until it can be pressed. */
  control(name: Name): Promise<Instance> {
    return this.find(`control ${name}`, () =>
      screen
        .queryAllByRole(controls, { name, disabled: false })
        .filter((node) => ancestorsOf(node).every((above) => above.props.pointerEvents !== 'none')),
    );
  }

  /** Waits for a text, or for something with that name. */
  see(text: Name): Promise<Instance> {
    return this.find(`text ${text}`, () => [
      ...screen.queryAllByText(text),
      ...screen.queryAllByLabelText(text),
    ]);
  }

  /** Waits for a toast, or finds that it has come since the last one: on a busy machine it may be gone again by now. */
  async toast(text: string): Promise<void> {
    const found = await this.find(`toast ${text}`, () => this.toasts.filter((toast) => toast.text === text));
    this.toasts.splice(0, this.toasts.indexOf(found) + 1);
  }

  /** Taps a field; on a tablet that brings the keypad, whose keys can be pressed. A second tap places the caret. */
  async focus(name: Name): Promise<Instance> {
    const field = await this.find(`field ${name}`, () =>
      screen
        .queryAllByLabelText(name)
        .filter((node) => nameOf(node) === 'TextInput' && node.props.editable !== false),
    );
    await nativeOf(field).tap();
    await settle();
    return field;
  }

  /** Types over a field's text, key by key; with `submit` the return key follows. */
  async type(name: Name, text: string, { submit = false } = {}): Promise<void> {
    const native = nativeOf(await this.focus(name));
    if (native !== focusedField()) throw failure(new Error(), `${name} has not got the focus by a tap.`);
    if (!native.props.selectTextOnFocus) native.selectAll();
    for (const key of text || ['']) {
      native.type(key);
      const typed = native.text;
      native.written = [];
      await settle();
      // Android's keyboard loses the word that it is composing, and on iOS dictating ends.
      if (native.written.at(-1) === typed)
        throw failure(
          new Error(),
          `${name} gets ${JSON.stringify(native.written)} from the app for a key that made "${typed}".`,
        );
    }
    if (native.text !== text && Number(native.text) !== Number(text))
      throw failure(new Error(), `${name} shows "${native.text}" after "${text}" was typed.`);
    if (submit) native.submit();
    await settle();
  }

  /** Drags the list around the focused field. Most lists close the keyboard for that, and the field loses the focus. */
  async scroll(): Promise<void> {
    const list = ancestorsOf(focusedNode()!).find((above) => nameOf(above) === 'RCTScrollView')!;
    if (list.props.keyboardDismissMode === 'on-drag') Keyboard.dismiss();
    await settle();
  }

  /** Holds a barcode before the open scanner. */
  async scan(data: string): Promise<void> {
    const camera = await this.find('camera', () =>
      hosts('CameraView').filter(({ props }) => props.onBarcodeScanned),
    );
    fireEvent(camera, 'barcodeScanned', { type: 'ean13', data });
  }

  /** Tells the open web page that it has loaded: here it never does, and its loader covers the screen. */
  async loadPage(): Promise<void> {
    fireEvent(await this.find('web page', () => hosts('WebView')), 'loadEnd');
  }

  /** Turns the open date picker to a day. On Android that closes it; on iOS its button is still to be pressed. */
  async pickDate(date: Date): Promise<void> {
    fireEvent(await this.find('date picker', () => hosts('DateTimePicker')), 'valueChange', {}, date);
  }

  /** Fails with all that a device would get wrong in what is rendered now. Every step does this by itself. */
  check(step = new Error()): void {
    const faults = this.errors.mock.calls.map((call) => `console.error: ${format(...call)}`);
    faults.push(...disagreements());
    if (this.renders !== this.checked) {
      const root = screen.UNSAFE_root;
      faults.push(...brokenRules(root), ...differences(this.layOut(), layOut(root, 'browser')));
      this.checked = this.renders;
    }
    if (faults.length > 0) throw failure(step, [...new Set(faults)].slice(0, 5).join('\n\n'));
  }

  private async find<Found = Instance>(what: string, query: () => Found[]): Promise<Found> {
    const step = new Error();
    let found: Found | undefined;
    let before: Found | undefined;
    let seen: number | undefined;
    // Tries are counted, not seconds: compiling a screen, or a busy machine, must not use the time up.
    for (let tries = 0; tries < 1000; tries++) {
      await pass(25);
      if (this.renders !== seen) {
        seen = this.renders;
        sendLayoutEvents(this.layOut());
        if (isCovered(focusedNode())) focusedField()!.close();
        [found] = query();
      }
      // Seen once only, it may belong to the screen that the last step is leaving.
      const staying = found === before ? found : undefined;
      if (staying || this.errors.mock.calls.length > 0) this.check(step);
      if (staying) return staying;
      before = found;
    }
    throw failure(step, `No ${what} came. The screen has\n${describeScreen()}`);
  }

  /** Laying out is most of a walk's work, so it is done once for each state of the screen. */
  private layOut(): Box {
    if (this.layout?.renders !== this.renders)
      this.layout = { renders: this.renders, box: layOut(screen.UNSAFE_root, 'device') };
    return this.layout.box;
  }
}

/** Points at the walk's own line, not into this file. */
function failure(step: Error, message: string): Error {
  const inWalk = step.stack?.split('\n').filter((line) => /test.walks/.test(line)) ?? [];
  return Object.assign(new Error(message), { stack: [message, ...inWalk].join('\n') });
}

const focusedNode = () =>
  focusedField() ? screen.UNSAFE_root.findAll(({ instance }) => instance === focusedField())[0] : undefined;

/** A screen below the top one is taken out of the window, and its field loses focus and keyboard. */
const isCovered = (node?: Instance) =>
  node !== undefined &&
  ancestorsOf(node).some((above, index, all) => {
    const stack = nameOf(above) === 'RNSScreen' && isHost(above) && all.slice(index).find(isStack);
    return stack && hostsIn(stack).at(-1) !== above;
  });
const isStack = (node: Instance) => isHost(node) && nameOf(node) === 'RNSScreenStack';

/** The model of the system's field. */
const nativeOf = (field: Instance) => field.parent!.instance as NativeField;

const hosts = (name: string) => screen.UNSAFE_root.findAll((node) => nameOf(node) === name);

function describeScreen(): string {
  const label = (node: Instance) =>
    node.props['aria-label'] ?? node.props.accessibilityLabel ?? textsIn(node).join('');
  const list = (nodes: Instance[]) => [...new Set(nodes.map(label))].join(' | ');
  return [
    `  controls: ${list(screen.queryAllByRole(controls, { disabled: false }))}`,
    `  disabled: ${list(screen.queryAllByRole(controls, { disabled: true }))}`,
    `  fields: ${list(screen.queryAllByLabelText(/./).filter((node) => nameOf(node) === 'TextInput'))}`,
    `  texts: ${list(screen.queryAllByText(/./))}`,
  ].join('\n');
}
