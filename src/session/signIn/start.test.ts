/*
 * Runs startCheck from a finished sign-in: before each test continueSignIn stores a manager's
 * tokens, unit and login info, which the check then resumes. Single replies are replaced through
 * `service.faults`; where the moment of an answer matters, global.fetch itself is wrapped or
 * replaced and fake timers move the clock. The tests then read where the start leads, what the
 * user is asked and what is left in storage.
 */
import { questions } from '#/foundation/messages';
import { getItem, storeItem } from '#/foundation/storage';
import { loginInfoOf } from '#/store/signedIn';
import { currentEdition } from '#/texts';

import { demoService, Fault } from '../../../test/demoService';
import { applyLoginInfo } from './language';
import { continueSignIn } from './signIn';
import { startCheck } from './start';

jest.mock('#/foundation/platform/appIcon', () => ({})); // needs a native module
jest.mock('#/foundation/device', () => ({
  ...jest.requireActual('#/foundation/device'),
  appVersion: '2.10.0',
}));

const service = demoService();
const answer = global.fetch;

// The faults go first, or those of the previous test would hit this sign-in.
beforeEach(async () => {
  service.faults = {};
  await continueSignIn('password', await service.signIn('manager'));
});

afterEach(() => {
  global.fetch = answer;
  jest.useRealTimers();
});

/**
 * findUpgrade splits `value` at the bar into version and force flag. Null becomes an empty
 * version, which counts as 0, so no upgrade is due.
 */
const requires = (value: string | null): Fault => ({ status: 200, body: { value } });

test.each([
  { required: '2.9.9|true', asks: false },
  { required: '2.10.0|true', asks: false },
  { required: '2.10|true', asks: false },
  { required: '2.10.1|false', asks: true },
  { required: '2.10.0.1|true', asks: true },
  { required: '3', asks: true },
  { required: '10.0.0|false', asks: true },
  { required: null, asks: false },
])('2.10.0 is installed and $required required: asks for an upgrade: $asks', async ({ required, asks }) => {
  service.faults = { 'zr.app.version': requires(required) };
  // The first call to resolve counts. Once the user is asked, startCheck hangs on the unanswered
  // question, so awaiting it alone would never end.
  const asked = new Promise((resolve) => {
    void startCheck(() => resolve(true)).then(() => resolve(false));
  });
  expect(await asked).toBe(asks);
});

test('a service that does not answer keeps nobody from the inventory', async () => {
  jest.useFakeTimers();
  let fail = () => {};
  global.fetch = () => new Promise((_, reject) => (fail = () => reject(new TypeError('Failed to fetch'))));
  const start = startCheck(() => undefined);
  await jest.advanceTimersByTimeAsync(11_000);
  expect(await start).toEqual({ goTo: 'DrawerNavigator' });

  // The late failure still reaches resumeSignIn, which then puts the stored login info into the
  // store.
  fail();
  await jest.advanceTimersByTimeAsync(0);
  expect(loginInfoOf()?.username).toBe('manager');
});

test.each(['zrLoginInfo', 'zr.app.version'])(
  'the homes open before a slow %s comes, which then counts all the same',
  async (slow) => {
    // Switching to English and deleting the stored login info undoes what this sign-in left, so
    // the French values expected below must come from startCheck.
    await continueSignIn('password', await service.signIn('french'));
    applyLoginInfo({ localizationKey: 'en-US' });
    await storeItem('loginInfo', null);
    // Forced, because a late answer leads to a question only then.
    service.faults = { 'zr.app.version': requires('9.0.0|true') };
    jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });
    const demo = global.fetch;
    let letGo = () => {};
    const asked = new Promise<void>((tell) => {
      global.fetch = async (...request) => {
        if (String(request[0]).includes(slow))
          await new Promise<void>((go) => {
            letGo = go;
            tell();
          });
        return demo(...request);
      };
    });
    const start = startCheck(() => undefined);
    await asked;
    await jest.advanceTimersByTimeAsync(11_000);
    expect(await start).toEqual({ goTo: 'DrawerNavigator' });
    expect(questions.get()).toEqual([]);

    letGo();
    await new Promise<void>((hear) => questions.subscribe(hear));
    expect(questions.get()).toMatchObject([{ message: expect.stringContaining('9.0.0') }]);
    expect(await getItem('loginInfo')).toContain('french');
    expect([currentEdition(), await getItem('selectedLanguage')]).toEqual(['fr-CA', 'fr-CA']);
  },
);

// Only a refused renewal ends the sign-in and empties the device; a lost connection keeps the
// token for the next start.
test.each<{ how: string; renewal: Fault; goTo: string }>([
  { how: 'finds no connection', renewal: 'connection lost', goTo: 'DrawerNavigator' },
  { how: 'is refused', renewal: { status: 401, body: {} }, goTo: 'Landing' },
])('an expired token whose renewal $how leads to $goTo', async ({ renewal, goTo }) => {
  service.faults = { '/zrLoginInfo': { status: 401, body: {} }, '/auth/token': renewal };
  expect(await startCheck(() => undefined)).toEqual({ goTo });
  expect(await getItem('accessToken')).toEqual(goTo === 'Landing' ? null : expect.any(String));
});

test('only the newest of two checks decides, and a unit without a token is no sign-in', async () => {
  // Both calls run up to their first await before either goes on, so the second has already raised
  // `newest` when the first checks it.
  const [first, second] = [startCheck(() => undefined), startCheck(() => undefined)];
  expect(await Promise.all([first, second])).toEqual([{ stays: true }, { goTo: 'DrawerNavigator' }]);
  await storeItem('accessToken', null);
  const third = startCheck(() => undefined);
  expect(await Promise.all([third, startCheck(() => undefined)])).toEqual([
    { stays: true },
    { goTo: 'Landing' },
  ]);
});
