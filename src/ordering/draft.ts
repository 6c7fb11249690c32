import type { OrderItemNote, SubstituteProduct } from '#/api/approvals';
import type { Id } from '#/api/endpoint';
import type { LineProduct } from '#/api/orders';
import { atom } from '#/foundation/atom';
import { numberOf, Quantity } from '#/foundation/quantity';
import { sameId } from '#/foundation/sameId';

import type { UnitKind } from './productRow';

// An approver's changes to a pending order. They stay on the device until the order is approved with them.

export type NoteFields = {
  previousOrderItemNote: string | null;
  /** The note box is open. */
  itemNoteStatus: boolean;
  /** "Add Item Notes" is offered. */
  showAddOrderNotes: boolean;
  /** The service may hold a note, so emptying the box must delete it. */
  isOrderNotesApiToBeCalled: boolean;
};

export type DraftLine = Omit<LineProduct, keyof NoteFields> &
  NoteFields & {
    /** Its place in the order. A removed line keeps it, and a replacement takes it over. */
    index: number;
    /** What the approver wants: a number, or the text as it was typed. */
    cartCaseQuantity: Quantity;
    cartEachQuantity: Quantity;
    /** On a replacement: the line as it was when it was replaced. */
    originalProductData: DraftLine | null;
    substitionReason: string;
    isDeleted: boolean;
    /** Removed or replaced; a change of quantity does not set it. */
    isEdited: boolean;
  };

/** A result of the replacement search, with the quantities chosen for it in place of those of its last order. */
export type ChosenProduct = Omit<LineProduct, keyof ChosenQuantities> & ChosenQuantities;
type ChosenQuantities = { previousOrderedCaseQuantity?: Quantity; previousOrderedEachQuantity?: Quantity };

type Lines = readonly DraftLine[];

export const fromDetails = (products: readonly LineProduct[], allowsNotes: boolean): Lines =>
  products.map((product, index) => {
    const note = product.previousOrderItemNote ?? null;
    return {
      ...product,
      index,
      cartCaseQuantity: product.previousOrderedCaseQuantity,
      cartEachQuantity: product.previousOrderedEachQuantity,
      originalProductData: null,
      substitionReason: '',
      isDeleted: false,
      isEdited: false,
      previousOrderItemNote: note,
      itemNoteStatus: note !== null,
      showAddOrderNotes: note === null && allowsNotes,
      isOrderNotesApiToBeCalled: Boolean(note),
    };
  });

/** The line as it was submitted, whatever has taken its place. */
export const orderedOf = (line: DraftLine): DraftLine => line.originalProductData ?? line;

const update = (lines: Lines, index: number, changes: Partial<DraftLine>): Lines =>
  lines.map((line) => (line.index === index ? { ...line, ...changes } : line));

export const setQuantity = (lines: Lines, index: number, unit: UnitKind, quantity: Quantity): Lines =>
  update(lines, index, unit === 'cs' ? { cartCaseQuantity: quantity } : { cartEachQuantity: quantity });

export const setNote: (lines: Lines, index: number, note: Partial<NoteFields>) => Lines = update;

/** The last product stays. */
export const canRemove = (lines: Lines): boolean =>
  new Set(lines.filter(({ isDeleted }) => !isDeleted).map(({ productId }) => productId)).size > 1;

/** The service knows a line by its product alone, so every line of that product goes. */
export function remove(lines: Lines, productId: number): Lines {
  if (!canRemove(lines)) return lines;
  const removed = { isDeleted: true, isEdited: true, cartCaseQuantity: 0, cartEachQuantity: 0 };
  return lines.map((line) => (line.productId === productId ? { ...line, ...removed } : line));
}

/** Removed lines count. */
export const productIdsOf = (lines: Lines): number[] => lines.map(({ productId }) => productId);

/** Replacements come from another reply than the order's lines. */
export const isAmong = (productIds: readonly number[], { productId }: { productId: number }) =>
  productIds.some((id) => sameId(id, productId));

/** Null when the product is in the order already. */
export function replace(lines: Lines, index: number, product: ChosenProduct, reason: string): Lines | null {
  const line = lines[index];
  if (!line || isAmong(productIdsOf(lines), product)) return null;
  const { previousOrderedCaseQuantity: cases, previousOrderedEachQuantity: eaches } = product;
  return withLine(lines, {
    ...product,
    ...noteOf(line),
    index,
    previousOrderedCaseQuantity: numberOf(cases),
    previousOrderedEachQuantity: numberOf(eaches),
    cartCaseQuantity: cases,
    cartEachQuantity: eaches,
    originalProductData: orderedOf(line),
    substitionReason: reason,
    isDeleted: false,
    isEdited: true,
  });
}

/** Null when another line has been given the ordered product meanwhile. */
export function switchBack(lines: Lines, index: number): Lines | null {
  const line = lines[index];
  const original = line?.originalProductData;
  if (!original) return lines;
  const isTaken = lines.some(
    (other) => other.originalProductData && sameId(other.productId, original.productId),
  );
  return isTaken ? null : withLine(lines, { ...original, ...noteOf(line) });
}

const withLine = (lines: Lines, next: DraftLine): Lines =>
  lines.map((line) => (line.index === next.index ? next : line));

const noteOf = (line: DraftLine): NoteFields => ({
  previousOrderItemNote: line.previousOrderItemNote,
  itemNoteStatus: line.itemNoteStatus,
  showAddOrderNotes: line.showAddOrderNotes,
  isOrderNotesApiToBeCalled: line.isOrderNotesApiToBeCalled,
});

/** Whether anything is left to order. */
export const hasQuantity = (lines: Lines): boolean =>
  lines.some((line) => numberOf(line.cartCaseQuantity) !== 0 || numberOf(line.cartEachQuantity) !== 0);

const isChanged = (line: DraftLine) =>
  line.isEdited ||
  numberOf(line.cartCaseQuantity) !== numberOf(line.previousOrderedCaseQuantity) ||
  numberOf(line.cartEachQuantity) !== numberOf(line.previousOrderedEachQuantity);

/** A typed text stays a text, unless it is empty or zero. */
const asSent = (quantity: Quantity) => (quantity && numberOf(quantity) !== 0 ? quantity : 0);

/** One for each changed line. A line that was removed or has other quantities substitutes its product by itself. */
export const substitutions = (lines: Lines): SubstituteProduct[] =>
  lines.filter(isChanged).map((line) => {
    const ordered = orderedOf(line);
    return {
      substituteProductId: line.productId,
      substituteSku: line.sku,
      substituteDescription: line.productDescription,
      substituteSplitMinimum: line.splitMinimum,
      substitutePack: line.packDescription,
      substituteCasePrice: line.casePrice,
      substituteUom: line.unitOfMeasure,
      substituteSplitUom: line.splitUnitOfMeasure,
      substituteCaseQtyOrdered: asSent(line.cartCaseQuantity),
      substituteEachQtyOrdered: asSent(line.cartEachQuantity),
      substituteEachPrice: line.eachPrice,
      substitionReason: line.substitionReason,
      productId: ordered.productId,
      description: ordered.productDescription,
      pack: ordered.packDescription,
      casePrice: ordered.casePrice,
      eachPrice: ordered.eachPrice,
      caseQtyOrdered: ordered.previousOrderedCaseQuantity,
      eachQtyOrdered: ordered.previousOrderedEachQuantity,
      splitMinimum: ordered.splitMinimum,
      uom: ordered.unitOfMeasure,
      splitUom: ordered.splitUnitOfMeasure,
    };
  });

/** A note belongs to the product that was ordered. An empty text deletes it. */
export function noteBody(orderId: Id, line: DraftLine, text: string): OrderItemNote {
  const { accountId, productId } = orderedOf(line);
  return { orderId, accountId, productId, itemNotes: text || null };
}

export type Draft = ReturnType<typeof createDraft>;

export function createDraft() {
  const lines = atom<Lines>([]);
  const listed = atom<Lines>([]);
  return {
    lines,
    /**
     * The same lines without later quantities and notes. Lists subscribe to this one, so that a digit renders one line.
     */
    listed,
    /** For quantities and notes. */
    edit: (change: (lines: Lines) => Lines) => lines.set(change(lines.get())),
    /** For what changes the products of the list. False when the change was refused. */
    change(change: (lines: Lines) => Lines | null): boolean {
      const next = change(lines.get());
      if (!next) return false;
      lines.set(next);
      listed.set(next);
      return true;
    },
  };
}

let open: Draft | null = null;

/** Makes it the draft that the replacement screens change. Returns the function that releases it. */
export function openDraft(draft: Draft): () => void {
  open = draft;
  return () => {
    if (open === draft) open = null;
  };
}

/** False when the product is in the order already. */
export const replaceOriginal = (line: DraftLine, replacedProduct: ChosenProduct, reason: string): boolean =>
  open?.change((lines) => replace(lines, line.index, replacedProduct, reason)) ?? false;
