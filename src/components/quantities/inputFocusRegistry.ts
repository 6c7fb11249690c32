import { Dimensions } from 'react-native';

import { atom } from '#/foundation/atom';
import { pause } from '#/foundation/pause';
import { isTyping } from '#/foundation/platform/fieldFocus';
import { released } from '#/foundation/touch';

/** A field's place in the order of typing. */
export type Position = readonly [row: number, column: number];

type InputElement = {
  id: string;
  /** Screens below the one in front keep their fields. */
  screen: string;
  hasKeypad: boolean;
  position: Position;
  /** Types a character, or 'delete', where the caret is. */
  press: (key: string) => void;
  focus: () => void;
  isFocused: () => boolean;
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

const compare = (one: Position, other: Position) => one[0] - other[0] || one[1] - other[1];

/**
 * Decides which number a key reaches: that of the field which was chosen last, be it by a press there, by Next, or by its
 * plus or minus. The focus follows, and what is pressed before it has got there waits for it.
 */
export function createInputFocusRegistry() {
  const elements = new Map<string, InputElement>();
  const lists = new Map<string, KeypadRows>();
  const arrivals = new Set<() => void>();
  const focused = atom<string | null>(null);
  const index = atom(-1);
  const chosen = atom<string | null>(null);
  /** What has been pressed since the focus set out for another field; null when it is on no way. */
  let waiting: (() => unknown)[] | null = null;

  const elementOf = (id: string | null) => (id === null ? undefined : elements.get(id));
  /** The field that is meant. */
  const target = () => chosen.get() ?? focused.get();
  const isElsewhere = () => waiting !== null || target() !== focused.get();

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

  /** Acts in the field that is meant, as soon as it has the focus. */
  function act(action: () => unknown): unknown {
    if (waiting) return waiting.push(() => act(action));
    const element = elementOf(target());
    if (!element || element.id === focused.get()) return action();
    waiting = [action];
    return element.focus(); // a device tells later that the focus is there
  }

  const isInView = (element: InputElement) =>
    new Promise<boolean>((resolve) =>
      element.place((top, height) => resolve(top > -height && top < Dimensions.get('window').height)),
    );

  async function move(direction: 1 | -1, wraps: boolean): Promise<void> {
    let from = elementOf(focused.get());
    if (!from) return;
    const own = (waiting = []);
    const goesOn = () => waiting === own;
    await pause(0); // a line sends its numbers together: the last one has to be rendered
    from = elementOf(from.id) ?? from; // an emptied line has left meanwhile, and the others have moved up
    const near = neighbour(from, direction);
    const distance = near ? Math.abs(near.position[0] - from.position[0]) : Infinity;
    const mayPass = distance < ROWS_DRAWN && !lists.get(from.screen)?.allHaveFields;
    // Beside a row in view all rows are rendered: those passed over have no field.
    const isNext = distance <= 1 || (mayPass && (await isInView(from)));
    let next = isNext ? near : await search(from, direction, goesOn);
    if (next === undefined && wraps)
      next = await search({ screen: from.screen, position: [-1, 0] }, 1, goesOn);
    if (!goesOn()) return;
    if (next && next !== from) {
      chosen.set(next.id);
      return next.focus();
    }
    waiting = null;
    if (next === null && wraps) chosen.set(nowhere);
    else if (!elements.has(from.id)) focused.set(null);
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

  const refresh = () => index.set(findIndex(target() ?? ''));
  chosen.subscribe(refresh);

  /** A typed character, or 'delete'. */
  const press = (key: string) => void act(() => elementOf(target())?.press(key));

  return {
    /** The field with the focus, by its id. */
    focused,
    /** The index of the field that is meant, as `findIndex` returns it. */
    index,
    /**
     * The field that Next, plus or minus has led to: the next key replaces its number, wherever the focus is. Null once it
     * has, or when another field was pressed.
     */
    chosen,
    findIndex,
    elementOf,

    /** Call it again with the same id when the field's position changes. Returns the function that unregisters it. */
    registerInputElement(element: InputElement): () => void {
      const { id } = element;
      elements.set(id, element);
      if (target() === id) refresh();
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
      // While the next field is looked for, the focus may come back to the present one.
      const presses = chosen.get() === id && focused.get() !== id ? waiting : null;
      waiting = null;
      if (chosen.get() !== id) chosen.set(null);
      if (!elements.has(id)) return;
      focused.set(id);
      refresh();
      presses?.forEach((press) => press());
    },
    leave(id: string) {
      // Its own minus has taken the line away: what is typed next replaces the number that has the focus.
      if (chosen.get() === id && !elements.has(id)) chosen.set(elementOf(focused.get())?.id ?? null);
      setTimeout(async () => {
        await released(); // a mouse takes the focus as soon as it is down: what it presses must not move away
        // Scrolling to the next field may take this one off the screen, and the focus with it.
        if (focused.get() === id && !waiting && !elements.get(id)?.isFocused()) focused.set(null);
      }, BLUR_DELAY);
    },
    /** A press at the field that has the focus: typing stays there. Returns whether it replaces the whole number. */
    stay(id: string): boolean {
      if (focused.get() !== id) return false;
      waiting = null;
      if (chosen.get() === null) return false;
      chosen.set(id);
      return true;
    },
    /** A key has reached the field: the next one joins its number. */
    touch(id: string) {
      if (chosen.get() === id) chosen.set(null);
    },
    /**
     * Plus or minus was pressed. A device's own keyboard types into the field with the focus, so that goes along. Elsewhere
     * it follows at the next key: it makes the list scroll, and the next press would hit another product.
     */
    step(id: string) {
      waiting = null;
      chosen.set(id);
      if (isTyping() && !elementOf(focused.get())?.hasKeypad) elements.get(id)?.focus();
    },

    press,
    /** For a browser, which types into the field with the focus: takes a key that is meant for another one. */
    takes(key: string): boolean {
      if (!isElsewhere()) return false;
      press(key);
      return true;
    },
    /** Whether what the system has typed into the field belongs there. */
    isMeant: (id: string) => !isElsewhere() && (focused.get() ?? id) === id,
    /** Brings the focus to the chosen field. Returns whether it was elsewhere, and not on its way. */
    follow(): boolean {
      const isBehind = waiting === null && isElsewhere();
      void act(() => {});
      return isBehind;
    },
    done() {
      elementOf(focused.get())?.blur();
      waiting = null;
      chosen.set(null);
      focused.set(null);
    },

    /** After the last field the keypad goes on with the first; the return key dismisses the keyboard. */
    focusNextElement: async (wraps = true) => act(() => move(1, wraps)),
    focusPreviousElement: async () => act(() => move(-1, false)),
  };
}

export const inputFocusRegistry = createInputFocusRegistry();
