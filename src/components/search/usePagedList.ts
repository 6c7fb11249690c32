import { useEffect, useRef, useState } from 'react';

/** A page as the service sends it. Without `last` the total tells where the list ends, or a page that is not full. */
export type Page<Row> = {
  content?: readonly Row[] | null;
  last?: boolean | null;
  totalElements?: number | null;
};

/** Returns the page, counted from 0; null when it failed. */
type Load<Row> = (page: number, pageSize: number) => Promise<Page<Row> | null | undefined>;

type Loaded<Row> = { rows: readonly Row[]; total: number; nextPage: number; ended: boolean };

type Options<Row> = {
  pageSize?: number;
  /** A first page that has arrived already. Read once, when the list mounts. */
  firstPage?: Page<Row> | null;
};

const empty = { rows: [], total: 0, nextPage: 0, ended: false };

/** So few rows show without scrolling; a list at its end would ask for page after page. */
const tooFewToScroll = 5;

/** The rows of a long list, page by page. What arrives after a newer `reload` has started is dropped. */
export function usePagedList<Row>(load: Load<Row>, { pageSize = 10, firstPage }: Options<Row> = {}) {
  const [list, setList] = useState<Loaded<Row>>(() =>
    firstPage ? joined(empty, 0, firstPage, pageSize) : empty,
  );
  const [outcome, setOutcome] = useState<'loaded' | 'failed' | null>(firstPage ? 'loaded' : null);
  const [busy, setBusy] = useState<'first' | 'next' | null>(null);
  const newest = useRef<Promise<unknown> | null>(null); // while a page is loading
  const known = useRef(list); // ahead of the rendered list: a scroll between an answer and its render asks for the next page
  useEffect(
    () => () => {
      newest.current = null;
    },
    [],
  );

  function keep(next: Loaded<Row>) {
    known.current = next;
    setList(next);
  }

  async function ask(page: number): Promise<boolean | null> {
    setBusy(page === 0 ? 'first' : 'next');
    const mine = load(page, pageSize).catch(() => null);
    newest.current = mine;
    const answer = await mine;
    if (newest.current !== mine) return null;
    newest.current = null;
    setBusy(null);
    // After a failed first page the rows are those of an older search: nothing may be added to them.
    keep(answer ? joined(known.current, page, answer, pageSize) : { ...known.current, nextPage: page });
    if (page === 0) setOutcome(answer ? 'loaded' : 'failed');
    return Boolean(answer);
  }

  return {
    rows: list.rows,
    total: list.total,
    /** Reloads the first page, replacing all rows. Returns whether it arrived; null when it was superseded. */
    reload: () => ask(0),
    /** Call it at the end of the list. A failed page is retried; a pending one is awaited. Returns false if it fails. */
    async more(): Promise<boolean> {
      const { ended, rows, nextPage } = known.current;
      if (newest.current) return Boolean(await newest.current);
      return ended || rows.length <= tooFewToScroll || (await ask(nextPage)) !== false;
    },
    /** Empties the list and drops a pending page. */
    clear() {
      newest.current = null;
      setBusy(null);
      setOutcome(null);
      keep(empty);
    },
    /** The newest first page has arrived: only then does an empty list mean that there are no results. */
    loaded: outcome === 'loaded',
    /** The newest first page has failed. */
    failed: outcome === 'failed',
    loading: busy === 'first',
    loadingMore: busy === 'next',
  };
}

function joined<Row>(now: Loaded<Row>, page: number, answer: Page<Row>, pageSize: number): Loaded<Row> {
  const content = answer.content ?? [];
  const rows = page === 0 ? content : [...now.rows, ...content];
  const { totalElements: total, last } = answer;
  const reached = total === undefined || total === null ? content.length < pageSize : rows.length >= total;
  const ended = content.length === 0 || (last ?? reached);
  return { rows, total: total ?? rows.length, nextPage: page + 1, ended };
}
