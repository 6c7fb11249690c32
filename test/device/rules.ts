import { StyleSheet } from 'react-native';

import { keyboard } from '../fields/nativeFields';
import { ancestorsOf, controls, hostsIn, Instance, isHost, nameOf, placeOf } from './tree';

// What a browser forgives and a device does not. A rule looks at one node, and says what is wrong with it.

type Rule = (node: Instance, name: string) => string | false;

const holdsField = (node: Instance) => node.findAll((inner) => nameOf(inner) === 'TextInput').length > 0;

const bareText: Rule = (node, name) => {
  if (!isHost(node) || name === 'Text' || name === 'TextInput') return false;
  const text = hostsIn(node).find((child) => typeof child === 'string');
  return text !== undefined && `"${text}" stands outside a Text, which throws on a device.`;
};

const gestureWithoutRoot: Rule = (node, name) =>
  name === 'GestureDetector' &&
  !ancestorsOf(node).some((above) => nameOf(above) === 'GestureHandlerRootView') &&
  'A GestureDetector has no GestureHandlerRootView above it: on Android it does nothing.';

const fieldInPlainScrollView: Rule = (node, name) => {
  if (name !== 'RCTScrollView' || node.props.horizontal || !holdsField(node)) return false;
  const maker = ancestorsOf(node).find(
    (above) => isHost(above) || /^Field(List|ScrollView)$/.test(nameOf(above)),
  );
  return (
    (!maker || isHost(maker)) &&
    'A plain list or scroll view holds a text field, which the keyboard may cover: use FieldList or FieldScrollView.'
  );
};

const opensKeyboard = ({ props }: Instance) =>
  props.editable !== false && (props.inputMode ?? props.keyboardType) !== 'none';
/** A screen, a home or an overlay. */
const isLayer = (node: Instance) => /^(SceneView|Frame)$/.test(nameOf(node));

const lostTap: Rule = (node, name) => {
  if (name !== 'RCTScrollView' || /^(always|handled)$/.test(node.props.keyboardShouldPersistTaps))
    return false;
  const layer = ancestorsOf(node).find(isLayer);
  return (
    layer !== undefined &&
    node.findAll(({ props }) => controls.test(props.role)).length > 0 &&
    layer.findAll((inner) => nameOf(inner) === 'TextInput' && opensKeyboard(inner)).length > 0 &&
    'While the keyboard is open, the first tap in this list only closes it: give it keyboardShouldPersistTaps.'
  );
};

const namelessPicture: Rule = (node, name) =>
  name === 'Image' &&
  node.props.alt === '' &&
  'alt="" makes a picture a stop without a name for screen readers: use DecorativeImage.';

const returnKeyThatWrites: Rule = ({ props }, name) =>
  name === 'TextInput' &&
  props.multiline &&
  props.returnKeyType &&
  !props.blurOnSubmit &&
  props.submitBehavior !== 'blurAndSubmit' &&
  `The return key says "${props.returnKeyType}" and writes an empty line: give the field submitBehavior.`;

const englishButton: Rule = ({ props }, name) =>
  name === 'TextInput' &&
  /^(numeric|(number|phone|decimal)-pad)$/.test(props.inputMode ?? props.keyboardType) &&
  !props.inputAccessoryViewButtonLabel &&
  'iOS puts an English button above number pads: name it with inputAccessoryViewButtonLabel.';

const barOverKeypad: Rule = ({ props }, name) =>
  name === 'TextInput' &&
  props.inputMode === 'none' &&
  !props.disableKeyboardShortcuts &&
  "An iPad's bar with undo and paste lies over the app's own keypad: give the field disableKeyboardShortcuts.";

const twoKeyboards: Rule = (_, name) =>
  name === 'Keys' && keyboard.isOpen && "The system's keyboard is open beside the app's own keys.";

const flattened = new WeakMap<Instance, boolean>();

const viewThatAppears: Rule = (node, name) => {
  if (name !== 'View' || !isHost(node) || node.props.collapsable === false) return false;
  const {
    display,
    opacity = 1,
    pointerEvents = node.props.pointerEvents,
  } = StyleSheet.flatten(node.props.style) ?? {};
  const isFlat =
    display !== 'none' &&
    opacity === 1 &&
    !node.props['aria-hidden'] &&
    !/^(none|box-only)$/.test(pointerEvents);
  const wasFlat = flattened.get(node) ?? isFlat;
  flattened.set(node, isFlat);
  return (
    isFlat !== wasFlat &&
    holdsField(node) &&
    'A View around a field changes its display, aria-hidden, pointerEvents or opacity, and a device takes the field out of the window for that: give it collapsable={false}.'
  );
};

const rules = [
  bareText,
  gestureWithoutRoot,
  fieldInPlainScrollView,
  lostTap,
  namelessPicture,
  returnKeyThatWrites,
  englishButton,
  barOverKeypad,
  twoKeyboards,
  viewThatAppears,
];

export function brokenRules(node: Instance): string[] {
  const name = nameOf(node);
  const own = rules.flatMap((rule) => rule(node, name) || []).map((fault) => fault + placeOf(node));
  const children = node.children as (Instance | string)[];
  return [...own, ...children.flatMap((child) => (typeof child === 'string' ? [] : brokenRules(child)))];
}
