import type { Outcome } from '#/api/pipeline';
import type { ReceiptProduct } from '#/api/receipts';
import { toastFailure } from '#/api/toastFailure';
import { toast } from '#/foundation/messages';
import { registerPendingWrites } from '#/session/pendingWrites';
import { onReconnect } from '#/store/online';
import {
  editAdditionalCharge,
  fetchReceiptProducts,
  fetchReceiptSummary,
  partialReceiptSave,
} from '#/store/receivingActions';
import { loginInfoOf } from '#/store/signedIn';
import { store } from '#/store/store';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { figuresOf } from '../closing/closing';
import { chargeKey, ChargeRow, chargeRows, ChargeTexts } from './charges';
import { getUserPreferredScale, itemsChanged, Line, lineKey, lockedFields, toLine } from './lines';
import { ChargeSave, createSaves, LineSave, Save, SaveResult, Saves, upToDate } from './saves';

// The saves of every receipt that was opened under this sign-in and unit, whether its editor is still there or not.

/** What an open editor adds to the saves of its receipt. */
type Editor = {
  /** A line that was read for its save, without its locations. */
  onRead: (line: Line) => void;
  typeCharge: (row: ChargeRow, texts: ChargeTexts, save: boolean) => void;
  onSaved: (save: Save) => void;
  /** After a save that the service has refused: the receipt is no longer what the editor shows. */
  onRefused: () => void;
  commitTyped: () => void;
  drop: () => void;
};

const savesByReceipt = new Map<number, Saves>();
const editors = new Map<number, Editor>();

const resultOf = (answer: Outcome<unknown>): SaveResult =>
  answer.ok ? 'saved' : answer.data instanceof Error ? 'lost' : 'refused';

export const lineFrom = (product: ReceiptProduct): Line =>
  toLine(product, getUserPreferredScale(loginInfoOf()?.languageCode));

export function savesOf(unitId: number, receiptId: number): Saves {
  const known = savesByReceipt.get(receiptId);
  if (known) return known;

  /**
   * A save names every field of its line. What was not edited must be as the service has it at this moment, or it would
   * undo what somebody else has entered: the line is read first. When that fails, the save has failed.
   */
  async function sendLine(save: LineSave, revise: (save: Save) => boolean): Promise<SaveResult> {
    const { line, accountIds: selectedAccountIds } = save;
    const query = { receiptId, unitId, selectedAccountIds, searchText: '', productId: line.productId };
    const answer = await store.dispatch(fetchReceiptProducts(query));
    if (!answer.ok) return resultOf(answer);
    if (!answer.data?.content) return 'refused';
    const product = answer.data.content.find((one) => lineKey(one) === lineKey(line));
    if (!product) {
      if (!revise({ ...save, edits: {} })) return 'lost';
      toast.error(translate('theItemHasBeenDeleted'));
      editors.get(receiptId)?.onRefused();
      return 'saved'; // there is nothing left to save
    }

    const current = lineFrom(product);
    const revised = upToDate(save, current);
    if (!revise(revised)) return 'lost';
    editors.get(receiptId)?.onRead(current);
    if (lockedFields(current).some((field) => field in save.edits))
      toast.error(`${a11yLabel('receiptHasChanged')}\n${figuresOf(current)}`);
    if (Object.keys(revised.edits).length === 0) return 'saved';
    const body = { receiptId, unitId, itemsChanged: itemsChanged(current, revised.edits) };
    return resultOf(await store.dispatch(partialReceiptSave(body)));
  }

  /** As with a line, what has changed in the charge since a failed try stays, and is shown. */
  async function sendCharge(save: ChargeSave, revise: (save: Save) => boolean): Promise<SaveResult> {
    const { charge } = save;
    const answer = await store.dispatch(fetchReceiptSummary(unitId, receiptId));
    if (!answer.ok) return resultOf(answer);
    const key = chargeKey(charge.receiptAdjustmentTypeId, charge.sequenceNumber);
    const row = chargeRows(answer.data?.receiptAdjustments ?? [], {}).find((one) => one.key === key);
    const revised = { charge, held: `${row?.name} ${row?.amount}` };
    if (!revise(revised)) return 'lost';
    if (save.held === undefined || save.held === revised.held)
      return resultOf(await store.dispatch(editAdditionalCharge({ ...charge, unitId, receiptId })));
    if (row && saves.unsaved().get(key) === revised)
      editors.get(receiptId)?.typeCharge(row, { name: row.name, amount: row.amount }, false);
    return 'saved';
  }

  const saves = createSaves({
    send: (save, revise) => ('charge' in save ? sendCharge(save, revise) : sendLine(save, revise)),
    onSaved: (save) => editors.get(receiptId)?.onSaved(save),
    onFailed(isRefused) {
      toastFailure();
      const editor = editors.get(receiptId);
      if (!editor) saves.dropRefused();
      else if (isRefused) editor.onRefused();
    },
  });
  savesByReceipt.set(receiptId, saves);
  return saves;
}

/**
 * Returns the function that detaches the editor. What the service has refused is tried once more then, and discarded when
 * it is refused again: nobody can correct it.
 */
export function attachEditor(receiptId: number, editor: Editor): () => void {
  editors.set(receiptId, editor);
  return () => {
    if (editors.get(receiptId) !== editor) return;
    editors.delete(receiptId);
    void savesByReceipt.get(receiptId)?.flush();
  };
}

const flushAll = () => Promise.all([...savesByReceipt.values()].map((saves) => saves.flush()));

registerPendingWrites({
  flush() {
    for (const editor of editors.values()) editor.commitTyped();
    return flushAll();
  },
  drop() {
    for (const editor of editors.values()) editor.drop();
    for (const saves of savesByReceipt.values()) saves.drop();
    savesByReceipt.clear();
  },
});

onReconnect(() => void flushAll());
