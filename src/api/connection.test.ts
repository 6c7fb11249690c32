/*
 * Drives the watcher with a replaced NetInfo, a replaced fetch and fake timers. watch() starts a
 * watcher and returns after(), which plays network changes, lets time pass and gives back the
 * reports of that step alone; a test is a chain of such steps on one watcher.
 */
import NetInfo, { NetInfoState } from '@react-native-community/netinfo';

import { watchConnection } from './connection';

jest.mock('@react-native-community/netinfo', () => ({
  configure: jest.fn(),
  addEventListener: jest.fn(() => () => {}),
}));

const wifi = { isConnected: true } as NetInfoState;
const none = { isConnected: false } as NetInfoState;

function watch() {
  let answers = true;
  const asked = jest.fn(async () => {
    if (!answers) throw new TypeError('Network request failed');
    // Even a 404 proves that the service was reached.
    return new Response(null, { status: 404 });
  });
  globalThis.fetch = asked;
  const reports: boolean[] = [];
  const stop = watchConnection((isOnline) => reports.push(isOnline));
  const change = jest.mocked(NetInfo.addEventListener).mock.lastCall![0];
  /** What has been reported after the changes and the wait. */
  async function after(wait: number, ...changes: NetInfoState[]) {
    reports.length = 0;
    changes.forEach(change);
    await jest.advanceTimersByTimeAsync(wait);
    return [...reports];
  }
  return { after, asked, stop, setAnswers: (next: boolean) => void (answers = next) };
}

beforeEach(() => void jest.useFakeTimers());
afterEach(() => void jest.useRealTimers());

test('the service decides who is online, whatever the system says of the network', async () => {
  const { after, asked, setAnswers, stop } = watch();
  // Each change reports false, as nothing has answered yet. The second cancels the timer of the
  // first, so a single request brings the true.
  expect(await after(10, wifi, wifi)).toEqual([false, false, true]);
  expect(asked).toHaveBeenCalledTimes(1);
  expect(await after(10, { ...wifi, isInternetReachable: false } as NetInfoState)).toEqual([true, true]);

  setAnswers(false);
  expect(await after(10, wifi)).toEqual([true, false]);
  setAnswers(true);
  expect(await after(5000)).toEqual([true]); // asked again by itself

  // Without a network no timer is set, so the whole minute brings no second report.
  expect(await after(60_000, none)).toEqual([false]);
  expect(await after(10, wifi)).toEqual([false, true]);
  stop();
  expect(await after(200_000)).toEqual([]);
});

test('an answer over a network that is gone does not count', async () => {
  const { after, asked } = watch();
  let arrive = (_answer: Response) => {};
  asked.mockReturnValueOnce(new Promise((resolve) => (arrive = resolve)));
  await after(10, wifi);
  await after(10, none);
  // The change to none has outdated this request, so its late answer is dropped without a report.
  arrive(new Response());
  expect(await after(10)).toEqual([]);
});
