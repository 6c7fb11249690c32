/*
 * Exercises the draft edits of an approver as pure functions from one array of lines to the next.
 * Small factories wrap `setQuantity`, `remove`, `replace` and `switchBack` as edits with their
 * arguments filled in, and `after` runs a sequence of them on one shared two-line order. The tests
 * then look at what that sequence yields: the substitutions to send, a refusal as null, the counts
 * that allow an order, or the note of a line.
 */
import type { LineProduct } from '#/api/orders';

import {
  canRemove,
  DraftLine,
  fromDetails,
  hasQuantity,
  noteBody,
  remove,
  replace,
  setNote,
  setQuantity,
  substitutions,
  switchBack,
} from './draft';

/**
 * Texts and prices derive from the id, so an expected value shows which product it came from:
 * product 5 costs 50 a case and 5 each. Without `eaches` that quantity is undefined, not 0.
 */
const product = (productId: number, cases: number, eaches?: number) => ({
  productId,
  accountId: 7,
  sku: `S${productId}`,
  productDescription: `Product ${productId}`,
  packDescription: `Pack ${productId}`,
  casePrice: productId * 10,
  eachPrice: productId,
  splitMinimum: productId + 1,
  unitOfMeasure: `CS${productId}`,
  splitUnitOfMeasure: `EA${productId}`,
  previousOrderedCaseQuantity: cases,
  previousOrderedEachQuantity: eaches,
  cartCaseQuantity: 99, // the approver's own cart, which has no part in the order
});

const ordered: LineProduct[] = [product(1, 2, 3), { ...product(2, 4), previousOrderItemNote: 'Ripe' }];
/**
 * Shared by all tests without a reset, which works because the edits build new arrays and lines
 * instead of changing these.
 */
const order = fromDetails(ordered, true);

type Edit = (lines: readonly DraftLine[]) => readonly DraftLine[] | null;
const cases =
  (index: number, value: number | string): Edit =>
  (lines) =>
    setQuantity(lines, index, 'cs', value);
const eaches =
  (index: number, value: number | string): Edit =>
  (lines) =>
    setQuantity(lines, index, 'ea', value);
const removed =
  (productId: number): Edit =>
  (lines) =>
    remove(lines, productId);
const replaced =
  (index: number, productId: number): Edit =>
  (lines) =>
    replace(lines, index, product(productId, 4), 'Cheaper');
const back =
  (index: number): Edit =>
  (lines) =>
    switchBack(lines, index);

/**
 * A refused edit returns null and is skipped here, so the next one continues from the lines before
 * it.
 */
const after = (...edits: Edit[]) => edits.reduce((lines, edit) => edit(lines) ?? lines, order);

// Each substitution as: ordered product, approved product, cases, eaches.
test.each([
  { name: 'nothing touched', edits: [], sent: [] },
  {
    name: 'the same value typed, and an empty field for none',
    edits: [cases(0, '2.0'), eaches(1, '')],
    sent: [],
  },
  { name: 'changed and changed back', edits: [cases(0, 3), cases(0, 2)], sent: [] },
  { name: 'typed text stays text', edits: [cases(0, '2.5')], sent: [[1, 1, '2.5', 3]] },
  { name: 'empty and zero become the number', edits: [cases(0, ''), eaches(0, '0')], sent: [[1, 1, 0, 0]] },
  { name: 'a removal', edits: [removed(2)], sent: [[2, 2, 0, 0]] },
  { name: 'the last line stays', edits: [removed(2), removed(1)], sent: [[2, 2, 0, 0]] },
  { name: 'a replacement with the ordered quantities', edits: [replaced(1, 5)], sent: [[2, 5, 4, 0]] },
  { name: 'a replacement that is edited', edits: [replaced(1, 5), cases(1, 1)], sent: [[2, 5, 1, 0]] },
  { name: 'a replacement taken back', edits: [replaced(1, 5), back(1)], sent: [] },
  {
    name: 'taken back to an edited line',
    edits: [cases(1, 6), replaced(1, 5), back(1)],
    sent: [[2, 2, 6, 0]],
  },
])('substitutions: $name', ({ edits, sent }) => {
  expect(
    substitutions(after(...edits)).map((one) => [
      one.productId,
      one.substituteProductId,
      one.substituteCaseQtyOrdered,
      one.substituteEachQtyOrdered,
    ]),
  ).toEqual(sent);
});

test('a substitution names the new product, and the old one as it was submitted', () => {
  expect(substitutions(after(cases(0, 9), replaced(0, 5)))).toEqual([
    {
      ...{ substituteProductId: 5, substituteSku: 'S5', substituteDescription: 'Product 5' },
      ...{
        substituteSplitMinimum: 6,
        substitutePack: 'Pack 5',
        substituteUom: 'CS5',
        substituteSplitUom: 'EA5',
      },
      ...{ substituteCasePrice: 50, substituteEachPrice: 5, substitionReason: 'Cheaper' },
      ...{ substituteCaseQtyOrdered: 4, substituteEachQtyOrdered: 0 },
      ...{ productId: 1, description: 'Product 1', pack: 'Pack 1', casePrice: 10, eachPrice: 1 },
      ...{ caseQtyOrdered: 2, eachQtyOrdered: 3, splitMinimum: 2, uom: 'CS1', splitUom: 'EA1' },
    },
  ]);
});

test.each([
  { name: 'its own product', edits: [], refused: replaced(0, 1) },
  { name: 'the product of a removed line', edits: [removed(2)], refused: replaced(0, 2) },
  {
    name: 'a product whose id comes as a text',
    edits: [],
    // Written out because `replaced` builds numeric ids only. The text '2' must still match the 2
    // of the order, which a plain `===` would miss.
    refused: (lines: readonly DraftLine[]) =>
      replace(lines, 0, { ...product(2, 4), productId: '2' as unknown as number }, ''),
  },
  { name: "another line's replacement", edits: [replaced(1, 5)], refused: replaced(0, 5) },
  { name: 'back to what another line has taken', edits: [replaced(0, 5), replaced(1, 1)], refused: back(0) },
])('no product gets into the order twice: $name', ({ edits, refused }) => {
  // The refused edit is called directly, since `after` would turn its null back into the previous
  // lines.
  expect(refused(after(...edits))).toBeNull();
});

test('an order needs a line, and a quantity', () => {
  expect([canRemove(order), canRemove(after(removed(1)))]).toEqual([true, false]);
  expect(hasQuantity(after(removed(2), cases(0, '')))).toBe(true);
  // '0.0' is a non-empty text, so only its numeric value shows that nothing is left to order.
  expect(hasQuantity(after(removed(2), cases(0, ''), eaches(0, '0.0')))).toBe(false);
});

test('a note stays with its line, and belongs to the product that was ordered', () => {
  const lines = after(replaced(1, 5));
  expect(lines[1]).toMatchObject({ productId: 5, previousOrderItemNote: 'Ripe', itemNoteStatus: true });
  // The line now shows product 5, but the note goes out under product 2, and the empty text
  // becomes null.
  expect(noteBody(40, lines[1]!, '')).toEqual({ orderId: 40, accountId: 7, productId: 2, itemNotes: null });
  const rewritten = setNote(lines, 1, { previousOrderItemNote: 'Firm' });
  // The stored original still says 'Ripe'. `switchBack` lays the current note over it, so a note
  // rewritten during the replacement survives.
  expect(switchBack(rewritten, 1)?.[1]).toMatchObject({ productId: 2, previousOrderItemNote: 'Firm' });
});
