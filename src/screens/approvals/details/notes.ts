import type { PendingOrder } from '#/api/approvals';
import { captureScope } from '#/api/scope';
import { toastFailure } from '#/api/toastFailure';
import { toast } from '#/foundation/messages';
import { queue } from '#/foundation/queue';
import { Draft, DraftLine, noteBody, NoteFields, setNote } from '#/ordering/draft';
import { addOrderNotes } from '#/store/orderApprovalActions';
import { store } from '#/store/store';
import { translate } from '#/texts';

export type Notes = ReturnType<typeof createNotes>;

/** The notes of a draft's lines. They go to the service one after another, also when the screen has unmounted. */
export function createNotes(order: PendingOrder, draft: Draft) {
  const inTurn = queue();
  const isCurrent = captureScope();
  /** By line, what has not been saved yet: on a device pressing a button does not blur the field. */
  const typed = new Map<number, string>();
  const underWay = new Set<Promise<boolean>>();

  const show = (index: number, note: Partial<NoteFields>) =>
    draft.edit((lines) => setNote(lines, index, note));

  function send(line: DraftLine, text: string): void {
    const sent = inTurn(async () => {
      if (!isCurrent()) return false;
      const body = noteBody(order.orderId, line, text);
      const { ok } = await store.dispatch(addOrderNotes(order.organizationId, body));
      if (ok) toast.success(translate(text ? 'itemNotesHaveBeenAdded' : 'itemNotesHaveBeenDeleted'));
      else toastFailure();
      if (!ok && text) keep(line.index, text);
      else if (!ok) restore(line);
      return ok;
    });
    underWay.add(sent);
    void sent.then(() => underWay.delete(sent));
  }

  /** The box still shows the text, so it is sent again before a decision, unless a newer one has been saved. */
  function keep(index: number, text: string): void {
    const isShown = draft.lines.get()[index]?.previousOrderItemNote === text;
    if (isShown && !typed.has(index)) typed.set(index, text);
  }

  /** The service still holds the note. It shows again, unless a new one has been begun. */
  function restore({ index, previousOrderItemNote }: DraftLine): void {
    const hasNewNote = typed.has(index) || draft.lines.get()[index]?.previousOrderItemNote;
    show(index, { isOrderNotesApiToBeCalled: true });
    if (!hasNewNote) show(index, { previousOrderItemNote, itemNoteStatus: true, showAddOrderNotes: false });
  }

  /** An empty text closes the box, and deletes the note that the service holds. */
  function saveNote(index: number, entered: string): void {
    typed.delete(index);
    const line = draft.lines.get()[index];
    if (!line?.itemNoteStatus) return;
    const text = entered.trim();
    if (text || line.isOrderNotesApiToBeCalled) send(line, text);
    show(index, {
      previousOrderItemNote: text || null,
      itemNoteStatus: text !== '',
      showAddOrderNotes: text === '',
      isOrderNotesApiToBeCalled: text !== '',
    });
  }

  /** Saves what is being typed: in one line, or in any. */
  function commit(only?: number): void {
    for (const [index, text] of [...typed]) if (only === undefined || only === index) saveNote(index, text);
  }

  return {
    saveNote,
    commit,
    add: (index: number) => show(index, { itemNoteStatus: true, showAddOrderNotes: false }),
    type: (index: number, text: string) => void typed.set(index, text),
    /** Saves what is being typed, and returns whether all pending notes were saved. */
    async flush(): Promise<boolean> {
      commit();
      return (await Promise.all(underWay)).every(Boolean);
    },
    drop: () => typed.clear(),
  };
}
