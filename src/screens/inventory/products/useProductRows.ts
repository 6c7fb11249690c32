import { startTransition, useEffect, useEffectEvent, useState } from 'react';
import { shallowEqual } from 'react-redux';

import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { atom, useStableCallback } from '#/foundation/atom';
import { toast } from '#/foundation/messages';
import { CountEdit, isCounted, nextCount } from '#/offline/counts';
import { selectedUnitId } from '#/offline/currentUnit';
import { announceChange, openDb } from '#/offline/db';
import { useStored } from '#/offline/hooks';
import {
  checkForEnhancedBarcode,
  countedProductsCount,
  CountKind,
  fetchLevelRows,
  pageSize,
  ProductCounts,
} from '#/offline/products';
import type { ProductRow } from '#/offline/schema';
import { countsWritten, recordCount, RollUp } from '#/offline/totals';
import { callManualSync } from '#/store/inventoryActions';
import { store, useAppSelector } from '#/store/store';
import { translate } from '#/texts';

import * as list from './productList';
import { useUncountedLine } from './useUncountedLine';

type ProductRules = list.ListRules & {
  /** How the totals follow a count. */
  rollUp: RollUp;
  /** So long after the last plus or minus a counted product leaves the UNCOUNTED tab, in ms. */
  releaseAfter: number;
  /** For the crash report, in the screen's words. */
  lines: { typed: string; pressed: string; searched: string; cleared: string };
};

const phone = { pageSize, releaseAfter: 1500 };
const listLines = {
  typed: 'On change value update product quantity in local DB - products screen',
  pressed: 'On press counter update product quantity in local DB - Products screen',
  searched: 'fetchDataAfterSearch called - Products Screen',
  cleared: 'clearSearchData called - Products Screen',
};
const levelLines = {
  typed: 'On change value update product quantity in local DB for sub location',
  pressed: 'On press counter update product quantity in local DB for sub location',
  searched: 'fetchDataAfterSearch function called sub location',
  cleared: 'clearSearchData function called sub location',
};
const tabLines = {
  1: 'fetchAllProducts function called',
  2: 'fetchUncountedProducts function called',
  3: 'fetchCountedProducts function called',
};
export const phoneRules = {
  /** Also while its products are assigned to another level. */
  unassigned: {
    ...phone,
    sortsAddedPages: false,
    emptiedGivesAll: true,
    rollUp: 'phoneList',
    lines: listLines,
  },
  /** All products of one group of a search, in one list. */
  group: {
    ...phone,
    pageSize: Infinity,
    sortsAddedPages: false,
    emptiedGivesAll: true,
    rollUp: 'search',
    lines: listLines,
  },
  level: {
    ...phone,
    sortsAddedPages: true,
    emptiedGivesAll: false,
    rollUp: 'phoneLevel',
    lines: levelLines,
  },
} as const satisfies Record<string, ProductRules>;

/**
 * The products of one level, as far as they are shown, always with their true counts. They are read again after every
 * change of the device's inventory.
 */
export function useProductRows(levelId: number, rules: ProductRules) {
  const unitId = useAppSelector(selectedUnitId);
  const [view, setView] = useState(() => ({ levelId, ...list.firstView(rules) }));
  if (view.levelId !== levelId) setView({ levelId, ...list.firstView(rules), tab: view.tab });
  const show = (next: list.ListView) => setView({ levelId, ...next });
  const { tab, text, isFiltered, rows: wanted } = view;

  const { line, held, hold, release, enter, leave } = useUncountedLine(levelId, rules.releaseAfter);
  const [keepUnchanged] = useState(rowKeeper);
  const read = useStored(
    async () => {
      const seen = begun;
      await countsWritten();
      const shown = {
        state: list.tabStates[tab],
        text: isFiltered ? text : '',
        rows: wanted,
        kept: [...held],
      };
      const [rows, counts] = await Promise.all([
        fetchLevelRows(openDb(), levelId, shown),
        countedProductsCount(openDb(), levelId, text),
      ]);
      return { levelId, rows: keepUnchanged(rows), counts, seen, text: shown.text };
    },
    [unitId, levelId, tab, text, isFiltered, wanted],
    line,
  );
  const found = read?.levelId === levelId ? read : null;

  // Told once a search, though its rows are read again and again.
  const matched = found?.text ?? '';
  const tellOfBarcode = useEffectEvent(() =>
    checkForEnhancedBarcode(found?.rows ?? [], matched.toLowerCase()),
  );
  useEffect(() => void (matched && tellOfBarcode()), [matched]);

  const { rows, counts, edit } = useEdits(found);
  const change = useStableCallback((row: ProductRow, kind: CountKind, change: CountEdit): boolean => {
    const isTaken = edit(row, kind, change, tab === 2 ? 'phoneUncounted' : 'phone', rules.rollUp);
    const isPressed = typeof change === 'string';
    if (isTaken) logConsolesOnCrashlytics(isPressed ? rules.lines.pressed : rules.lines.typed);
    if (isTaken && tab === 2) hold(row, isPressed);
    return isTaken;
  });

  const { chosen, toggle, choose } = useChoice();
  // Not in the object below, which is new with every digit: what gets them is left alone.
  function selectTab(next: list.Tab) {
    logConsolesOnCrashlytics(tabLines[next]);
    held.clear();
    show(list.atTab(view, next, rules));
  }
  const sort = (order: list.Order) => show(list.sorted(view, order));
  function search(next: string) {
    logConsolesOnCrashlytics(next ? rules.lines.searched : rules.lines.cleared);
    show(list.searched(view, next, rules));
  }
  /** Ends the search with the first page. */
  const clear = () => show(list.cleared(view, rules));
  function more() {
    logConsolesOnCrashlytics('Fetch more products from DB');
    show(list.withNextPage(view, rules));
  }

  const inOrder = list.inOrder(rows, view);
  return {
    rows: inOrder,
    /** null until the level has been read. */
    counts,
    tab,
    /** The order in which the rows stand. */
    order: view.ordered ? view.order : 1,
    text,
    hasMore: found !== null && list.goesOn(view, found.rows.length),
    chosen,

    selectTab,
    sort,
    search,
    clear,
    more,

    // The same functions for as long as the list is shown.
    /** False refuses the edit: the field goes back to the count. */
    edit: change,
    enter,
    leave,
    release,
    toggle,

    /** Chooses every row shown; with some chosen already, none. */
    selectAll: () => choose(new Set(chosen.size ? [] : inOrder.map(({ productId }) => productId))),
  };
}
export type ProductRows = ReturnType<typeof useProductRows>;

/** Gives a row that a read finds unchanged as the same object, so that it is not drawn again. */
function rowKeeper() {
  let known = new Map<string, ProductRow>();
  return (rows: readonly ProductRow[]) => {
    const kept = rows.map((row) => {
      const former = known.get(keyOf(row));
      return former && shallowEqual(former, row) ? former : row;
    });
    known = new Map(kept.map((row) => [keyOf(row), row]));
    return kept;
  };
}

// Edits

type Found = { rows: readonly ProductRow[]; counts: ProductCounts; seen: number };
type Edited = { row: ProductRow; number: number };

// The edits of all lists are numbered: a read knows which of them it has seen.
let edits = 0;
const nextEdit = () => ++edits;
/** The last one whose writing has begun. */
let begun = 0;

const afterPaint = (action: () => void) => requestAnimationFrame(() => setTimeout(action));

const keyOf = ({ productId, classificationId }: ProductRow) => `${productId}/${classificationId}`;

/** Lays what was edited since a read over its rows. */
function useEdits(found: Found | null) {
  const [newest] = useState(() => atom<ReadonlyMap<string, Edited>>(new Map()));
  const [drawn, draw] = useState(() => newest.get());
  const isNewer = (edited?: Edited): edited is Edited => (edited?.number ?? 0) > (found?.seen ?? 0);

  const pairs = (found?.rows ?? []).map((stored) => {
    const edited = drawn.get(keyOf(stored));
    return { stored, row: isNewer(edited) ? edited.row : stored };
  });
  const added = pairs.reduce(
    (sum, { stored, row }) => sum + Number(isCounted(row)) - Number(isCounted(stored)),
    0,
  );

  return {
    rows: pairs.map(({ row }) => row),
    counts: found && {
      all: found.counts.all,
      uncounted: found.counts.uncounted - added,
      counted: found.counts.counted + added,
    },
    edit(...[row, kind, change, surface, rollUp]: EditValues): boolean {
      const known = newest.get().get(keyOf(row));
      const now = isNewer(known) ? known.row : row;
      const column = kind === 'cs' ? 'caseInventoryCount' : 'eachInventoryCount';
      const count = nextCount(now[column], change, surface);
      if (count === undefined) return false;
      // The field has to show the count again when minus can't go on, or an emptied field keeps its 0.
      if (count === now[column]) return typeof change === 'object' && change.typed !== '';

      const others = [...newest.get()].filter(([, edited]) => isNewer(edited));
      const number = nextEdit();
      newest.set(new Map(others).set(keyOf(row), { row: { ...now, [column]: count }, number }));
      // The digit comes first: nothing may hold it up.
      afterPaint(() => {
        void write(number, row, kind, count, rollUp);
        startTransition(() => draw(newest.get()));
      });
      return true;
    },
  };
}

type EditValues = [
  row: ProductRow,
  kind: CountKind,
  change: CountEdit,
  surface: Parameters<typeof nextCount>[2],
  rollUp: RollUp,
];

async function write(number: number, row: ProductRow, kind: CountKind, count: number | null, rollUp: RollUp) {
  begun = number;
  if (rollUp === 'search') store.dispatch(callManualSync(true));
  if (await recordCount(row, kind, count, rollUp)) return;
  toast.error(translate('somethingWentWrong'));
  announceChange(); // shows what is stored
}

/** Products by their numbers, in the order in which they were chosen. */
function useChoice() {
  const [chosen, choose] = useState<ReadonlySet<number>>(new Set());
  const toggle = useStableCallback(({ productId }: ProductRow) =>
    choose((now) => {
      const others = [...now].filter((id) => id !== productId);
      return new Set(now.has(productId) ? others : [...others, productId]);
    }),
  );
  return { chosen, choose, toggle };
}
