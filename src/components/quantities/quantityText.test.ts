import type { Quantity } from '#/foundation/quantity';

import { isMinusOff, MinusRules, quantityText, TextRules } from './quantityText';

/** A field whose parent accepts every value, and passes it back with any delay. */
function fieldOf(value: Quantity, rules: TextRules = {}) {
  const field = quantityText(value, rules);
  const told: Quantity[] = [];
  return {
    told,
    shown: field.shown.get,
    type: (text: string, refused = false) =>
      field.type(text, rules, (sent) => {
        told.push(sent);
        return !refused;
      }),
    press: (action: 'add' | 'minus', refused = false) =>
      field.press(action, rules, (_, next) => {
        told.push(next);
        return !refused;
      }),
    answer: (next: Quantity) => field.follow(next, rules),
    focus: field.focus,
    blur: field.blur,
  };
}

describe('a slow host', () => {
  test('undoes neither digits nor presses with its late answers', () => {
    const field = fieldOf(null);
    field.focus();
    field.type('1');
    field.type('12');
    field.answer('1');
    expect(field.shown()).toBe('12');
    field.blur();
    field.press('add');
    field.press('add');
    ['12', 13].forEach(field.answer);
    expect(field.shown()).toBe('14');
    field.answer(14);
    field.answer(13); // now it comes from elsewhere
    expect(field.shown()).toBe('13');
  });

  test('that makes 0 of an emptied field does not touch the digit typed since', () => {
    const field = fieldOf(5, { isInventory: true });
    field.focus();
    ['', '7'].forEach((text) => field.type(text));
    field.answer(0);
    expect(field.shown()).toBe('7');
    field.answer(7);
    expect(field.shown()).toBe('7');
  });
});

test('a decimal survives the number that the host makes of it', () => {
  const field = fieldOf(null);
  field.focus();
  field.type('1.');
  field.answer(1);
  expect(field.shown()).toBe('1.');
  field.type('1.5');
  expect(field.told).toEqual(['1.', '1.5']);
});

test.each<{ name: string; rules: TextRules; text: string }>([
  { name: 'the dot of ".5"', rules: { cap: 99 }, text: '.' },
  { name: 'the "1." of "1.5"', rules: { cap: 99 }, text: '1.' },
  { name: 'the sign of "-5"', rules: { negativeValueAllowed: true }, text: '-' },
])('a value from elsewhere waits behind $name until the field is left', ({ rules, text }) => {
  const field = fieldOf(null, { ...rules, isInventory: true });
  field.focus();
  field.type(text);
  field.answer(0);
  expect(field.shown()).toBe(text);
  field.blur();
  expect(field.shown()).toBe('0');
});

test.each([
  { typed: '2.', whole: '2' },
  { typed: '2.5', whole: '25' },
  { typed: '0.5', whole: '5' },
  { typed: '.', whole: '' },
])('a list is ordered whole times, as many as are shown: $typed', ({ typed, whole }) => {
  const field = fieldOf(1, { isShoppingAllList: true });
  field.type(typed);
  expect([field.shown(), field.told]).toEqual([whole, [whole]]);
});

test.each<{ name: string; rules?: TextRules; text: string; typing: string; left: string; told: Quantity[] }>([
  { name: 'refused by the host', text: '57', typing: '5', left: '5', told: ['57'] },
  { name: 'above the cap', rules: { cap: 99 }, text: '100', typing: '5', left: '5', told: [] },
  { name: 'no number yet', rules: { cap: 99 }, text: '.', typing: '.', left: '5', told: [] },
  { name: 'refused in a table', rules: { isCell: true }, text: '57', typing: '57', left: '5', told: ['57'] },
])('gives way to the accepted text: $name', ({ rules, text, typing, left, told }) => {
  const field = fieldOf(5, rules);
  field.focus();
  field.type(text, true);
  expect(field.shown()).toBe(typing);
  field.blur();
  expect(field.shown()).toBe(left);
  expect(field.told).toEqual(told);
});

test('a refused press shows nothing, and plus stops at the cap', () => {
  const field = fieldOf(98, { cap: 99 });
  field.press('add', true);
  expect(field.shown()).toBe('98');
  ['add', 'add'].forEach(() => field.press('add'));
  expect([field.shown(), field.told]).toEqual(['99', [99, 99]]);
});

test('a new count waits until the cell of a table is left', () => {
  const field = fieldOf(-1, { isCell: true });
  expect(field.shown()).toBe('');
  field.focus();
  field.answer(8);
  expect(field.shown()).toBe('');
  field.blur();
  expect(field.shown()).toBe('8');
});

test.each<{ name: string; rules: TextRules; value: Quantity; shown: string; typedZero: string }>([
  { name: 'of an order', rules: {}, value: '0.0', shown: '', typedZero: '' },
  { name: 'of an inventory', rules: { isInventory: true }, value: 0, shown: '0', typedZero: '0' },
  { name: 'of a table', rules: { isCell: true }, value: 0, shown: '0', typedZero: '0' },
])('zero in a field $name', ({ rules, value, shown, typedZero }) => {
  const field = fieldOf(value, rules);
  expect(field.shown()).toBe(shown);
  field.type('0');
  expect(field.shown()).toBe(typedZero);
});

test('a temperature goes below zero, and gets its degree sign back', () => {
  const field = fieldOf('1°', { isInventory: true, negativeValueAllowed: true });
  ['minus', 'minus'].forEach(() => field.press('minus'));
  [0, '-1°'].forEach(field.answer);
  expect([field.shown(), field.told]).toEqual(['-1°', [0, -1]]);
});

const celsius = { negativeValueAllowed: true, maxNegativeValue: -20 };
const fahrenheit = { isInventory: true, stopOnZero: true };
test.each<[name: string, value: Quantity, rules: MinusRules, off: boolean]>([
  ['nothing to take from', null, { isInventory: true }, true],
  ['an order of zero', 0, {}, true],
  ['a count of zero', 0, { isInventory: true }, false],
  ['a count that ends at zero', 0, { isInventory: true, minusDisabledOnZero: true }, true],
  ['a whole list once', 1, { isShoppingAllList: true }, true],
  ['the only one of a product', 1, {}, false],
  ['below zero', -1, { isInventory: true }, true],
  ['a counter switched off', 5, { counterDisabled: true }, true],
  ['Celsius above the floor', '-19°', celsius, false],
  ['Celsius at the floor', '-20°', celsius, true],
  ['Celsius at the floor, as a number', -20, celsius, true],
  ['Fahrenheit above zero', '1°', fahrenheit, false],
  ['Fahrenheit at zero', '0.0°', fahrenheit, true],
  ['Fahrenheit below zero, after a change of scale', '-5°', fahrenheit, true],
])('minus: %s', (_name, value, rules, off) => {
  expect(isMinusOff(value, rules)).toBe(off);
});
