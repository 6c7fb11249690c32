import type { CountedState } from '#/offline/levelRows';
import type { ProductRow } from '#/offline/schema';

// What a product list shows: which of a level's rows, how many of them, and in which order.

export type Tab = 1 | 2 | 3;
export const tabStates = { 1: 'all', 2: 'uncounted', 3: 'counted' } as const satisfies Record<
  Tab,
  CountedState
>;

/** The level's own sequence, by brand, by description. */
export type Order = 1 | 2 | 3;

export type ListView = {
  tab: Tab;
  order: Order;
  /** This many leading rows are sorted; the rest follow in the level's own order. */
  ordered: number;
  /** The rows that are requested. */
  rows: number;
  /** What the level was last searched for. */
  text: string;
  /** Does the search text filter the rows? */
  isFiltered: boolean;
};

export type ListRules = {
  pageSize: number;
  /** What an order by brand or description sorts. `level` reads all rows: no page may come between sorted ones. */
  sorts: 'firstPages' | 'allPages' | 'level';
  /** An emptied search gives every row at once. */
  emptiedGivesAll: boolean;
  /** A search filters the rows on ALL too, and its matches keep the chosen order. */
  searchesInPlace?: boolean;
};

export const firstView = ({ pageSize }: ListRules): ListView => ({
  tab: 1,
  order: 1,
  ordered: pageSize,
  rows: pageSize,
  text: '',
  isFiltered: false,
});

/** On phones ALL shows the first page of the level, also while a text is in the search box. */
export function atTab(view: ListView, tab: Tab, rules: ListRules): ListView {
  const isFiltered = (tab !== 1 || rules.searchesInPlace === true) && view.text !== '';
  const rows = isFiltered ? Infinity : firstRows(view.order, rules);
  return { ...view, tab, isFiltered, rows, ordered: rows };
}

/** Matches come all at once; on phones in the level's own sequence. */
export function searched(view: ListView, text: string, rules: ListRules): ListView {
  const rows = text !== '' || rules.emptiedGivesAll ? Infinity : firstRows(view.order, rules);
  return {
    ...view,
    text,
    isFiltered: text !== '',
    rows,
    ordered: rules.searchesInPlace ? rows : 0,
  };
}

export const cleared = (view: ListView, rules: ListRules) =>
  searched(view, '', { ...rules, emptiedGivesAll: false });

export function sorted(view: ListView, order: Order, rules: ListRules): ListView {
  const rows = Math.max(view.rows, firstRows(order, rules));
  return { ...view, order, rows, ordered: rows };
}

const firstRows = (order: Order, { sorts, pageSize }: ListRules) =>
  order !== 1 && sorts === 'level' ? Infinity : pageSize;

/** Is there possibly a further page? A search has none. */
export const goesOn = (view: ListView, shown: number) => view.text === '' && shown >= view.rows;

export function withNextPage(view: ListView, { pageSize, sorts }: ListRules): ListView {
  const rows = view.rows + pageSize;
  return { ...view, rows, ordered: sorts === 'firstPages' ? view.ordered : rows };
}

export const withAllPages = (view: ListView, { sorts }: ListRules): ListView => ({
  ...view,
  rows: Infinity,
  ordered: sorts === 'firstPages' ? view.ordered : Infinity,
});

/** A download has put rows above the one that is being typed in: the list has grown to keep it. */
export const grownTo = (view: ListView, rows: number): ListView => ({
  ...view,
  rows,
  ordered: view.ordered === view.rows ? rows : view.ordered,
});

type Sortable = Pick<ProductRow, 'brandName' | 'productDescription' | 'sequenceNumber'>;

/** Takes the rows in the level's own sequence. Those without a brand or description come last. */
export function inOrder<Row extends Sortable>(
  rows: readonly Row[],
  { order, ordered }: ListView,
): readonly Row[] {
  if (order === 1) return rows;
  const key = order === 2 ? 'brandName' : 'productDescription';
  // Each text is converted once: every count sorts the list again.
  const named = rows.slice(0, ordered).map((row) => ({ row, name: row[key]?.toUpperCase() }));
  named.sort(({ name: first }, { name: second }) => {
    if (!first || !second) return Number(!first) - Number(!second);
    return first < second ? -1 : Number(first > second);
  });
  return [...named.map(({ row }) => row), ...rows.slice(ordered)];
}
