import { AppState } from 'react-native';

import type { Outcome } from '#/api/pipeline';
import type { ReceiptProduct } from '#/api/receipts';
import { toastFailure } from '#/api/toastFailure';
import { atom } from '#/foundation/atom';
import { toast } from '#/foundation/messages';
import { registerPendingWrites } from '#/session/pendingWrites';
import { onReconnect } from '#/store/online';
import { editAdditionalCharge, fetchReceiptProducts, partialReceiptSave } from '#/store/receivingActions';
import { loginInfoOf } from '#/store/signedIn';
import { store } from '#/store/store';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { figuresOf } from '../closing/closing';
import { getUserPreferredScale, itemsChanged, Line, lineKey, lockedFields, toLine } from './lines';
import { createSaves, LineSave, Save, SaveResult, Saves } from './saves';

// The saves of every receipt that was opened under this sign-in and unit, whether its editor is still there or not.

/** What an open editor adds to the saves of its receipt. */
type Editor = {
  /** A line that was read for its save, without its locations. */
  onRead: (line: Line) => void;
  findLine: (key: string) => Line | undefined;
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

/** True while the saves go out because the app goes to the background, where it may be ended at once. */
const isLeaving = atom(false);

/** null without an answer by then. */
const unlessLeaving = <Answer>(ask: () => Promise<Answer>): Promise<Answer | null> =>
  new Promise((resolve) => {
    if (isLeaving.get()) return resolve(null);
    const stop = isLeaving.subscribe(() => resolve(null));
    void ask().then(resolve).finally(stop);
  });

export const lineFrom = (product: ReceiptProduct): Line =>
  toLine(product, getUserPreferredScale(loginInfoOf()?.languageCode));

export function savesOf(unitId: number, receiptId: number): Saves {
  const known = savesByReceipt.get(receiptId);
  if (known) return known;

  /**
   * A save names every field of its line. What was not edited must be as the service has it at this moment, or it would
   * undo what somebody else has entered: the line is read first. When that fails, the save has failed. An app that goes
   * to the background has no time for it: the line goes as the editor shows it.
   */
  async function sendLine({ line, accountIds }: LineSave, take: () => Save | null): Promise<SaveResult> {
    const { productId } = line;
    const query = { receiptId, unitId, selectedAccountIds: accountIds, searchText: '', productId };
    const answer = await unlessLeaving(() => store.dispatch(fetchReceiptProducts(query)));
    const save = take() as LineSave | null;
    if (!save) return 'lost';
    const editor = editors.get(receiptId);
    let current = editor?.findLine(lineKey(line)) ?? save.line;
    if (answer) {
      if (!answer.ok) return resultOf(answer);
      if (!answer.data?.content) return 'refused';
      const product = answer.data.content.find((one) => lineKey(one) === lineKey(line));
      if (!product) {
        toast.error(translate('theItemHasBeenDeleted'));
        editor?.onRefused();
        return 'saved'; // there is nothing left to save
      }
      current = lineFrom(product);
      editor?.onRead(current);
      if (lockedFields(current).some((field) => field in save.edits))
        toast.error(`${a11yLabel('receiptHasChanged')}\n${figuresOf(current)}`);
    }
    const body = { receiptId, unitId, itemsChanged: itemsChanged(current, save.edits) };
    return resultOf(await store.dispatch(partialReceiptSave(body)));
  }

  const saves = createSaves({
    async send(save, take) {
      if ('edits' in save) return sendLine(save, take);
      take();
      return resultOf(await store.dispatch(editAdditionalCharge({ ...save.charge, unitId, receiptId })));
    },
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
    isLeaving.set(AppState.currentState === 'background'); // "inactive" may last for a moment only
    const flushed = flushAll();
    isLeaving.set(false);
    return flushed;
  },
  drop() {
    for (const editor of editors.values()) editor.drop();
    for (const saves of savesByReceipt.values()) saves.drop();
    savesByReceipt.clear();
  },
});

onReconnect(() => void flushAll());
