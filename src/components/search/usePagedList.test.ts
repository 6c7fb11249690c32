/*
 * Drives `usePagedList` through a component that draws nothing, and checks which pages it asks for
 * and which rows it keeps when answers come late, fail or are overtaken. `shownList` mounts it and
 * notes each request in `asked`, in the order of the calls; a test answers one by its index there.
 * That index is not the page number: after a reload `asked[2]` can be page 0.
 */
import { createElement } from 'react';
import { act, create } from 'react-test-renderer';

import { Page, usePagedList } from './usePagedList';

type List = ReturnType<typeof usePagedList<string>>;

/** Ten rows: "milk 0.0" is the first one on the first page of the search for milk. */
const pageOf = (text: string, page: number, last = false): Page<string> => ({
  content: Array.from({ length: 10 }, (_, row) => `${text} ${page}.${row}`),
  last,
});

/** A list on the screen whose answers arrive when the test says so, in any order. */
function shownList(firstPage?: Page<string>) {
  const asked: { page: number; answer: (reply: Page<string> | null) => Promise<void> }[] = [];
  const shown = {} as { list: List };
  const load = (page: number) =>
    new Promise<Page<string> | null>((resolve) => {
      // Resolving inside `act` lets the hook take the answer and render before the test goes on.
      asked.push({ page, answer: (reply) => act(async () => resolve(reply)) });
    });
  function Screen() {
    // Replaced on each render, so `now`, `reload` and `more` use the latest result.
    shown.list = usePagedList(load, { firstPage });
    return null;
  }
  act(() => void create(createElement(Screen)));
  return {
    asked,
    now: () => shown.list,
    // The call is not awaited: its promise settles only once the test answers, and `act` would
    // wait for that.
    reload: () => act(async () => void shown.list.reload()),
    more: () => act(async () => void shown.list.more()),
  };
}

test('a slow answer to an old search never lands in the newer list', async () => {
  const { asked, now, reload, more } = shownList();
  await reload();
  await asked[0]!.answer(pageOf('milk', 0));
  await more();
  await reload();
  await asked[2]!.answer(pageOf('oats', 0));
  // Page 1 of the old search answers last. The reload has taken its place as the newest request,
  // so these rows are dropped.
  await asked[1]!.answer(pageOf('milk', 1));
  expect(now().rows).toEqual(pageOf('oats', 0).content);
  expect(now()).toMatchObject({ loading: false, loadingMore: false });
});

test('a failed page is asked for again, once at a time, and leaves no gap', async () => {
  const { asked, now, reload, more } = shownList();
  await reload();
  await asked[0]!.answer(pageOf('milk', 0));
  await more();
  // Finds page 1 pending and waits for it instead of asking. The second 1 in the pages below is
  // the retry after the null.
  await more();
  expect(now().loadingMore).toBe(true);
  await asked[1]!.answer(null);
  await more();
  await asked[2]!.answer(pageOf('milk', 1, true));
  await more();
  expect(asked.map(({ page }) => page)).toEqual([0, 1, 1]);
  expect(now().rows).toEqual([...pageOf('milk', 0).content!, ...pageOf('milk', 1).content!]);
});

test('whoever asks for a page that is on its way waits for it, too', async () => {
  const { asked, now, reload, more } = shownList();
  await reload();
  await asked[0]!.answer(pageOf('milk', 0));
  await more();
  const arrived = jest.fn();
  await act(async () => void now().more().then(arrived));
  expect(arrived).not.toHaveBeenCalled();
  await asked[1]!.answer(pageOf('milk', 1));
  expect(arrived).toHaveBeenCalled();
});

test('no page comes twice when its end is reached before it is rendered', async () => {
  const { asked, now, reload, more } = shownList();
  await reload();
  await asked[0]!.answer(pageOf('milk', 0));
  await more();
  // Holds the `more` of a render that knew only page 0. It still asks for page 2, because the next
  // page is read from a ref that all renders share.
  const rendered = now();
  await act(async () => {
    await asked[1]!.answer(pageOf('milk', 1));
    void rendered.more();
  });
  expect(asked.map(({ page }) => page)).toEqual([0, 1, 2]);
});

test('after a failed new search nothing joins the rows of the old one', async () => {
  const { asked, now, reload, more } = shownList();
  await reload();
  await asked[0]!.answer(pageOf('milk', 0));
  await reload();
  await asked[1]!.answer(null);
  expect(now().rows).toEqual(pageOf('milk', 0).content);
  // The failure has set the next page back to 0, so this asks for a first page, whose answer
  // replaces the milk rows.
  await more();
  await asked[2]!.answer(pageOf('oats', 0));
  expect(now().rows).toEqual(pageOf('oats', 0).content);
});

// Six rows go on although the page is not full, because `last: false` outweighs the count. Without
// `last` the total decides: 10 rows of 10 are the end, 10 of 11 are not.
test.each<{ name: string; answer: Page<string>; goesOn: boolean }>([
  { name: 'five rows', answer: { content: ['1', '2', '3', '4', '5'], last: false }, goesOn: false },
  { name: 'six rows', answer: { content: ['1', '2', '3', '4', '5', '6'], last: false }, goesOn: true },
  { name: 'the last page', answer: pageOf('milk', 0, true), goesOn: false },
  {
    name: 'all of the total',
    answer: { ...pageOf('milk', 0), last: undefined, totalElements: 10 },
    goesOn: false,
  },
  {
    name: 'part of the total',
    answer: { ...pageOf('milk', 0), last: undefined, totalElements: 11 },
    goesOn: true,
  },
])('after $name another page is asked for: $goesOn', async ({ answer, goesOn }) => {
  const { asked, reload, more } = shownList();
  await reload();
  await asked[0]!.answer(answer);
  await more();
  expect(asked).toHaveLength(goesOn ? 2 : 1);
});

test('a list goes on from a page that it was given, and a failed reload is not an empty list', async () => {
  const { asked, now, reload, more } = shownList(pageOf('milk', 0));
  await more();
  expect(asked.map(({ page }) => page)).toEqual([1]);
  // Drops the pending page 1, so its answer adds nothing and the failed reload leaves no rows.
  act(() => now().clear());
  await asked[0]!.answer(pageOf('milk', 1));
  await reload();
  await asked[1]!.answer(null);
  expect(now()).toMatchObject({ rows: [], loaded: false, failed: true });
});
