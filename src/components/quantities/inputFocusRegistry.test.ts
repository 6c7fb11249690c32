import { TextInput } from 'react-native';

import { pause } from '#/foundation/pause';

import { createInputFocusRegistry } from './inputFocusRegistry';
import { edited } from './keys';

test.each<[name: string, text: string, caret: [number, number], key: string, shown: string | null]>([
  ['over the selected text', '12', [0, 2], '5', '5|'],
  ['between two digits', '12', [1, 1], '5', '15|2'],
  ['a second dot', '1.2', [3, 3], '.', null],
  ['a dot over a selected one', '1.2', [0, 3], '.', '.|'],
  ['delete before the caret', '12', [1, 1], 'delete', '|2'],
  ['delete at the start', '12', [0, 0], 'delete', null],
  ['delete the selected text', '12', [0, 2], 'delete', '|'],
])('a key: %s', (_name, text, [start, end], key, shown) => {
  const typed = edited(text, { start, end }, key);
  const caret = typed && typed.text.length - typed.behindCaret;
  expect(typed && `${typed.text.slice(0, caret!)}|${typed.text.slice(caret!)}`).toBe(shown);
});

/** A list that renders four rows at a time, each with a field for cases and, but for locked ones, one for eaches. */
function listOf(
  products: readonly string[],
  { locked = [] as readonly string[], loaded = products.length } = {},
) {
  const registry = createInputFocusRegistry();
  const removers = new Map<string, () => void>();
  const typed: string[] = [];
  let rows = [...products];
  let top = 0;

  function draw() {
    const focused = registry.focused.get();
    rows.slice(0, loaded).forEach((product, row) =>
      ['case', 'each'].forEach((unit, column) => {
        const id = `${product} ${unit}`;
        const isDrawn = (row >= top && row < top + 4) || id === focused;
        removers.get(id)?.();
        removers.delete(id);
        if (!isDrawn || locked.includes(product)) return;
        const element = {
          id,
          screen: 'list',
          hasKeypad: true,
          position: [row, column] as const,
          press: (key: string) => typed.push(`${id}: ${key}`),
          focus: () => registry.enter(id),
          isFocused: () => false,
          blur: () => registry.leave(id),
          place: (tell: (top: number, height: number) => void) =>
            tell(row >= top && row < top + 4 ? 0 : -1000, 1),
        };
        removers.set(id, registry.registerInputElement(element));
      }),
    );
  }
  const show = () =>
    registry.registerRows('list', {
      count: products.length,
      async reveal(row) {
        loaded = Math.max(loaded, row + 1);
        top = row;
        await Promise.resolve();
        draw();
      },
    });
  show();
  draw();
  return {
    registry,
    typed,
    async next(times = 1) {
      for (let time = 0; time < times; time++) await registry.focusNextElement();
      return registry.focused.get();
    },
    async previous() {
      await registry.focusPreviousElement();
      return registry.focused.get();
    },
    scroll(row: number) {
      top = row;
      draw();
    },
    sort() {
      rows = [...rows].reverse();
      draw();
    },
  };
}

const products = Array.from({ length: 30 }, (_, index) => `P${index + 1}`);

test('the keypad reaches every field of a list that pages, and then the first one', async () => {
  const list = listOf(products, { loaded: 10 });
  list.registry.enter('P1 case');
  expect(list.registry.index.get()).toBe(0);
  const reached = ['P1 case'];
  for (let field = 1; field < 60; field++) reached.push((await list.next())!);
  expect(reached).toEqual(products.flatMap((product) => [`${product} case`, `${product} each`]));
  expect(await list.next()).toBe('P1 case');
});

test('it goes on from the same product after sorting, in the new order', async () => {
  const list = listOf(products);
  list.registry.enter('P1 each');
  list.sort();
  expect(await list.previous()).toBe('P1 case');
  expect(await list.previous()).toBe('P2 each');
});

test.each([4, 20])('it goes back to the row after the focused one, with row %i at the top', async (row) => {
  const list = listOf(products);
  list.registry.enter('P3 each');
  list.scroll(row);
  expect(await list.next()).toBe('P4 case');
});

test('it passes over rows without a field', async () => {
  const list = listOf(products, { locked: products.slice(3, 20) });
  list.registry.enter('P3 each');
  expect(await list.next()).toBe('P21 case');
});

test('while it looks for the next field, keys and further presses are kept for that one', async () => {
  const list = listOf(products, { locked: products.slice(3, 20) });
  list.registry.enter('P3 each');
  const moved = list.next();
  expect(list.registry.takes('7')).toBe(true);
  void list.next();
  expect(list.registry.takes('8')).toBe(true);
  await moved;
  await pause(10);
  expect(list.typed).toEqual(['P21 case: 7', 'P21 each: 8']);
  expect(list.registry.takes('9')).toBe(false);
});

test('when the next row fails to load, what is typed reaches no product until Next is pressed again', async () => {
  const list = listOf(products.slice(0, 3));
  let answer = false;
  const more = () =>
    list.registry.registerRows('list', { count: 4, reveal: (row) => Promise.resolve(row < 3 || answer) });
  more();
  list.registry.enter('P3 each');
  const moved = list.next();
  list.registry.press('1');
  await moved;
  list.registry.press('2');
  expect(list.registry.focused.get()).toBe('P3 each');
  answer = true;
  expect(await list.next()).toBe('P1 case');
  list.registry.press('3');
  expect(list.typed).toEqual(['P1 case: 3']);
});

test('the fields of other screens are not reached, and a lone field has no neighbours', async () => {
  const list = listOf(['P1']);
  list.registry.registerInputElement({
    id: 'alone',
    screen: 'below',
    hasKeypad: true,
    position: [1, 0],
    press: () => {},
    focus: () => list.registry.enter('alone'),
    isFocused: () => false,
    blur: () => {},
    place: (tell: (top: number, height: number) => void) => tell(0, 1),
  });
  list.registry.enter('P1 each');
  expect(await list.next()).toBe('P1 case');
  list.registry.enter('alone');
  expect(list.registry.index.get()).toBe(-2);
});

test('on a device, plus takes the keyboard of a search along, and leaves that of the app where it is', () => {
  const keyboard = jest.spyOn(TextInput.State, 'currentlyFocusedInput').mockReturnValue({} as never);
  const { registry } = listOf(products);
  registry.step('P1 case');
  expect(registry.focused.get()).toBe('P1 case');
  registry.step('P2 case');
  expect(registry.focused.get()).toBe('P1 case');
  keyboard.mockRestore();
});

test('where every row has a field, one that is slow to load is not passed over, and gets what is typed meanwhile', async () => {
  jest.useFakeTimers();
  const list = listOf([...'abcdefghij']);
  list.registry.registerRows('list', { count: 10, allHaveFields: true, reveal: () => {} });
  list.registry.enter('d each');
  const moved = list.next();
  await jest.advanceTimersByTimeAsync(3000);
  list.registry.press('1');
  void list.next();
  list.registry.press('2');
  list.scroll(6);
  await jest.advanceTimersByTimeAsync(3000);
  list.scroll(4);
  await moved;
  await jest.advanceTimersByTimeAsync(10);
  expect(list.typed).toEqual(['e case: 1', 'e each: 2']);
  jest.useRealTimers();
});
