/*
 * Checks the rules of a rejection as pure functions, without rendering or requests: when it may be
 * sent, how steps and typing affect the reason, what an edit starts with and what goes to the
 * service. Entries are built from short tuples or read from a line with cases and eaches.
 */
import type { RejectionMode } from '#/components/navigation';

import type { Item } from '../editor/lines';
import { validateImages } from './photoList';
import {
  canSubmit,
  Entry,
  firstEntries,
  firstNotes,
  rejectionItems,
  withReason,
  withRejected,
} from './rejection';

const damaged = { rejectionReasonId: 7, rejectionReasonName: 'Damaged' };
const item = (receiptItemId: number, more?: Partial<Item>): Item => ({
  receiptItemId,
  receivedQuantity: 5,
  ...more,
});

type Short = [received: number, rejected: number | null, hasReason: boolean];
/**
 * The first tuple becomes the cases and a further one the eaches, with item ids counted from 1.
 */
const entriesOf = (...units: Short[]): Entry[] =>
  units.map(([received, rejected, hasReason], index) => ({
    ...{ unit: index ? 'ea' : 'cs', item: item(index + 1), received, rejected },
    reason: hasReason ? damaged : null,
  }));

// prettier-ignore
test.each<[string, RejectionMode, Short[], boolean]>([
  ['a part with its reason', 'PARTIAL_REJECTION', [[5, 3, true], [2, null, false]], true],
  ['more than was received', 'PARTIAL_REJECTION', [[5, 6, true]], false],
  ['a second unit without a reason', 'PARTIAL_REJECTION', [[5, 3, true], [2, 1, false]], false],
  ['reasons, and nothing rejected', 'PARTIAL_REJECTION', [[5, 0, true], [2, null, true]], false],
  ['a received unit without a reason', 'ITEM_REJECTION', [[5, null, true], [2, null, false]], false],
  ['nothing received needs no reason', 'ITEM_REJECTION', [[0, null, false], [0, null, false]], true],
  ['a delivery without a reason', 'REJECT_ALL', [[0, null, false]], false],
  ['a delivery with one', 'REJECT_ALL', [[0, null, true]], true],
])('may be sent: %s', (_, from, units, expected) => {
  expect(canSubmit(entriesOf(...units), from)).toBe(expected);
});

// Minus from 1 to 0 keeps the reason. Plus clears it only when it starts from 0, so 0 to 1 loses
// it and 1 to 2 does not.
test('minus down to 0 keeps the reason until the next plus; a typed 0 clears it at once', () => {
  const [one] = entriesOf([5, 1, true]) as [Entry];
  const atZero = withRejected(one, 0, 'minus');
  const changed = [
    atZero,
    withRejected(atZero, 1, 'add'),
    withRejected(one, 2, 'add'),
    withRejected(one, 0, 'typing'),
  ];
  expect(changed.map(({ reason }) => reason)).toEqual([damaged, null, damaged, null]);
});

const stored = {
  receiptItemRejectionId: 9,
  rejectedQuantity: 3,
  rejectionReasonName: 'Damaged',
  notes: 'Torn',
};
/**
 * The cases already have a rejection, the eaches none. The quantity '2.' is text as left by
 * unfinished typing and must count as 2.
 */
const line = { caseDetail: item(1, stored), eachDetail: item(2, { receivedQuantity: '2.' }) };

test('an edit starts with what is stored, and the note of rejected eaches wins even when it is empty', () => {
  expect(firstEntries(line, [damaged])).toMatchObject([
    { received: 5, rejected: 3, reason: damaged },
    { received: 2, rejected: null, reason: null },
  ]);
  expect(firstNotes(line)).toBe('Torn');
  // A rejected quantity of 0 is still set, so this item is the last one found, and its missing
  // note becomes an empty one.
  expect(firstNotes({ ...line, eachDetail: item(2, { rejectedQuantity: 0 }) })).toBe('');
});

test('an item rejection rejects all that was received, for one reason', () => {
  // No reasons are offered, so both entries start without one. Picking for the eaches must set the
  // cases too.
  const entries = withReason(firstEntries(line, []), 'ITEM_REJECTION', 'ea', damaged);
  const both = { rejectionReasonId: 7, rejectionNote: 'Wet' };
  // The cases send the 5 received and not the 3 stored before. An item without a rejection sends
  // the id 0, and the note is trimmed.
  expect(rejectionItems(entries, 'ITEM_REJECTION', ' Wet ')).toEqual({
    rejectedItems: [
      { receiptItemId: 1, receiptItemRejectionId: 9, receivedQuantity: 5, rejectedQuantity: 5, ...both },
      { receiptItemId: 2, receiptItemRejectionId: 0, receivedQuantity: 2, rejectedQuantity: 2, ...both },
    ],
  });
});

test('a partial rejection withdraws the unit that was set back to 0', () => {
  const [cases, eaches] = firstEntries(line, [damaged]) as [Entry, Entry];
  // The cases are recounted from 5 to 4 and their rejection of 3 is set back to 0; the eaches are
  // rejected for the first time.
  const entries = [
    { ...cases, received: 4, rejected: 0 },
    { ...eaches, rejected: 1, reason: damaged },
  ];
  // The withdrawal carries the item's own 5, while the rejected items carry the 4 entered here.
  expect(rejectionItems(entries, 'PARTIAL_REJECTION', '')).toMatchObject({
    rejectedItems: [
      { receivedQuantity: 4, rejectedQuantity: null, rejectionReasonId: 0 },
      { receivedQuantity: 2, rejectedQuantity: 1, rejectionReasonId: 7 },
    ],
    deletedRejectionItems: [{ receiptItemId: 1, receiptItemRejectionId: 9, receivedQuantity: 5 }],
  });
});

test('the new photographs together must stay below 20 MB', () => {
  const of = (...sizes: number[]) => sizes.map((fileSize) => ({ uri: '', type: '', fileName: '', fileSize }));
  // The limit is 20 * 1024 * 1024 = 20,971,520 bytes: one byte less passes, exactly that many do
  // not.
  expect([of(20_971_518, 1), of(20_971_519, 1)].map(validateImages)).toEqual([true, false]);
});
