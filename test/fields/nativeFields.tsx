import { Component, createElement } from 'react';
import { DeviceEventEmitter, Platform, StyleProp, StyleSheet, TextStyle } from 'react-native';

// React Native's own TextInput.js runs above this. Below stand the rules of its native half, which works on another
// thread: each tells the other later what has happened. They follow
// - on iOS, RCTTextInputComponentView.mm and RCTBackedTextInputDelegateAdapter.mm
// - on Android, ReactEditText.kt, ReactTextInputManager.kt and MountItemDispatcher.kt

const isIos = Platform.OS === 'ios';
const FRAME = 16; // in ms

type Work = { at: number; run: () => void; isMount?: boolean };
const forApp: Work[] = [];
const forScreen: Work[] = [];
/** How long the next message takes to the other thread, in ms. */
export const lag = { next: () => 0 };
const arrival = (list: Work[]) => Math.max(list.at(-1)?.at ?? 0, Date.now() + lag.next());

export const tellApp = (run: () => void) => void forApp.push({ at: arrival(forApp), run });
function tellScreen(run: () => void, isMount = false) {
  const at = arrival(forScreen);
  forScreen.push({ at: isIos ? at : Math.ceil(at / FRAME) * FRAME, run, isMount });
}

const rendered = () => new Promise((resolve) => setImmediate(resolve));
const due = (list: Work[]) => list.splice(0, list.filter(({ at }) => at <= Date.now()).length);

const isSimulated = () => 'clock' in setTimeout;

/** Lets time go by on both threads: simulated time where Jest has replaced the timers. */
export async function pass(milliseconds: number) {
  for (const end = Date.now() + milliseconds; Date.now() < end;) {
    if (isSimulated()) jest.advanceTimersByTime(8);
    else await new Promise((resolve) => setTimeout(resolve, 8));
    await rendered();
    const work = due(forScreen);
    // Android runs the commands of a frame before what is mounted.
    if (!isIos) work.sort((one, other) => Number(one.isMount) - Number(other.isMount));
    work.forEach(({ run }) => run());
    for (const { run } of due(forApp)) {
      run();
      for (let turn = 0; turn < 3; turn++) await rendered(); // and its effects
    }
  }
}

/** Until neither thread has anything left to tell the other. */
export async function settle() {
  do await pass(1);
  while (forScreen.length + forApp.length > 0);
}

const fields = new Set<NativeField>();
export const fieldOf = (name: string) => [...fields].find(({ props }) => props.accessibilityLabel === name)!;
/** What the app takes for true against what the screen shows, once each has told the other all. */
export function disagreements(): string[] {
  if (forScreen.length + forApp.length > 0) return [];
  const nameOf = (field?: NativeField | null) =>
    field ? (field.props['aria-label'] ?? field.props.accessibilityLabel) : 'no field';
  const believed: NativeField | null = inputState().currentlyFocusedInput();
  return [
    believed !== focused &&
      `${nameOf(focused)} has the focus, and the app believes that ${nameOf(believed)} has.`,
    ...[...fields].map(
      (field) =>
        field.text !== (field.props.text ?? field.text) &&
        `${nameOf(field)} shows "${field.text}", and the app holds "${field.props.text}".`,
    ),
  ].filter((fault) => fault !== false);
}

let focused: NativeField | null = null;
export const focusedField = () => focused;

/** The system's, on the screen and as the app has heard of it. */
export const keyboard = { isOpen: false, isKnown: false };
function openKeyboard(isOpen: boolean) {
  const endCoordinates = { screenX: 0, screenY: 500, width: 390, height: isOpen ? 344 : 0 };
  if (keyboard.isOpen !== isOpen)
    tellApp(() => {
      keyboard.isKnown = isOpen;
      DeviceEventEmitter.emit(isOpen ? 'keyboardDidShow' : 'keyboardDidHide', {
        duration: 0,
        endCoordinates,
      });
    });
  keyboard.isOpen = isOpen;
}
/** Android's back key leaves the focus. */
export const hideKeyboard = () => (isIos ? focused?.lose() : openKeyboard(false));

type Props = {
  text: string;
  mostRecentEventCount: number;
  accessibilityLabel: string;
  'aria-label'?: string;
  style?: StyleProp<TextStyle>;
  selectTextOnFocus?: boolean;
  showSoftInputOnFocus?: boolean;
  autoFocus?: boolean;
  submitBehavior?: string;
  [handler: `on${string}`]: ((event: object) => void) | undefined;
};

const borderOf = (style?: StyleProp<TextStyle>) => StyleSheet.flatten(style)?.borderWidth;

export class NativeField extends Component<Props> {
  text = this.props.text ?? '';
  start = this.text.length;
  end = this.text.length;
  eventCount = 0;
  toldCaret = '0 0';
  selectsOnFocus = this.props.selectTextOnFocus ?? false;
  selectsOnLayout = this.selectsOnFocus;
  /** The texts that the app has put here. */
  written: string[] = [];

  override componentDidMount() {
    fields.add(this);
    if (this.props.autoFocus) tellScreen(() => this.take(), true);
  }
  override componentWillUnmount() {
    fields.delete(this);
    tellScreen(() => this.go(), true);
  }
  override componentDidUpdate(before: Props) {
    const { text, mostRecentEventCount, style, selectTextOnFocus: selects = false } = this.props;
    if (selects !== (before.selectTextOnFocus ?? false))
      tellScreen(() => void (this.selectsOnFocus = this.selectsOnLayout = selects), true);
    if (text !== before.text) tellScreen(() => this.mount(text, mostRecentEventCount), true);
    if (borderOf(style) !== borderOf(before.style)) tellScreen(() => this.layOut(), true);
  }
  override render() {
    return createElement('TextInput', this.props);
  }

  tell(name: `on${string}`, nativeEvent: object = {}) {
    const event = { nativeEvent, currentTarget: this, persist() {} };
    tellApp(() => fields.has(this) && this.props[name]?.(event));
  }
  place(start: number, end = start) {
    const { length } = this.text;
    [this.start, this.end] = [start, end].map((mark) => Math.max(0, Math.min(mark, length))) as [
      number,
      number,
    ];
  }
  tellCaret() {
    const { start, end } = this;
    if (this.toldCaret !== `${start} ${end}`) this.tell('onSelectionChange', { selection: { start, end } });
    this.toldCaret = `${start} ${end}`;
  }

  /** What was rendered before the app had heard of the last key is dropped. */
  isOutdated = (count: number) => (isIos ? count !== this.eventCount : count < this.eventCount);

  mount(text: string, eventCount: number) {
    if (this.isOutdated(eventCount)) return;
    const behind = this.start === this.end ? this.text.length - this.start : null;
    this.replace(text);
    if (!isIos && behind !== null) this.place(text.length - behind);
    if (!isIos && focused === this) this.tellCaret();
  }
  replace(text: string) {
    if (text === this.text) return;
    const { text: before, start, end } = this;
    this.text = text;
    this.written.push(text);
    // iOS keeps the distance to the end, and drops a selection. Android stretches it with the text.
    const moved = (mark: number) =>
      mark === before.length ? text.length : Math.floor((mark * text.length) / before.length);
    if (isIos) this.place(text.length - (before.length - start));
    else this.place(moved(start), moved(end));
  }
  /** Android selects the text once more when the field is first laid out anew with the focus. */
  layOut() {
    if (isIos || focused !== this || !this.selectsOnLayout) return;
    this.selectsOnLayout = false;
    this.selectAll();
  }
  setTextAndSelection(eventCount: number, text: string | null, start: number, end: number) {
    if (this.isOutdated(eventCount)) return;
    if (text !== null) this.replace(text);
    const isPlaced = start >= 0 && !(isIos && end > this.text.length);
    if (isPlaced) this.place(start, end);
    if (!isIos) focused === this && this.tellCaret();
    else if (isPlaced) this.toldCaret = `${start} ${end}`; // it tells of no caret that was set from code
  }

  // What React Native calls.
  focus = () => inputState().isTextInput(this) && inputState().focusTextInput(this);
  blur = () => inputState().isTextInput(this) && inputState().blurTextInput(this);
  measure = (tell: (...frame: number[]) => void) => tell(0, 0, 50, 50, 0, 0);
  measureInWindow = (tell: (...frame: number[]) => void) => tell(0, 100, 50, 50);

  take(isTapped = false, opens = this.props.showSoftInputOnFocus ?? true) {
    const isNew = focused !== this;
    if (isNew) focused?.lose();
    focused = this;
    if (opens || isIos) openKeyboard(opens); // Android keeps that of the field before
    if (isNew && isIos) this.tell('onFocus');
    if (this.selectsOnFocus && (isIos ? !isTapped : isNew)) this.place(0, this.text.length);
    else if (isTapped) this.place(this.text.length);
    if (isIos && !isTapped) this.toldCaret = ''; // it tells again
    this.tellCaret();
    if (isNew && !isIos) this.tell('onFocus');
  }
  /** Android gives the focus of a field that goes to the first that is left, and leaves the keyboard as it is. */
  go() {
    const [next] = fields;
    if (isIos || focused !== this) return this.lose();
    this.lose();
    if (next) next.take(false, false);
    else openKeyboard(false);
  }
  lose() {
    if (focused !== this) return;
    focused = null;
    if (isIos) openKeyboard(false);
    this.tell('onBlur');
  }

  /** A key of the system's keyboard; an empty one deletes. Android names none of a keyboard that is connected. */
  type(key: string, isConnected = false) {
    const isNamedFirst = isIos || lag.next() % 2 > 0; // as Android's keyboard has it
    const name = () => (isIos || !isConnected) && this.tell('onKeyPress', { key: key || 'Backspace' });
    if (isNamedFirst) name();
    const before = this.text;
    const from = key || this.start !== this.end ? this.start : Math.max(0, this.start - 1);
    if (!isIos && !isConnected && key) {
      this.start = this.end; // Android places the caret behind a selection, and then replaces that
      this.tellCaret();
    }
    this.text = before.slice(0, from) + key + before.slice(this.end);
    this.place(from + key.length);
    if (this.text !== before || (isIos && key)) {
      this.eventCount += isIos ? 1 : 2;
      this.tell('onChange', { text: this.text, eventCount: this.eventCount });
    }
    this.tellCaret();
    if (!isNamedFirst) name();
  }

  selectAll() {
    this.place(0, this.text.length);
    this.tellCaret();
  }
  /** The return key. */
  submit() {
    const { submitBehavior = 'blurAndSubmit' } = this.props;
    if (submitBehavior === 'newline') return this.type('\n');
    this.tell('onSubmitEditing', { text: this.text });
    if (submitBehavior === 'blurAndSubmit') this.close();
  }
  /** The focus goes, and the keyboard. */
  close() {
    openKeyboard(false);
    this.lose();
  }

  /** At its right edge. The app hears of the finger before the system gives the focus. */
  async tap() {
    const touch = { pageX: 5, pageY: 5, touches: [], changedTouches: [] };
    this.tell('onResponderGrant', touch);
    await pass(80);
    this.tell('onResponderRelease', touch);
    this.take(true);
  }
}

const inputState = () => require('react-native/Libraries/Components/TextInput/TextInputState').default;

export const fieldCommands = {
  focus: (field: NativeField) => tellScreen(() => field.take()),
  blur: (field: NativeField) => tellScreen(() => field.close()),
  setTextAndSelection: (field: NativeField, ...values: [number, string | null, number, number]) =>
    tellScreen(() => field.setTextAndSelection(...values)),
};
