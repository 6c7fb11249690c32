import { fireEvent, render, screen } from '@testing-library/react-native/pure';
import * as fc from 'fast-check';
import { useState } from 'react';
import { Keyboard, TextInput } from 'react-native';

import { inputFocusRegistry } from '#/components/quantities/inputFocusRegistry';
import { KeyboardBottomView } from '#/components/quantities/Keypad';
import { Counter } from '#/components/quantities/QuantityField';
import { atom, useAtom } from '#/foundation/atom';
import { os } from '#/foundation/device';

import { fieldOf, focusedField, hideKeyboard, keyboard, lag, pass, tellApp } from './nativeFields';

// Someone types into the numbers of a list and into its search, and presses plus and minus between, in random order. The
// first digit replaces a number that was tapped, or that Next, plus or minus has led to, and the others join it.

jest.spyOn(Keyboard, 'isVisible').mockImplementation(() => keyboard.isKnown);
jest.useFakeTimers({ doNotFake: ['setImmediate', 'queueMicrotask', 'nextTick'] });
Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });

const SEARCH = 0;
const names = ['Search', 'Milk', 'Oats', 'Rice', 'Salt'];
const loaded = ['', '', '', '2', '9'];
/** Each change renders all lines anew. */
const order = atom(loaded);
const enter = (at: number, quantity: string) => order.set(order.get().with(at, quantity));

const Line = ({ at }: { at: number }) => (
  <Counter
    name={names[at]!}
    value={useAtom(order)[at]!}
    position={[at, 0]}
    onChangeText={(text) => enter(at, text)}
    onPressCounter={(_, next) => enter(at, String(next))}
  />
);
function Search() {
  const [text, setText] = useState('');
  return <TextInput aria-label="Search" value={text} onChangeText={setText} />;
}

const actions = 'type type type tap tap plus minus next delete hide correct'.split(' ');
type Step = [does: string, number: number];
const step: fc.Arbitrary<Step> = fc.tuple(fc.constantFrom(...actions), fc.nat(4));

async function run(hasKeypad: boolean, steps: readonly Step[], lags: readonly number[]) {
  let messages = 0;
  lag.next = () => lags[messages++ % lags.length]!;
  order.set(loaded);
  render(
    <KeyboardBottomView enable={hasKeypad}>
      <Search />
      {names.map((name, at) => at !== SEARCH && <Line key={name} at={at} />)}
    </KeyboardBottomView>,
  );
  await pass(50);

  const meant = [...loaded];
  let at: number | null = null; // the field that is typed into
  let [start, end] = [0, 0]; // of what the next key replaces
  let isLed = false; // by Next, plus or minus, and not typed into yet
  let isHidden = false;
  let wasKey = false;
  function go(next: number, isLedThere: boolean) {
    [at, start, end, isLed] = [next, 0, meant[next]!.length, isLedThere];
  }
  const press = (name: string) => tellApp(() => void fireEvent.press(screen.getByRole('button', { name })));

  for (const [does, number] of steps) {
    const isKey = ['type', 'delete', 'next'].includes(does);
    const line = number || 1;
    const byKeypad = hasKeypad && at !== SEARCH;
    if (isKey && (at === null || isHidden)) continue;
    await pass(isKey && wasKey ? 130 : 300);
    wasKey = isKey;
    if (does === 'tap') {
      if (number === at && !isLed && start !== end) continue; // devices differ
      if (number !== at) go(number, false);
      if (number === SEARCH || !(isLed || start !== end)) start = end = meant[number]!.length;
      isHidden = false;
      await fieldOf(names[number]!).tap();
    } else if (does === 'plus' || does === 'minus') {
      const sum = Number(meant[line]) + (does === 'plus' ? 1 : -1);
      if (sum < 0) continue;
      meant[line] = String(sum || '');
      if (at === null || isHidden) at = null;
      else go(line, true);
      press(`${names[line]}, ${does}`);
    } else if (does === 'next') {
      if (at === SEARCH || at === names.length - 1) continue;
      go(at! + 1, true);
      if (byKeypad) press('Next');
      else focusedField()!.tell('onSubmitEditing');
    } else if (isKey) {
      const key = does === 'type' ? String(number + 1) : '';
      const text = meant[at!]!;
      if (!key && start === end) start = Math.max(0, start - 1);
      meant[at!] = text.slice(0, start) + key + text.slice(end);
      start = end = start + key.length;
      isLed = false;
      if (byKeypad) press(key || 'Delete');
      else focusedField()!.type(key);
    } else if (does === 'hide' && at !== null && !byKeypad) {
      if (os === 'android') isHidden = true;
      else at = null;
      hideKeyboard();
    } else if (does === 'correct' && line !== at) {
      meant[line] = '5';
      tellApp(() => enter(line, '5'));
    }
  }
  await pass(800);
  const shown = names.map((name) => fieldOf(name).text);
  const hasBothKeyboards = keyboard.isOpen && screen.queryByText('Done') !== null;
  inputFocusRegistry.done();
  screen.unmount();
  await pass(200);
  expect(shown).toEqual(meant);
  expect(order.get().map(Number)).toEqual(meant.map((text, index) => (index === SEARCH ? 0 : Number(text))));
  expect(hasBothKeyboards).toBe(false);
}

const type = (digits: string) => [...digits].map((digit): Step => ['type', Number(digit) - 1]);
const examples: [Step[], number[]][] = [
  [[['tap', SEARCH], ...type('1'), ['plus', 2], ...type('23')], [5]],
  [[['tap', 1], ...type('4'), ['plus', 4], ...type('5')], [5]],
  [[['tap', 2], ...type('12'), ['tap', 2], ...type('3')], [5]],
];

test.each([
  ["a phone's keyboard", false],
  ["a tablet's keypad", true],
])('each digit of %s reaches the number that it is meant for', async (_, hasKeypad) => {
  const lags = fc.array(fc.nat(30), { minLength: 1 });
  const property = fc.asyncProperty(fc.array(step, { maxLength: 20 }), lags, (...values) =>
    run(hasKeypad, ...values),
  );
  const numRuns = Number(process.env.RUNS ?? 30);
  await fc.assert(property, { numRuns, seed: Number(process.env.SEED ?? 1), examples });
});

test("a second finger's key types, too: a device's presses know one finger at a time", async () => {
  render(
    <KeyboardBottomView>
      <Line at={1} />
    </KeyboardBottomView>,
  );
  await fieldOf('Milk').tap();
  await pass(200);
  fireEvent(screen.getByRole('button', { name: '7' }), 'touchEnd');
  expect(order.get()[1]).toBe('7');
  screen.unmount();
});
