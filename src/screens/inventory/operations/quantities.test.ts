/*
 * Checks the arithmetic of quantities: limits, rounding, and the difference between an emptied
 * field and an unreadable one.
 */
import type { CountEdit } from '#/offline/counts';

import { isQuantity, nextQuantity } from './quantities';

// In the first case 2 plus 1 would be 3, so the limit of 2.5 applies. In the fourth, plain 1.1 - 1
// gives 0.10000000000000009, which `toBe` would reject.
test.each<[name: string, from: number | undefined, edit: CountEdit, most: number, to: number | undefined]>([
  ['the last plus takes what is left', 2, 'add', 2.5, 2.5],
  ['so does the first', undefined, 'add', 0.5, 0.5],
  ['minus never goes below 0', 0.5, 'minus', 5, 0],
  ['minus leaves no noise', 1.1, 'minus', 5, 0.1],
  ['a typed number stops at the limit', 1, { typed: '7' }, 5, 5],
  ['without one, any number is taken', 1, { typed: '1000000' }, Infinity, 1_000_000],
  ['an emptied field sets none', 1, { typed: '' }, 5, undefined],
])('%s', (_, from, edit, most, to) => expect(nextQuantity(from, edit, most)).toBe(to));

test('a text that is no number is refused', () => expect(isQuantity({ typed: '1.2.3' })).toBe(false));
