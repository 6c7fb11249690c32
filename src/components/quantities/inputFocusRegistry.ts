import { atom } from '#/foundation/atom';
import { released } from '#/foundation/touch';

/** A field's place in the order of typing. */
export type Position = readonly [row: number, column: number];

type InputElement = {
  /** Screens below the one in front keep their fields. */
  screen: string;
  position: Position;
  text: () => string;
  /** Types the text, with so many characters behind the caret. Returns the caret's position in the resulting text. */
  type: (text: string, behindCaret: number) => number;
  focus: () => void;
  blur: () => void;
  /** Measures the field's position in the window. */
  place: (tell: (top: number, height: number) => void) => void;
};

/** A list renders only the rows near its window; this is how the others are reached. */
export type KeypadRows = {
  /** All rows of the list, loaded or not. */
  count: number;
  /** Scrolls a row into view. Returns a promise when the row must be loaded first. */
  reveal: (row: number) => unknown;
  /** Every row has a field: one that is slow to mount is waited for, never skipped. */
  allHaveFields?: boolean;
};

export type KeypadKey = '0' | '1' | '2' | '3' | '4' | '5' | '6' | '7' | '8' | '9' | '.' | 'delete';

const BLUR_DELAY = 100; // between leaving a field and reaching the next
const DRAWING_TIME = 250; // how long to wait for a revealed row to mount; one without a field never registers
const ROWS_DRAWN = 4; // at least this many rows are rendered, from a revealed row on

const compare = (one: Position, other: Position) => one[0] - other[0] || one[1] - other[1];

/** The quantity fields in view, the focused one and its caret: what the keypad and the return key work on. */
export function createInputFocusRegistry() {
  const elements = new Map<string, InputElement>();
  const lists = new Map<string, KeypadRows>();
  const arrivals = new Set<() => void>();
  const focused = atom<string | null>(null);
  const index = atom(-1);
  const isStepped = atom(false);
  let caret = { start: 0, end: 0 };
  let moves = 0;
  let movingFrom: string | null = null;
  let entries = 0;
  /** What was pressed while the next row was still loading: it belongs to that row's field. */
  let pressedAhead: (() => void)[] = [];
  let expected: InputElement | undefined;

  const inOrder = (screen: string) =>
    [...elements.values()]
      .filter((element) => element.screen === screen)
      .sort((one, other) => compare(one.position, other.position));

  type From = Pick<InputElement, 'screen' | 'position'>;
  const neighbour = ({ screen, position }: From, direction: 1 | -1) =>
    direction === 1
      ? inOrder(screen).find((element) => compare(element.position, position) > 0)
      : inOrder(screen).findLast((element) => compare(element.position, position) < 0);

  /** Row by row, as far as the list goes. Rows without a field are skipped. */
  async function search(
    from: From,
    direction: 1 | -1,
    goesOn: () => boolean,
  ): Promise<InputElement | undefined> {
    let row = from.position[0] + direction;
    while (row >= 0 && goesOn()) {
      const list = lists.get(from.screen);
      if (!list || row >= list.count) break;
      await list.reveal(row);
      await arrival(from.screen, row);
      const found = neighbour(from, direction);
      if (found && Math.abs(found.position[0] - row) < (list.allHaveFields ? 1 : ROWS_DRAWN)) return found;
      if (!list.allHaveFields) row += direction * ROWS_DRAWN;
    }
    return lists.has(from.screen) ? undefined : neighbour(from, direction);
  }

  const arrival = (screen: string, row: number) =>
    new Promise<void>((resolve) => {
      const done = () => {
        arrivals.delete(check);
        clearTimeout(patience);
        resolve();
      };
      const check = () => {
        if (inOrder(screen).some((element) => element.position[0] === row)) done();
      };
      const patience = setTimeout(done, DRAWING_TIME);
      arrivals.add(check);
      check();
    });

  async function move(id: string, direction: 1 | -1, wraps: boolean): Promise<void> {
    const from = elements.get(id);
    if (!from) return;
    if (pressedAhead.length > 0) {
      pressedAhead.push(() => void move(focused.get() ?? '', direction, wraps));
      return;
    }
    const own = ++moves;
    const goesOn = () => own === moves && focused.get() === id; // no newer Next press, and the focus has not moved
    const near = neighbour(from, direction);
    const isNext = near && Math.abs(near.position[0] - from.position[0]) <= 1;

    // Scrolling to the next field may take the present one off the screen, and the focus with it.
    movingFrom = id;
    let next = isNext ? near : await search(from, direction, goesOn);
    if (!next && wraps) next = await search({ screen: from.screen, position: [-1, 0] }, 1, goesOn);
    if (own === moves) {
      movingFrom = null;
      expected = next;
      if (!next) pressedAhead = [];
    }

    if (!goesOn()) return;
    if (next) next.focus();
    else if (!elements.has(id)) focused.set(null);
    else if (direction === 1) from.blur();
  }

  /** 0: the first of several; -2: the only one. */
  function findIndex(id: string): number {
    const element = elements.get(id);
    if (!element) return -1;
    const all = inOrder(element.screen);
    const rows = lists.get(element.screen);
    if (all.length === 1 && (rows?.count ?? 1) <= 1) return -2;
    const drawnBefore = all.indexOf(element);
    return drawnBefore === 0 && rows ? element.position[0] : drawnBefore;
  }

  const refresh = () => index.set(findIndex(focused.get() ?? ''));

  function press(key: KeypadKey): void {
    if (movingFrom !== null) return void pressedAhead.push(() => press(key));
    const element = elements.get(focused.get() ?? '');
    if (!element) return;
    const text = element.text();
    const typed = edited(text, isStepped.get() ? { start: 0, end: text.length } : caret, key);
    if (!typed) return;
    const at = element.type(typed.text, typed.behindCaret);
    caret = { start: at, end: at };
  }

  return {
    /** The field that is typed into, by its id. */
    focused,
    /** The focused field's index, as `findIndex` returns it. */
    index,
    /** Plus or minus has been pressed, also another line's: the next key replaces the whole number. */
    isStepped,
    findIndex,
    elementOf: (id: string | null) => (id === null ? undefined : elements.get(id)),

    /** Call it again with the same id when the field's position changes. Returns the function that unregisters it. */
    registerInputElement(id: string, element: InputElement): () => void {
      elements.set(id, element);
      if (focused.get() === id) refresh();
      arrivals.forEach((check) => check());
      return () => {
        if (elements.get(id) === element) elements.delete(id);
      };
    },

    registerRows(screen: string, rows: KeypadRows): () => void {
      lists.set(screen, rows);
      refresh();
      return () => {
        if (lists.get(screen) === rows) lists.delete(screen);
      };
    },
    reveal: ({ screen, position }: From) => lists.get(screen)?.reveal(position[0]),

    enter(id: string) {
      isStepped.set(false);
      const element = elements.get(id);
      if (!element) return;
      entries += 1;
      caret = { start: 0, end: element.text().length }; // all of it is selected
      focused.set(id);
      refresh();
      const presses = element === expected ? pressedAhead : [];
      pressedAhead = [];
      presses.forEach((press) => press());
    },
    leave(id: string) {
      if (focused.get() !== id) return;
      const before = entries;
      setTimeout(async () => {
        await released(); // a mouse takes the focus as soon as it is down: what it presses must not move away
        if (entries === before && movingFrom !== id) focused.set(null);
      }, BLUR_DELAY);
    },
    moveCaret(id: string, selection: { start: number; end: number }) {
      if (focused.get() === id) caret = selection;
    },

    press,
    done() {
      elements.get(focused.get() ?? '')?.blur();
      pressedAhead = [];
      focused.set(null);
    },

    /** After the last field the keypad goes on with the first; the return key dismisses the keyboard. */
    focusNextElement: (id: string, wraps = true) => move(id, 1, wraps),
    focusPreviousElement: (id: string) => move(id, -1, false),
  };
}

/** The text after a key of the keypad; null when the key does nothing. A selected range is replaced as a whole. */
export function edited(
  text: string,
  { start, end }: { start: number; end: number },
  key: KeypadKey,
): { text: string; behindCaret: number } | null {
  if (start !== end) return { text: key === 'delete' ? '' : key, behindCaret: 0 };
  const [before, behind] = [text.slice(0, start), text.slice(start)];
  if (key === 'delete')
    return before ? { text: before.slice(0, -1) + behind, behindCaret: behind.length } : null;
  if (key === '.' && text.includes('.')) return null;
  return { text: before + key + behind, behindCaret: behind.length };
}

export const inputFocusRegistry = createInputFocusRegistry();
