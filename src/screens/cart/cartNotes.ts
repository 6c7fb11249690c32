import type { CartLine } from '#/api/cart';
import type { Id } from '#/api/endpoint';
import { toastFailure } from '#/api/toastFailure';
import { atom } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { queue } from '#/foundation/queue';
import { withEdits } from '#/ordering/cartWrites';
import { rowKey } from '#/ordering/productRow';
import { addItemNotes } from '#/store/shoppingCartActions';
import { store } from '#/store/store';
import { translate } from '#/texts';

import { counts } from './cart';

type Note = {
  line: CartLine;
  isOpen: boolean;
  /** As it stands in the box. */
  text: string | null;
  /** What the service holds, empty for no note; null where nobody knows, as after a failed request. */
  held: string | null;
};

const trimmed = ({ text }: Note) => text?.trim() ?? '';
const isUnsent = (note: Note) => trimmed(note) !== note.held;

export type CartNotes = ReturnType<typeof createCartNotes>;

/** The notes on a cart's lines, by `rowKey`. Rows come and go while scrolling, so their boxes keep nothing. */
export function createCartNotes() {
  const all = atom<Readonly<Record<string, Note>>>({});
  const inTurn = queue();
  let loaded = { unitId: 0 as Id, askedAt: 0 };

  function change(line: CartLine, changes: Partial<Note>) {
    const note = all.get()[rowKey(line)];
    if (note) all.set({ ...all.get(), [rowKey(line)]: { ...note, ...changes } });
  }

  const hasQuantity = ({ line }: Note) => withEdits([line], loaded.askedAt).every(counts);
  const nextUnsent = () => Object.values(all.get()).find((note) => isUnsent(note) && hasQuantity(note));

  async function send(line: CartLine): Promise<boolean> {
    const note = all.get()[rowKey(line)];
    if (!note || (!trimmed(note) && note.held === '') || !hasQuantity(note)) return true;
    const text = trimmed(note);
    const session = isTablet ? { sessionId: '' } : { sessionID: '' };
    const body = {
      accountId: line.accountId,
      productId: line.productId,
      itemNotes: text || null,
      ...session,
    };
    const answer = await store.dispatch(addItemNotes(loaded.unitId, body));
    if (answer.outdated) return false;
    change(line, { held: answer.ok ? text : null });
    if (answer.ok) toast.success(translate(text ? 'itemNotesHaveBeenAdded' : 'itemNotesHaveBeenDeleted'));
    else toastFailure();
    return answer.ok;
  }

  return {
    all,

    /** Takes the notes of a loaded page. One that is not sent yet keeps its text. */
    load(lines: readonly CartLine[], unitId: Id, askedAt: number) {
      loaded = { unitId, askedAt };
      const notes = lines.map((line): [string, Note] => {
        const [before, text] = [all.get()[rowKey(line)], line.lineItemNotes || null];
        const fresh = { line, isOpen: text !== null, text, held: text?.trim() ?? '' };
        return [rowKey(line), before && isUnsent(before) ? { ...before, line } : fresh];
      });
      all.set(Object.fromEntries(notes));
    },

    open: (line: CartLine) => change(line, { isOpen: true, text: null }),
    type: (line: CartLine, text: string) => change(line, { text }),

    /** The box was left. An empty one closes. */
    save(line: CartLine, text = '') {
      change(line, { text, isOpen: text !== '' });
      void inTurn(() => send(line));
    },

    /**
     * At 0 and 0 the service forgets a line with its note, which must be sent again if the line gets a quantity back.
     */
    markUnsent(line: CartLine) {
      if (all.get()[rowKey(line)]?.held) change(line, { held: null });
    },

    /** Sends what is unsent, the text being typed included; true when all of it was accepted. */
    flush: () =>
      inTurn(async () => {
        // On a device the typing can go on while a note is being saved.
        for (let note = nextUnsent(); note; note = nextUnsent()) if (!(await send(note.line))) return false;
        return true;
      }),

    drop: () => all.set({}),
  };
}
