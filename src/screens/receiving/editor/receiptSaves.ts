import { toastFailure } from '#/api/toastFailure';
import { registerPendingWrites } from '#/session/pendingWrites';
import { isOnline } from '#/store/online';
import { editAdditionalCharge, partialReceiptSave } from '#/store/receivingActions';
import { store } from '#/store/store';

import { createSaves, Save, SaveResult, Saves } from './saves';

// The saves of every receipt that was opened under this sign-in and unit, whether its editor is still there or not.

/** What an open editor adds to the saves of its receipt. */
type Editor = {
  onSaved: (save: Save) => void;
  /** After a save that the service has refused: the receipt is no longer what the editor shows. */
  onRefused: () => void;
  commitTyped: () => void;
  drop: () => void;
};

const savesByReceipt = new Map<number, Saves>();
const editors = new Map<number, Editor>();

export function savesOf(unitId: number, receiptId: number): Saves {
  const known = savesByReceipt.get(receiptId);
  if (known) return known;

  async function send(save: Save): Promise<SaveResult> {
    const answer = await store.dispatch(
      'charge' in save
        ? editAdditionalCharge({ ...save.charge, unitId, receiptId })
        : partialReceiptSave({ receiptId, unitId, itemsChanged: save.items }),
    );
    return answer.ok ? 'saved' : answer.data instanceof Error ? 'lost' : 'refused';
  }
  const saves = createSaves({
    send,
    onSaved: (save) => editors.get(receiptId)?.onSaved(save),
    onFailed() {
      toastFailure();
      const editor = editors.get(receiptId);
      if (!editor) saves.dropRefused();
      else if ([...saves.unsaved().keys()].some(saves.isRefused)) editor.onRefused();
    },
  });
  savesByReceipt.set(receiptId, saves);
  return saves;
}

/**
 * Returns the function that detaches the editor. What the service has refused is discarded then: nobody can correct it.
 */
export function attachEditor(receiptId: number, editor: Editor): () => void {
  editors.set(receiptId, editor);
  return () => {
    if (editors.get(receiptId) !== editor) return;
    editors.delete(receiptId);
    savesByReceipt.get(receiptId)?.dropRefused();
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

let wasConnected = isOnline();
store.subscribe(() => {
  const isConnected = isOnline();
  const isBack = isConnected && !wasConnected;
  wasConnected = isConnected; // set first: the flush dispatches, and so calls this again
  if (isBack) void flushAll();
});
