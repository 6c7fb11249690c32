import { demoService } from '../../test/demoService';
import { saveChoice } from './accountChoice';
import { registerPendingWrites } from './pendingWrites';
import { continueSignIn, impersonate } from './signIn/signIn';
import { signOut } from './signIn/signOut';

jest.mock('#/foundation/platform/appIcon', () => ({})); // needs a native module

const service = demoService();
const answer = global.fetch;
const kiosk = { unitId: 1102, unitName: 'Pier Kiosk', unitCode: 'PK-02' };

beforeEach(async () => {
  await continueSignIn('password', await service.signIn('regional'));
  jest.useFakeTimers({ advanceTimers: true });
});

afterEach(() => {
  global.fetch = answer;
  jest.useRealTimers();
});

test.each([
  { name: 'a sign-out', leave: () => signOut(() => undefined) },
  { name: 'a change of unit', leave: () => impersonate(kiosk) },
])('$name waits 10 s for edits that do not get through, then drops them', async ({ leave }) => {
  const stuck = { flush: jest.fn(() => new Promise(() => undefined)), drop: jest.fn() };
  const failing = { flush: () => Promise.reject(new Error('failed')), drop: jest.fn() };
  const ends = [stuck, failing].map(registerPendingWrites);
  const left = leave();
  await jest.advanceTimersByTimeAsync(9000);
  expect(stuck.flush).toHaveBeenCalledTimes(1);
  expect(stuck.drop).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(1000);
  await left;
  expect(stuck.drop).toHaveBeenCalled();
  expect(failing.drop).toHaveBeenCalled();
  ends.forEach((end) => end());
});

test('a waiting choice of accounts is not saved for the next unit', async () => {
  const saves: string[] = [];
  let letGo = () => {};
  const held = new Promise<void>((resolve) => (letGo = resolve));
  global.fetch = async (address, options) => {
    if (String(address).includes('account-selection')) {
      saves.push(String(options?.body));
      await held;
    }
    return answer(address, options);
  };
  void saveChoice([1]);
  await jest.advanceTimersByTimeAsync(0);
  const saved = saveChoice([2]);
  const switched = impersonate(kiosk);
  await jest.advanceTimersByTimeAsync(10_000);
  expect(await switched).toBe(true);
  letGo();
  await saved;
  expect(saves).toEqual(['[1]']);
});
