import { cleanup, fireEvent, render, screen } from '@testing-library/react-native/pure';
import * as fc from 'fast-check';
import { useState } from 'react';
import { Keyboard, View } from 'react-native';

import { TextEntry } from '#/components/fields/TextEntry';
import { inputFocusRegistry } from '#/components/quantities/inputFocusRegistry';
import { KeyboardBottomView } from '#/components/quantities/KeyboardBottomView';
import { Counter, TabInput } from '#/components/quantities/QuantityField';
import { atom, useAtom } from '#/foundation/atom';
import { os } from '#/foundation/device';
import { cleanQuantity, step } from '#/foundation/quantity';

import {
  disagreements,
  fieldOf,
  focusedField,
  hideKeyboard,
  keyboard,
  lag,
  pass,
  tellApp,
} from './nativeFields';

// Someone types into the numbers of a list and into its search, and does between whatever else a screen offers, in random
// order. The first digit replaces a number that was tapped, or that Next, Prev, plus or minus has led to, and the others
// join it.

jest.spyOn(Keyboard, 'isVisible').mockImplementation(() => keyboard.isKnown);
jest.useFakeTimers({ doNotFake: ['setImmediate', 'queueMicrotask', 'nextTick'] });
Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });

/** All views stand beside each other. */
const places = new Map<unknown, number>();
Object.assign(View.prototype, {
  getBoundingClientRect() {
    if (!places.has(this)) places.set(this, 50 * places.size);
    const left = places.get(this)!;
    return { left, right: left + 40, top: 0, bottom: 40 };
  },
});

const names = ['Search', 'Milk', 'Oats', 'Rice', 'Salt'];
const [SEARCH, MILK, OATS, RICE, SALT] = [0, 1, 2, 3, 4];
const loaded = ['', '', '', '2', '9'];
/** Each change renders all lines anew. */
const order = atom(loaded);
const enter = (at: number, quantity: string) => order.set(order.get().with(at, quantity));
const left = atom(false);

/** Milk is marked above 9, oats are saved slowly and up to 99, rice leaves the list without a quantity, salt is a cell. */
function Line({ at, row }: { at: number; row: number }) {
  const value = useAtom(order)[at]!;
  const props = { name: names[at]!, value, position: [row, 0] as const };
  if (at === SALT) return <TabInput {...props} onChangeText={(text) => enter(at, text)} />;
  function save(text: string) {
    if (at !== OATS) return enter(at, text);
    if (Number(text) > 99) return false;
    setTimeout(() => enter(at, text), 60);
  }
  const leave = () => at === RICE && Number(order.get()[at]) === 0 && left.set(true);
  return (
    <Counter
      {...props}
      showErrorBorder={at === MILK && Number(value) > 9}
      onChangeText={save}
      onPressCounter={(_, next) => {
        save(String(next));
        leave();
      }}
      onBlur={leave}
    />
  );
}
function Screen({ hasKeypad }: { hasKeypad: boolean }) {
  const [text, setText] = useState('');
  const lines = useAtom(left) ? [MILK, OATS, SALT] : [MILK, OATS, RICE, SALT];
  return (
    <KeyboardBottomView enable={hasKeypad}>
      <TextEntry aria-label="Search" value={text} onChangeText={setText} />
      {lines.map((at, row) => (
        <Line key={at} at={at} row={row} />
      ))}
    </KeyboardBottomView>
  );
}

const button = (name: string) => screen.getByRole('button', { name });

/** Fingers on the keypad: each comes down before the one before has left. */
async function touch(...keys: string[]) {
  const down = keys.map(button);
  const fingers = down.map((key, identifier) => {
    const { left } = (key.parent!.instance as View).getBoundingClientRect();
    return { identifier, pageX: left + 5, pageY: 5 };
  });
  // Android tells the first finger's key of all of them, and iOS two keys of two that leave together.
  const tell = (event: string, at: number, changedTouches: object[], touches: object[] = []) =>
    tellApp(
      () =>
        void fireEvent(down[os === 'android' ? 0 : at]!, event, {
          nativeEvent: { changedTouches, touches },
          persist() {},
          preventDefault() {},
        }),
    );
  fingers.forEach((finger, at) => tell('touchStart', at, [finger]));
  await pass(60);
  const leaving = lag.next() % 2 ? fingers : fingers.toReversed();
  const isTogether = os === 'ios' && lag.next() % 2 > 0;
  leaving.forEach((finger, gone) =>
    isTogether
      ? tell('touchEnd', finger.identifier, leaving)
      : tell('touchEnd', finger.identifier, [finger], leaving.slice(gone + 1)),
  );
  tell('press', 0, fingers.slice(-1)); // a Pressable knows one finger at a time
}

const actions =
  'type type type type both pad point slip tap tap again plus minus next back done delete hide scroll correct';
type Step = [does: string, number: number];
const steps: fc.Arbitrary<Step> = fc.tuple(fc.constantFrom(...actions.split(' ')), fc.nat(4));

/** `busy`: how many ms late the app hears of Next on the system's keyboard, and so of all that is typed after it. */
async function run(hasKeypad: boolean, sequence: readonly Step[], lags: readonly number[], busy: number) {
  cleanup(); // of a run that has failed
  await pass(200);
  let messages = 0;
  lag.next = () => lags[messages++ % lags.length]!;
  order.set(loaded);
  left.set(false);
  render(<Screen hasKeypad={hasKeypad} />);
  await pass(50);

  const meant = [...loaded];
  let at: number | null = null; // the field that is typed into
  let [start, end] = [0, 0]; // of what the next key replaces
  let isLed = false; // by Next, plus or minus, and not typed into yet
  let isHidden = false;
  let wasKey = false;
  function go(next: number | null, isLedThere = true) {
    [at, start, end, isLed] = [next, 0, next === null ? 0 : meant[next]!.length, isLedThere];
  }
  const press = (name: string) =>
    tellApp(() => void fireEvent.press(button(name), { nativeEvent: {}, persist() {} }));
  function type(key: string) {
    if (key === '-' && at !== SEARCH) return;
    const text = meant[at!]!;
    if (!key && start === end) start = Math.max(0, start - 1);
    const typed = text.slice(0, start) + key + text.slice(end);
    const next = at === SEARCH ? typed : cleanQuantity(typed);
    if (at !== OATS || !(Number(next) > 99)) meant[at!] = next;
    start = end = meant[at!]!.length;
    isLed = false;
  }

  const focusedAt = () => names.indexOf(focusedField()!.props['aria-label']!);

  for (const [does, anyNumber] of sequence) {
    const number: number = does === 'again' ? (at ?? anyNumber) : anyNumber;
    const isKey = /type|both|pad|point|slip|delete|next|back|done/.test(does);
    const line = number || 1;
    const isGone = (index: number) => index === RICE && index !== at && Number(meant[RICE]) === 0;
    const byKeypad = hasKeypad && at !== SEARCH;
    if (isKey && (at === null || isHidden)) continue;
    if (busy && /both|delete/.test(does)) continue; // these may get lost then
    await pass(!isKey ? 300 + busy : !wasKey ? 300 : byKeypad && !/pad|slip|next|back/.test(does) ? 50 : 130);
    wasKey = isKey;
    if (does === 'tap' || does === 'again') {
      if (isGone(number) || (number === at && !isLed && start !== end)) continue; // devices differ
      if (number !== at) go(number, false);
      if (number === SEARCH || !(isLed || start !== end)) start = end = meant[number]!.length;
      isHidden = false;
      await fieldOf(names[number]!).tap();
    } else if (does === 'plus' || does === 'minus') {
      if (isGone(line) || line === SALT || (does === 'minus' && !(Number(meant[line]) > 0))) continue;
      const sum = step(meant[line], does === 'plus' ? 'add' : 'minus');
      if (line === OATS && sum! > 99) continue;
      meant[line] = String(sum || '');
      if (at === null || isHidden) at = null;
      else if (line !== RICE || sum) go(line);
      else go(byKeypad && focusedAt() !== RICE ? focusedAt() : null); // it leaves the list at once
      press(`${names[line]}, ${does}`);
    } else if (does === 'next' || does === 'back') {
      const rows = [MILK, OATS, RICE, SALT].filter((index) => !isGone(index));
      const row = rows.indexOf(at!) + (does === 'next' ? 1 : -1);
      if (at === SEARCH || row < 0 || (does === 'back' && !byKeypad)) continue;
      const isHeld = byKeypad && anyNumber > 2; // the digit before
      if (isHeld) type('7');
      if (byKeypad) await touch(...(isHeld ? ['7'] : []), does === 'next' ? 'Next' : 'Prev');
      else {
        const { next } = lag;
        lag.next = () => busy;
        focusedField()!.submit();
        lag.next = next;
      }
      go(rows[row] ?? (byKeypad ? rows[0]! : null));
    } else if (does === 'done') {
      if (!byKeypad) continue;
      await touch('Done');
      go(null);
    } else if (isKey) {
      const key = { point: byKeypad ? '.' : ',', slip: '-', delete: '' }[does] ?? String(number + 1);
      const typed = does === 'both' ? [key, '7'] : [key];
      // Android tells of no key of a connected number pad that leaves the text the same, and a busy app hears of its own late.
      const isUnheard = does === 'pad' || (busy && focusedAt() === at);
      if (isUnheard && os === 'android' && focusedField()!.text === key) continue;
      typed.forEach(type);
      if (byKeypad && !/pad|slip/.test(does)) await touch(...typed.map((name) => name || 'Delete'));
      else typed.forEach((each) => focusedField()!.type(each, byKeypad));
    } else if ((does === 'hide' || does === 'scroll') && at !== null && !byKeypad) {
      if (does === 'scroll') tellApp(() => Keyboard.dismiss());
      else hideKeyboard();
      if (does === 'hide' && os === 'android') isHidden = true;
      else go(null);
    } else if (does === 'correct' && line !== at && !isGone(line) && line !== SALT) {
      if (meant[line]!.endsWith('.')) continue; // half typed, it stands until the field is left
      meant[line] = '5';
      tellApp(() => enter(line, '5'));
    }
  }
  await pass(800);
  const shown = names.map((name) => fieldOf(name)?.text ?? '');
  const faults = disagreements();
  if (keyboard.isOpen && screen.queryByText('Done')) faults.push('Both keyboards are open.');
  inputFocusRegistry.done();
  screen.unmount();
  await pass(200);
  expect(shown).toEqual(meant);
  expect(order.get().map(Number)).toEqual(meant.map((text, index) => (index === SEARCH ? 0 : Number(text))));
  expect(faults).toEqual([]);
}

const type = (digits: string) => [...digits].map((digit): Step => ['type', Number(digit) - 1]);
type Example = [Step[], lags: number[], busy: number];
const examples = [
  [['tap', SEARCH], ...type('1'), ['plus', OATS], ...type('23')],
  [['tap', MILK], ...type('4'), ['plus', RICE], ...type('5')],
  [['tap', MILK], ...type('123'), ['tap', MILK], ...type('4')],
  [['tap', MILK], ['both', 1], ['plus', OATS], ['tap', OATS], ...type('3')],
  [['tap', SEARCH], ['minus', RICE], ...type('11')],
  [['tap', SEARCH], ['tap', OATS], ['plus', MILK], ...type('11')],
  [['tap', MILK], ...type('4'), ['tap', OATS], ['tap', MILK], ['plus', OATS], ['pad', 3], ['pad', 1]],
  [['tap', MILK], ...type('1'), ['plus', OATS], ['tap', MILK], ['pad', 1]],
  [['tap', MILK], ...type('1'), ['plus', OATS], ['correct', MILK], ['pad', 2]],
  [['tap', RICE], ['plus', RICE], ...type('31')],
  [['tap', RICE], ['slip', 0], ...type('2')],
].flatMap((sequence) => [4, 5].map((delay): Example => [sequence as Step[], [delay], 0]));

/** The app hears of Next only after the digits. */
const busyExamples = [
  [['tap', MILK], ...type('1'), ['next', 0], ...type('27')],
  [['tap', RICE], ['next', 0], ...type('27')],
  [['tap', OATS], ...type('25'), ['tap', MILK], ['tap', OATS], ['next', 0], ...type('25')],
].flatMap((sequence) => [240, 400].map((busy): Example => [sequence as Step[], [8], busy]));

test.each([
  ["a phone's keyboard", false],
  ["a tablet's keypad", true],
])('each digit of %s reaches the number that it is meant for', async (_, hasKeypad) => {
  const lags = fc.array(fc.nat(30), { minLength: 1 });
  const busy = hasKeypad ? fc.constant(0) : fc.constantFrom(0, 0, 200, 400);
  const property = fc.asyncProperty(fc.array(steps, { maxLength: 20 }), lags, busy, (...values) =>
    run(hasKeypad, ...values),
  );
  await fc.assert(property, {
    numRuns: Number(process.env.RUNS ?? 30),
    seed: Number(process.env.SEED ?? 1),
    examples: hasKeypad ? examples : [...examples, ...busyExamples],
  });
});
