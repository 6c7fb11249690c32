import { Dimensions } from 'react-native';

import { atom } from '#/foundation/atom';
import { pause } from '#/foundation/pause';
import { isTyping } from '#/foundation/platform/fieldFocus';
import { released } from '#/foundation/touch';

/** A field's place in the order of typing. */
export type Position = readonly [row: number, column: number];

type InputElement = {
  /** Screens below the one in front keep their fields. */
  screen: string;
  hasKeypad: boolean;
  position: Position;
  text: () => string;
  /** Types the text, with so many characters behind the caret. */
  type: (text: string, behindCaret: number) => void;
  focus: () => void;
  blur: () => void;
  /** Measures the field's position in the window. */
  place: (tell: (top: number, height: number) => void) => void;
};

/** A list renders only the rows near its window; this is how the others are reached. */
export type KeypadRows = {
  /** All rows of the list, loaded or not. */
  count: number;
  /** Scrolls a row into view. Returns a promise when the row must be loaded first: of false if that fails. */
  reveal: (row: number) => unknown;
  /** Every row has a field: one that is slow to mount is waited for, never skipped. */
  allHaveFields?: boolean;
};

const BLUR_DELAY = 100; // between leaving a field and reaching the next
const DRAWING_TIME = 250; // how long to wait for a revealed row to mount; one without a field never registers
const ROWS_DRAWN = 4; // at least this many rows are rendered, from a revealed row on

/** No field's id: what is typed gets lost. */
const nowhere = '';

const caretAt = (start: number) => ({ start: Math.max(0, start), end: Math.max(0, start) });
const compare = (one: Position, other: Position) => one[0] - other[0] || one[1] - other[1];

/** The quantity fields in view, the focused one and its caret: what the keypad and the return key work on. */
export function createInputFocusRegistry() {
  const elements = new Map<string, InputElement>();
  const lists = new Map<string, KeypadRows>();
  const arrivals = new Set<() => void>();
  const focused = atom<string | null>(null);
  const index = atom(-1);
  const stepped = atom<string | null>(null);
  let caret = { start: 0, end: 0 };
  /**
   * What stands behind the caret after a key of the keypad. It holds until the field itself is touched: a device reports
   * the caret late, and the parent may put another text there, such as the 0 of an emptied field.
   */
  let behindCaret: number | null = null;
  let isPressed = false; // the field, and its caret has not moved yet
  /** The field's number is still as Next has found it. */
  let isUntouched = false;
  let turns = 0; // whatever moves the focus ends a search that began before
  /** The field that typing goes on from, until the next one has the focus. */
  let leaving: string | null = null;
  /** What was pressed meanwhile: it belongs to that next one. */
  let pressedAhead: (() => void)[] = [];
  let isCatchingUp = false;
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

  /** Row by row, as far as the list goes. Rows without a field are skipped. Returns null when a row fails to load. */
  async function search(
    from: From,
    direction: 1 | -1,
    goesOn: () => boolean,
  ): Promise<InputElement | null | undefined> {
    let row = from.position[0] + direction;
    while (row >= 0 && goesOn()) {
      const list = lists.get(from.screen);
      if (!list || row >= list.count) break;
      if ((await list.reveal(row)) === false) return null;
      await arrival(from.screen, row);
      const found = neighbour(from, direction);
      if (found && direction * (found.position[0] - row) < (list.allHaveFields ? 1 : ROWS_DRAWN))
        return found;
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

  const isLeaving = () => leaving !== null && leaving === focused.get();
  /** What is typed now belongs to another field than the focused one. */
  const isAhead = () => isLeaving() || (stepped.get() ?? focused.get()) !== focused.get();

  function goTo(element: InputElement) {
    turns += 1;
    leaving = focused.get();
    expected = element;
    element.focus(); // a device tells later that the focus is there
  }

  /** Acts where the user means to be: at the field that Next goes to, or whose plus or minus was pressed last. */
  function act(action: () => unknown): unknown {
    const beside = stepped.get() === focused.get() ? undefined : elements.get(stepped.get() ?? nowhere);
    if (beside) {
      pressedAhead = [action];
      return goTo(beside);
    }
    return isLeaving() ? pressedAhead.push(() => act(action)) : action();
  }

  const isInView = (element: InputElement) =>
    new Promise<boolean>((resolve) =>
      element.place((top, height) => resolve(top > -height && top < Dimensions.get('window').height)),
    );

  async function move(id: string, direction: 1 | -1, wraps: boolean): Promise<void> {
    const from = elements.get(id);
    if (!from) return;
    const own = ++turns;
    const goesOn = () => own === turns && focused.get() === id;
    // Scrolling to the next field may take the present one off the screen, and the focus with it.
    leaving = id;
    if (isCatchingUp) await pause(0); // a line sends its numbers together: the first one has to be rendered
    const near = neighbour(from, direction);
    const distance = near ? Math.abs(near.position[0] - from.position[0]) : Infinity;
    const mayPass = distance < ROWS_DRAWN && !lists.get(from.screen)?.allHaveFields;
    // Beside a row in view all rows are rendered: those passed over have no field.
    const isNext = distance <= 1 || (mayPass && (await isInView(from)));
    let next = isNext ? near : await search(from, direction, goesOn);
    if (next === undefined && wraps)
      next = await search({ screen: from.screen, position: [-1, 0] }, 1, goesOn);
    if (!goesOn()) return;
    if (next && next !== from) return goTo(next);
    leaving = null;
    pressedAhead = [];
    if (next === null && wraps) stepped.set(nowhere);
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

  /** A typed character, or 'delete'. */
  const press = (key: string) =>
    void act(() => {
      const element = elements.get(stepped.get() ?? focused.get() ?? nowhere);
      if (!element) return;
      const text = element.text();
      if (stepped.get() !== null) caret = { start: 0, end: text.length };
      else if (behindCaret !== null) caret = caretAt(text.length - behindCaret);
      const typed = edited(text, caret, key);
      if (!typed) return;
      element.type(typed.text, typed.behindCaret);
      behindCaret = typed.behindCaret;
    });

  return {
    /** The field that is typed into, by its id. */
    focused,
    /** The focused field's index, as `findIndex` returns it. */
    index,
    /** The field whose plus or minus was pressed last. The next key replaces its number, wherever the focus is. */
    stepped,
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
      if (stepped.get() !== id) stepped.set(null);
      const element = elements.get(id);
      if (!element) return;
      turns += 1;
      leaving = null;
      caret = { start: 0, end: element.text().length }; // all of it is selected
      behindCaret = null;
      focused.set(id);
      refresh();
      isUntouched = element === expected;
      expected = undefined;
      const presses = isUntouched ? pressedAhead : [];
      pressedAhead = [];
      isCatchingUp = true;
      presses.forEach((press) => press());
      isCatchingUp = false;
    },
    leave(id: string) {
      if (focused.get() !== id) return;
      const before = turns;
      setTimeout(async () => {
        await released(); // a mouse takes the focus as soon as it is down: what it presses must not move away
        if (turns === before && leaving !== id) focused.set(null);
      }, BLUR_DELAY);
    },
    /** A press at the field that has the focus: typing stays there. Returns whether it replaces the whole number. */
    stay(id: string): boolean {
      if (focused.get() !== id) return false;
      isPressed = true;
      behindCaret = null;
      turns += 1;
      leaving = null;
      pressedAhead = [];
      if (stepped.get() === null && !isUntouched) return false;
      stepped.set(id);
      return true;
    },
    /** A key has reached the field: the next one joins its number. */
    touch(id: string) {
      if (stepped.get() === id) stepped.set(null);
      isUntouched = false;
      behindCaret = null;
    },
    /**
     * Plus or minus was pressed. A device's own keyboard types into the field with the focus, so that goes along. Elsewhere
     * it follows at the next key: it makes the list scroll, and the next press would hit another product.
     */
    step(id: string) {
      stepped.set(id);
      const element = elements.get(id);
      if (focused.get() !== null && isTyping() && !element?.hasKeypad) element?.focus();
    },
    /** Returns whether a press has placed the caret, and not a key. */
    moveCaret(id: string, selection: { start: number; end: number }): boolean {
      const isPlaced = isPressed && selection.start === selection.end;
      isPressed = false;
      if (focused.get() === id) caret = selection;
      return isPlaced;
    },

    press,
    /** For a browser, which types into the field with the focus: takes a key that is meant for another one. */
    takes(key: string): boolean {
      if (!isAhead()) return false;
      press(key);
      return true;
    },
    /** Whether what the system has typed into the field belongs there. */
    isMeant: (id: string) => !isAhead() && (focused.get() ?? id) === id,
    /** Brings the focus to the line whose plus or minus was pressed last. */
    follow: () => void act(() => {}),
    done() {
      elements.get(focused.get() ?? '')?.blur();
      pressedAhead = [];
      focused.set(null);
    },

    /** After the last field the keypad goes on with the first; the return key dismisses the keyboard. */
    focusNextElement: async (id: string, wraps = true) => act(() => move(focused.get() ?? id, 1, wraps)),
    focusPreviousElement: async (id: string) => act(() => move(focused.get() ?? id, -1, false)),
  };
}

/** The text after a key of the keypad; null when the key does nothing. A selected range is replaced as a whole. */
export function edited(
  text: string,
  { start, end }: { start: number; end: number },
  key: string,
): { text: string; behindCaret: number } | null {
  if (start !== end) return { text: key === 'delete' ? '' : key, behindCaret: 0 };
  const [before, behind] = [text.slice(0, start), text.slice(start)];
  if (key === 'delete')
    return before ? { text: before.slice(0, -1) + behind, behindCaret: behind.length } : null;
  if (key === '.' && text.includes('.')) return null;
  return { text: before + key + behind, behindCaret: behind.length };
}

export const inputFocusRegistry = createInputFocusRegistry();
