import type { Preference } from '#/api/signIn';
import { logEvent } from '#/foundation/analytics';
import { clearFullStorage, getItem } from '#/foundation/storage';

import { connect, demoService, failed, Fault } from '../../../test/demoService';
import { adoptTokens, continueSignIn, Next, SignInFlow } from './signIn';

jest.mock('#/foundation/analytics');

// The sign-in flows run against the stand-in service; a case overrides the responses that it needs.

const paths = {
  preferences: '/zrUserPreferences/all',
  impersonation: '/impersonateUnit/',
  info: '/zrLoginInfo',
};
type Step = keyof typeof paths;

const service = demoService();

const preferences = (...values: [string, number | string][]): Fault => ({
  status: 200,
  body: values.map(([prefName, prefValue]): Preference => ({ prefName, prefValue, status: 1 })),
});

const home: Next = { route: 'DrawerNavigator' };
const gate: Next = { route: 'PrivacyPolicy', params: { showBack: false } };
const choosePrimary = (fromSSO = false): Next => ({ route: 'PrimaryUnit', params: { fromSSO } });
const chooseUnit = (fromWebView = false): Next => ({
  route: 'SelectUnit',
  params: { title: 'Select Unit To Log in', toSetPrimary: false, fromWebView },
});
const says = (message: 'refused' | 'noInternet' | 'somethingWentWrong' | null): Next => ({ message });

type Case = {
  name: string;
  flow?: SignInFlow;
  user: string;
  faults?: Partial<Record<Step, Fault>>;
  next: Next;
  /** The unit that the next start opens. */
  unit?: string;
};

const unknownUnit: Fault = { status: 400, body: { error: 'Invalid unitId.' } };
const skipped = 'primaryUnitSelectionSkipped';

const cases: Case[] = [
  { name: 'a user of one unit', user: 'manager', next: home, unit: 'Harbour Grill' },
  { name: 'a user with a primary unit', user: 'regional', next: home, unit: 'Harbour Grill' },
  { name: 'no primary unit yet', user: 'relief', next: choosePrimary() },
  { name: 'no primary unit yet', flow: 'singleSignOn', user: 'relief', next: choosePrimary(true) },
  {
    name: 'the choice was skipped before',
    user: 'relief',
    faults: { preferences: preferences([skipped, '1']) },
    next: chooseUnit(),
  },
  {
    name: 'the choice was skipped before',
    flow: 'singleSignOn',
    user: 'relief',
    faults: { preferences: preferences([skipped, 1]) },
    next: chooseUnit(true),
  },
  {
    name: 'a choice that is not skipped any more',
    user: 'relief',
    faults: { preferences: preferences([skipped, '0']) },
    next: choosePrimary(),
  },
  {
    name: 'a primary unit counts for more than a skipped choice',
    user: 'relief',
    faults: { preferences: preferences([skipped, 1], ['primaryUnitId', '1102']) },
    next: home,
    unit: 'Pier Kiosk',
  },
  { name: 'the policy is still to be accepted', user: 'newcomer', next: gate },
  {
    name: 'the policy has just been accepted',
    flow: 'policy',
    user: 'newcomer',
    next: home,
    unit: 'Northfield School Kitchen',
  },
  {
    name: 'the enterprise sees to the policy itself',
    flow: 'singleSignOn',
    user: 'newcomer',
    next: home,
    unit: 'Northfield School Kitchen',
  },
  {
    name: 'the primary unit is no longer granted',
    user: 'regional',
    faults: { impersonation: unknownUnit },
    next: choosePrimary(),
  },
  {
    name: 'the primary unit is no longer granted',
    flow: 'policy',
    user: 'regional',
    faults: { impersonation: unknownUnit },
    next: says('somethingWentWrong'),
  },
  {
    name: 'the unit can not be had',
    user: 'regional',
    faults: { impersonation: failed },
    next: says('somethingWentWrong'),
  },
  { name: 'no preferences', user: 'regional', faults: { preferences: failed }, next: says(null) },
  {
    name: 'no login info',
    user: 'manager',
    faults: { info: failed },
    next: says('somethingWentWrong'),
    unit: 'Harbour Grill',
  },
  {
    name: 'no login info before the policy',
    user: 'newcomer',
    faults: { info: failed },
    next: says('somethingWentWrong'),
  },
  ...(['preferences', 'impersonation', 'info'] as const).map((step): Case => ({
    name: `the connection is lost at the ${step}`,
    user: 'regional',
    faults: { [step]: 'connection lost' },
    next: says('noInternet'),
    unit: step === 'info' ? 'Harbour Grill' : undefined,
  })),
];

beforeEach(async () => {
  connect(true);
  await clearFullStorage();
  jest.clearAllMocks();
  service.asked = [];
  service.faults = {};
});

test.each(cases.map((one) => ({ flow: 'password' as const, ...one })))(
  '$flow: $name',
  async ({ flow, user, faults: given = {}, next, unit }) => {
    const answer = await service.signIn(user);
    if (flow === 'policy') adoptTokens(answer); // as before the gate
    for (const [step, fault] of Object.entries(given)) service.faults[paths[step as Step]] = fault;
    expect(await continueSignIn(flow, answer)).toEqual(next);

    const stored = JSON.parse((await getItem('unitData')) ?? 'null') as { unitName: string } | null;
    expect(stored?.unitName).toBe(unit);
    const asked = service.asked.map(({ address }) => address);
    expect(asked).toEqual([...new Set(asked)]); // nothing is requested twice
    const isReported =
      asked.some((address) => address.includes(paths.info)) && !given.info && flow !== 'policy';
    expect(logEvent).toHaveBeenCalledTimes(isReported ? 1 : 0);
  },
);

test('the login info is asked for with the token from before the change to the unit, everything later with the new one', async () => {
  const answer = await service.signIn('regional');
  await continueSignIn('password', answer);
  expect(service.asked.map(({ token }) => token)).toEqual(Array(3).fill(`Bearer ${answer.token}`));
  expect(await getItem('accessToken')).not.toBe(answer.token);
});

test('the login info from before the policy gate serves behind it', async () => {
  const answer = await service.signIn('newcomer');
  expect(await continueSignIn('password', answer)).toEqual(gate);
  expect(await continueSignIn('policy', answer)).toEqual(home);
  expect(service.asked).toHaveLength(1);
});

test('a token that can not be read counts as a refusal, and nothing is stored', async () => {
  const answer = { token: 'no.token', refreshToken: 'refresh', policyAccepted: '1' };
  expect(await continueSignIn('singleSignOn', answer)).toEqual(says('refused'));
  expect(await getItem('refreshToken')).toBeNull();
  expect(service.asked).toEqual([]);
});
