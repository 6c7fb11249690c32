import { useEffect, useEffectEvent, useState } from 'react';

import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { useStableCallback } from '#/foundation/atom';
import { CountEdit, isCounted, Surface } from '#/offline/counts';
import { released } from '#/foundation/touch';
import { openDb } from '#/offline/db';
import { useStored } from '#/offline/useStored';
import { fetchLevelRows, levelReader } from '#/offline/levelRows';
import {
  checkForEnhancedBarcode,
  countedProductsCount,
  CountKind,
  pageSize,
  ProductCounts,
} from '#/offline/products';
import type { ProductRow } from '#/offline/schema';
import { useUnitId } from '#/store/signedIn';

import * as list from './listRules';
import { askForManualSync, EditRules, editsWritten, rowKeeper, useEdits } from './useEdits';
import { HoldRules, useHeldProducts } from './useHeldProducts';

export type ProductRules = list.ListRules &
  HoldRules &
  EditRules & {
    /** Lists this product alone. */
    productId?: number;
    /** What minus and an emptied field give: on ALL and COUNTED, and on UNCOUNTED. */
    surfaces: readonly [Surface, Surface];
    /** Another level, tab or search clears the selection. */
    resetsChoice?: boolean;
    /** For the crash report, in the screen's words. */
    lines: { typed: string; pressed: string; searched: string; cleared: string };
  };

const phone = { pageSize, releaseAfter: 1500, surfaces: ['phone', 'phoneUncounted'] } as const;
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
    sorts: 'firstPages',
    emptiedGivesAll: true,
    rollUp: 'phoneList',
    lines: listLines,
  },
  /** All products of one group of a search, in one list. */
  group: {
    ...phone,
    pageSize: Infinity,
    sorts: 'firstPages',
    emptiedGivesAll: true,
    rollUp: 'search',
    afterCount: askForManualSync,
    lines: listLines,
  },
  level: {
    ...phone,
    sorts: 'allPages',
    emptiedGivesAll: false,
    rollUp: 'phoneLevel',
    lines: levelLines,
  },
} as const satisfies Record<string, ProductRules>;

/**
 * The products of one level, as far as they are shown, always with their true counts. They are read again after every
 * change of the device's inventory. Without a level nothing is read.
 */
export function useProductRows(levelId: number | null, rules: ProductRules) {
  const unitId = useUnitId();
  const [view, setView] = useState(() => ({ levelId, ...list.firstView(rules) }));
  if (view.levelId !== levelId) setView({ levelId, ...list.firstView(rules), tab: view.tab });
  const show = (next: list.ListView) => setView({ levelId, ...next });
  const { tab, text, isFiltered, rows: wanted } = view;

  const { round, held, typedIn, hold, releaseAll, enter, leave } = useHeldProducts(levelId, rules);
  const [readRows] = useState(levelReader);
  const [keepUnchanged] = useState(rowKeeper);
  const rowsShown = () => ({
    state: list.tabStates[tab],
    text: isFiltered ? text : '',
    rows: wanted,
    productId: rules.productId,
    kept: [...held],
    focused: typedIn.get(),
  });
  const read = useStored(
    async () => {
      while (levelId !== null) {
        const seen = await editsWritten();
        const shown = rowsShown();
        const [rows, counts] = await Promise.all([
          readRows(openDb(), levelId, shown),
          countedProductsCount(openDb(), levelId, text),
        ]);
        // On a slow device the next product is counted before the tab is read: it would leave while it is typed in.
        const isMissed = (id: number) =>
          id !== shown.focused && !shown.kept.includes(id) && !rows.some(({ productId }) => productId === id);
        if ([...held].some(isMissed)) continue;
        // A download may have other rows in other places, which would take the field away from whoever types.
        const kept = keepUnchanged(rows, shown.focused !== null);
        await released(); // no row moves away below a finger
        return { levelId, rows: kept, counts, seen, text: shown.text, tab, wanted };
      }
      return null;
    },
    [unitId, levelId, tab, text, isFiltered, wanted],
    round,
  );
  const found = read?.levelId === levelId ? read : null;
  if (found?.tab === tab && found.wanted === wanted && found.rows.length > wanted)
    show(list.grownTo(view, found.rows.length));

  // Reported once for each search, though its rows are read many times.
  const matched = found?.text ?? '';
  const tellOfBarcode = useEffectEvent(() =>
    checkForEnhancedBarcode(found?.rows ?? [], matched.toLowerCase()),
  );
  useEffect(() => void (matched && tellOfBarcode()), [matched]);

  // On UNCOUNTED `afterRelease` stands in for `afterCount`, where there is one.
  const afterCount = tab === 2 && rules.afterRelease ? undefined : rules.afterCount;
  const { rows, edit } = useEdits(found, { rollUp: rules.rollUp, afterCount });
  const counts = found && countsWith(rows, found);
  const change = useStableCallback((row: ProductRow, kind: CountKind, change: CountEdit): boolean => {
    const isTaken = edit(row, kind, change, rules.surfaces[tab === 2 ? 1 : 0]);
    const isPressed = typeof change === 'string';
    if (isTaken) logConsolesOnCrashlytics(isPressed ? rules.lines.pressed : rules.lines.typed);
    if (!isPressed) typedIn.set(row.productId);
    if (isTaken && tab === 2) hold(row, isPressed);
    return isTaken;
  });

  const leaveField = useStableCallback(() => {
    leave();
    if (rules.hasKeypad) afterCount?.();
  });

  const { chosen, toggle, choose } = useChoice(rules.resetsChoice ? `${levelId} ${tab} ${text}` : '');
  // Defined outside the object below, which changes with every digit, so that components that receive them don't
  // re-render.
  function selectTab(next: list.Tab) {
    logConsolesOnCrashlytics(tabLines[next]);
    releaseAll(); // on a device the field keeps the focus, and its row would follow to the other tab
    show(list.atTab(view, next, rules));
  }
  function sort(order: list.Order) {
    releaseAll(); // while someone types, no row changes its place
    show(list.sorted(view, order, rules));
  }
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
  const chooseRows = (some: readonly Pick<ProductRow, 'productId'>[]) =>
    choose(new Set(some.map(({ productId }) => productId)));
  async function chooseAll() {
    if (levelId === null) return;
    show(list.withAllPages(view, rules));
    chooseRows(await fetchLevelRows(openDb(), levelId, { ...rowsShown(), rows: Infinity }, 'productId'));
  }
  const chooseNone = () => choose(new Set());
  return {
    rows: inOrder,
    /** The rows of the whole tab, loaded or not. */
    total: counts ? counts[list.tabStates[tab]] + lingering(rows, tab) : 0,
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
    /** Every row of the tab, loaded or not. */
    chooseAll: () => void chooseAll(),
    chooseNone,

    // Stable functions, for as long as the list is shown.
    /** False refuses the edit: the field goes back to the count. */
    edit: change,
    enter,
    leave: leaveField,
    releaseAll,
    toggle,

    /** Chooses every row shown; with some chosen already, none. */
    selectAll: chosen.size ? chooseNone : () => chooseRows(inOrder),
  };
}
export type ProductRows = ReturnType<typeof useProductRows>;

/** The level's figures, with the edits that no read has seen yet. */
function countsWith(
  rows: readonly ProductRow[],
  stored: { rows: readonly ProductRow[]; counts: ProductCounts },
) {
  const { all, uncounted, counted } = stored.counts;
  const added = rows.filter(isCounted).length - stored.rows.filter(isCounted).length;
  return { all, uncounted: uncounted - added, counted: counted + added };
}

/** Rows that stay on a tab for the moment, although they belong to the other one by now. */
const lingering = (rows: readonly ProductRow[], tab: list.Tab) =>
  tab === 1 ? 0 : rows.filter((row) => isCounted(row) === (tab === 2)).length;

/** Products by their numbers, in the order in which they were chosen. Another `scope` has a choice of its own. */
export function useChoice(scope = '') {
  const [choice, setChoice] = useState({ scope, chosen: none });
  const chosenIn = (known: typeof choice) => (known.scope === scope ? known.chosen : none);
  const toggle = useStableCallback(({ productId }: ProductRow) =>
    setChoice((known) => {
      const others = [...chosenIn(known)].filter((id) => id !== productId);
      return { scope, chosen: new Set(chosenIn(known).has(productId) ? others : [...others, productId]) };
    }),
  );
  const choose = (chosen: ReadonlySet<number>) => setChoice({ scope, chosen });
  return { chosen: chosenIn(choice), choose, toggle };
}

const none: ReadonlySet<number> = new Set();
