/*
 * Sends rejections and their withdrawal to the service, each inside operate. A line is looked up
 * again before its request is built, so the ids and quantities sent are the receipt's present
 * ones. Success shows a toast and reloads the receipt; rejecting a whole delivery goes through
 * sendClose instead.
 */
import { ItemRejectionRequest, RejectAllRequest, rejectionForm } from '#/api/receiving';
import { toastFailure } from '#/api/toastFailure';
import type { ReceiptRejectionParams, RejectionMode } from '#/components/navigation';
import { isTablet } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import type { Photograph } from '#/foundation/platform/photographs';
import { closeReceipt, itemReject } from '#/store/receivingActions';
import { TextKey, translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { figuresOf } from '../closing/closing';
import { itemsOf, Line, lineKey } from '../editor/lines';
import { operate, receiptKeyOf, send, sendClose } from '../editor/operations';
import type { Receipt } from '../editor/receipt';
import { canSubmit, deletedRejectionOf, entriesFor, Entry, rejectionItems } from './rejection';

type RejectedLine = NonNullable<ReceiptRejectionParams['itemData']>;

export type RejectionResult = {
  entries: readonly Entry[];
  notes: string;
  /** The new photographs. */
  images: readonly Photograph[];
  rejectionImagesToBeDeleted: string[];
};

/**
 * Rejects a line, wholly or in part. `onSaved` is called before the lines are read again. Gives the entries back where
 * what somebody else has counted meanwhile leaves no room for them.
 */
export const onItemReject = (
  receipt: Receipt,
  from: RejectionMode,
  opened: RejectedLine,
  { notes, images, rejectionImagesToBeDeleted, ...result }: RejectionResult,
  onSaved: () => void,
) =>
  operate(receipt, async () => {
    if (!(await receipt.hasLines())) return;
    const isPartial = from === 'PARTIAL_REJECTION';
    // The line as it was at the opening serves where the receipt no longer finds it.
    const line = receipt.findLine(lineKey(opened)) ?? opened;
    const entries = entriesFor(line, result.entries);
    // The button's check was made on older figures. If 3 of 5 were to be rejected and the line now
    // counts 2, 3 is more than 2 and the entries go back to the form.
    if (!canSubmit(entries, from)) {
      toast.error(`${a11yLabel('receiptHasChanged')}\n${figuresOf(line)}`);
      return entries;
    }
    // A former try without an answer may have arrived, and its photographs with it.
    const isStored = (name: string) =>
      line.rejectionImages?.some(({ imageFileName }) => imageFileName === name) === true;
    // Names that are no longer stored are left out of the deletion, as an earlier try may have
    // deleted them already.
    const record = {
      ...receiptKeyOf(receipt),
      ...(isPartial && { receiptRejectionReasonId: receipt.mainData().receiptRejectionReasonId }),
      productId: line.productId,
      rejectionImagesToBeDeleted: rejectionImagesToBeDeleted.filter(isStored),
      ...rejectionItems(entries, from, notes),
    };
    // A photograph whose name is already stored is not sent a second time.
    const newImages = images.filter(({ fileName }) => !isStored(fileName));
    const form = await formOf(record, newImages);
    // Without a form the failure has been shown already. Either way onSaved is not called, so what
    // was entered is kept for another try.
    if (!form || !(await send(receipt, itemReject(form, true)))) return;
    onSaved();
    await showChange(receipt, isPartial ? 'theitemhasbeenpartiallyrejected' : 'theitemhasbeenRejected');
  });

/** Rejects the whole delivery, which closes the receipt. */
export const rejectReceipt = (receipt: Receipt, { entries, notes, images }: RejectionResult) =>
  operate(receipt, async () => {
    // A whole delivery has a single entry, so its reason is the first one's.
    const receiptRejectionReasonId = entries[0]?.reason?.rejectionReasonId ?? 0;
    const record = { ...receiptKeyOf(receipt), receiptRejectionReasonId, receiptNotes: notes.trim() };
    // Somebody else may have closed the receipt: then its header ends the editor.
    const [form] = await Promise.all([formOf(record, images), receipt.readHeader()]);
    const text = isTablet
      ? 'receiptHasBeenCreatedAndCanBeFoundInOrderHistory'
      : 'receiptHasBeenCreatedWithRejectedDelivery';
    if (form) await sendClose(receipt, closeReceipt(form, true), text);
  });

export const cancelRejection = (receipt: Receipt, chosen: Line, text: TextKey) =>
  operate(receipt, async () => {
    // Stops unless both the flush and the check for lines succeed, in this order.
    if (!(await receipt.flush()) || !(await receipt.hasLines())) return;
    const line = receipt.findLine(lineKey(chosen)) ?? chosen;
    // Covers each item of the line; one without a rejection goes along with the id 0.
    const deletedRejectionItems = itemsOf(line).map(deletedRejectionOf);
    const body = { ...receiptKeyOf(receipt), productId: line.productId, deletedRejectionItems };
    if (await send(receipt, itemReject(body, false, true))) await showChange(receipt, text);
  });

function showChange(receipt: Receipt, text: TextKey) {
  toast.success(translate(text));
  // Returned so that the operation lasts until the reload has ended.
  return receipt.reload({ totals: true });
}

/**
 * Turns a failure into a toast and null, so callers test for null and need no catch.
 */
const formOf = (record: ItemRejectionRequest | RejectAllRequest, images: readonly Photograph[]) =>
  rejectionForm(record, images).catch(() => {
    toastFailure();
    return null;
  });
