/*
 * Checks that `useRecents` shows each finished read even if further searches are recorded while it
 * is pending. The reads are held open in `answers` and finished by hand, so the test decides how
 * they overlap with the recorded searches.
 */
import { act, renderHook } from '@testing-library/react-native';

import { announceCounts } from '#/offline/db';
import { searchKinds } from '#/offline/recentSearches';
import type { SearchRow } from '#/offline/schema';

import { recordRecent, useRecents } from './useRecents';

jest.mock('#/store/store', () => ({ useAppSelector: (select: () => unknown) => select() }));
jest.mock('#/store/signedIn', () => ({ unitIdOf: () => 7, useUnitId: () => 7 }));
// Only the recording is replaced; `searchKinds` and the sorting stay real. It resolves at once, so
// each `recordRecent` goes straight on to announce a change.
jest.mock('#/offline/recentSearches', () => ({
  ...jest.requireActual('#/offline/recentSearches'),
  recordSearch: async () => {},
}));

test('while searches come faster than the database reads, the list shows what has been read', async () => {
  const answers: ((rows: SearchRow[]) => void)[] = [];
  jest.spyOn(searchKinds.text, 'fetch').mockImplementation(() => new Promise((done) => answers.push(done)));
  const rows = (...ids: number[]) => ids.map((searchId) => ({ searchId }) as SearchRow);
  const { result } = renderHook(() => useRecents('text'));

  for (const text of ['milk', 'eggs', 'tea'])
    await act(() => recordRecent('text', text, { content: [], totalElements: 0 }));
  await act(async () => answers[0]?.(rows(1)));
  expect(result.current).toEqual(rows(1));
  // Three changes during the first read have led to one more read, not three. Its rows come in
  // ascending order and are shown newest first.
  await act(async () => answers[1]?.(rows(1, 2, 3, 4)));
  expect(result.current).toEqual(rows(4, 3, 2, 1));

  act(() => announceCounts());
  expect(answers).toHaveLength(2);
});
