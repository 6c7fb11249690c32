/*
 * Checks in which cases `useSearchText` accepts a text and searches for it while there is no
 * connection. Each case types a text and then presses the cross, so there are two attempts, and
 * each ends either in a toast or in a search.
 */
import { act, renderHook } from '@testing-library/react-native';

import { toast } from '#/foundation/messages';
import { store } from '#/store/store';

import { useSearchText } from './useSearchText';

// With 'search' typing still changes the text, but the cross does not empty it; with 'text' the
// initial 'milk' survives both.
test.each([
  { needsConnection: 'search', typed: 'tea', cleared: 'tea', refusals: 2 },
  { needsConnection: 'text', typed: 'milk', cleared: 'milk', refusals: 2 },
  { needsConnection: false, typed: 'tea', cleared: '', refusals: 0 },
] as const)('without a connection it refuses what needs one: $needsConnection', (expected) => {
  const refuse = jest.spyOn(toast, 'error').mockReset();
  const search = jest.fn();
  // A delay of 0 searches within the call itself, so no timer has to run before the counts are
  // checked.
  const options = { initialText: 'milk', needsConnection: expected.needsConnection, delay: 0 };
  const { result } = renderHook(() => useSearchText(search, options));
  store.dispatch({ type: 'NETWORK_STATE_CHANGE', payload: false });
  act(() => result.current.setText('tea'));
  expect(result.current.text).toBe(expected.typed);
  act(() => result.current.clear());
  expect(result.current.text).toBe(expected.cleared);
  expect(refuse).toHaveBeenCalledTimes(expected.refusals);
  expect(search).toHaveBeenCalledTimes(2 - expected.refusals);
});
