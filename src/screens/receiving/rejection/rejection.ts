import type { RejectionReason } from '#/api/receipts';
import type { DeletedRejection, ItemRejectionRequest, RejectedItem } from '#/api/receiving';
import type { RejectionMode } from '#/components/navigation';
import { addExactly, numberOf, StepAction } from '#/foundation/quantity';
import type { UnitKind } from '#/ordering/productRow';

import { Item, itemOf, Items, itemsOf } from '../editor/lines';

// What is entered for a rejection, when it may be sent, and what is sent.

/** The cases or the eaches. The whole delivery has one entry, of which only the reason counts. */
export type Entry = {
  unit: UnitKind;
  item: Item | null;
  received: number;
  /** null until it is set. */
  rejected: number | null;
  reason: RejectionReason | null;
};

const units = ['cs', 'ea'] as const;

export function firstEntries(line: Items | undefined, reasons: readonly RejectionReason[]): Entry[] {
  if (!line) return [{ unit: 'cs', item: null, received: 0, rejected: null, reason: null }];
  return units.flatMap((unit) => {
    const item = itemOf(line, unit);
    if (!item) return [];
    const rejected = item.rejectedQuantity ?? null;
    const stored = reasons.find(
      ({ rejectionReasonName }) => rejectionReasonName === item.rejectionReasonName,
    );
    const reason = (rejected !== null && stored) || null;
    return { unit, item, received: numberOf(item.receivedQuantity), rejected, reason };
  });
}

/** Where both units are rejected the each's note wins, also an empty one. */
export const firstNotes = (line: Items | undefined): string =>
  (line && itemsOf(line).findLast(({ rejectedQuantity }) => rejectedQuantity != null)?.notes) ?? '';

/** A typed 0 clears the reason at once. Minus down to 0 keeps it, until the next plus. */
export function withRejected(entry: Entry, rejected: number, by: StepAction | 'typing'): Entry {
  const clearsReason = by === 'typing' ? rejected === 0 : by === 'add' && !entry.rejected;
  return { ...entry, rejected, reason: clearsReason ? null : entry.reason };
}

/** Only a partial rejection has a reason for each unit. */
export const withReason = (
  entries: readonly Entry[],
  from: RejectionMode,
  unit: UnitKind,
  reason: RejectionReason,
) =>
  entries.map((entry) =>
    entry.unit === unit || from !== 'PARTIAL_REJECTION' ? { ...entry, reason } : entry,
  );

export const isOverRejected = ({ rejected, received }: Entry) => (rejected ?? 0) > received;
export const canRejectMore = ({ rejected, received }: Entry) => addExactly(rejected ?? 0, 1) <= received;

export const needsReason = (entry: Entry, from: RejectionMode): boolean =>
  from === 'REJECT_ALL' || (from === 'ITEM_REJECTION' ? entry.received : (entry.rejected ?? 0)) > 0;

export function canSubmit(entries: readonly Entry[], from: RejectionMode): boolean {
  const rejected = entries.filter((entry) => needsReason(entry, from));
  if (rejected.some(({ reason }) => !reason)) return false;
  return from !== 'PARTIAL_REJECTION' || (rejected.length > 0 && !rejected.some(isOverRejected));
}

const rejectedQuantityOf = ({ received, rejected }: Entry, from: RejectionMode): number | null =>
  from === 'PARTIAL_REJECTION' ? rejected || null : received;

/**
 * The entries for the line as it is now. After a failed request it may have other ids than at the opening, and somebody
 * else may have counted meanwhile: only a quantity that was entered here replaces the line's.
 */
export const entriesFor = (line: Items, entries: readonly Entry[]): Entry[] =>
  entries.map((entry) => {
    const item = itemOf(line, entry.unit);
    const isEntered = entry.received !== numberOf(entry.item?.receivedQuantity);
    return { ...entry, item, received: isEntered ? entry.received : numberOf(item?.receivedQuantity) };
  });

/** Withdraws the item's rejection. */
export const deletedRejectionOf = (item: Item): DeletedRejection => ({
  receiptItemId: item.receiptItemId,
  receiptItemRejectionId: item.receiptItemRejectionId ?? 0,
  receivedQuantity: item.receivedQuantity ?? null,
});

export function rejectionItems(
  entries: readonly Entry[],
  from: RejectionMode,
  notes: string,
): Pick<ItemRejectionRequest, 'rejectedItems' | 'deletedRejectionItems'> {
  const isPartial = from === 'PARTIAL_REJECTION';
  const rejectedItems = entries.flatMap((entry): RejectedItem[] => {
    const { item, received, reason } = entry;
    if (!item) return [];
    const rejectedQuantity = rejectedQuantityOf(entry, from);
    return [
      {
        ...deletedRejectionOf(item),
        receivedQuantity: received,
        rejectedQuantity,
        rejectionReasonId: rejectedQuantity === null ? 0 : (reason?.rejectionReasonId ?? 0),
        rejectionNote: notes.trim(),
      },
    ];
  });
  if (!isPartial) return { rejectedItems };
  const deletedRejectionItems = entries.flatMap(({ item, rejected }) =>
    item?.rejectedQuantity && !rejected ? deletedRejectionOf(item) : [],
  );
  return { rejectedItems, deletedRejectionItems };
}
