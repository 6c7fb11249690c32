import { recordError } from '#/foundation/analytics';
import { clearFullStorage, getItem, storeItem } from '#/foundation/storage';

import dispatchResponseToReducers from './pipeline';
import { getLoginInfo } from './signIn';

jest.mock('#/foundation/analytics');

const json = 'application/json;charset=UTF-8';
type Reply = { status: number; body?: string; type?: string };
/** What the service answers to one call; what stands before it happens while the call is on its way. */
type Step = Reply | 'no connection' | { meanwhile: () => Promise<unknown>; reply: Reply };

const info = '{"username":"ana"}';
const expired = '{"message":"expired"}';
const ok: Reply = { status: 200, body: info };
const unauthorized: Reply = { status: 401, body: expired };
const renewed: Reply = { status: 200, body: '{"token":"new"}' };

const signOut = () => clearFullStorage();
const signInAnew = async () => {
  await storeItem('refreshToken', 'other refresh');
  await storeItem('accessToken', 'other access');
};

/** Who was called with which token: the login info, or the token's renewal. */
const first = 'info, access';
const renewal = 'token, refresh';
const repetition = 'info, new';

type Case = {
  name: string;
  steps: Step[];
  signedOut?: true;
  extraData?: object;
  calls: string[];
  actions: object[];
  recorded?: true;
  holds?: string | null;
};

const success = (payload: unknown, extra: string | null = null) => ({ type: 'SUCCESS', payload, extra });
const failure = (payload: unknown) => ({ type: 'ERROR', payload, extra: null });
const refused = { type: 'REFRESH_TOKEN_EXPIRED' };
const exception = failure(expect.any(Error));

const cases: Case[] = [
  { name: 'a reply', steps: [ok], calls: [first], actions: [success({ username: 'ana' })] },
  {
    name: 'a reply that is no JSON comes as text',
    steps: [{ status: 201, body: '17', type: 'text/plain' }],
    calls: [first],
    actions: [success('17')],
  },
  {
    name: 'an order to reset, with a body',
    steps: [{ status: 205, body: info }],
    calls: [first],
    actions: [success({ username: 'ana' }, 'Reset_Content')],
  },
  {
    name: 'an order to reset, typed as JSON and empty',
    steps: [{ status: 205 }],
    calls: [first],
    actions: [success('', 'Reset_Content')],
  },
  {
    name: 'no content is a failure',
    steps: [{ status: 204, type: '' }],
    calls: [first],
    actions: [failure('')],
  },
  {
    name: 'a refusal',
    steps: [{ status: 422, body: '{"error":"taken"}' }],
    calls: [first],
    actions: [failure({ error: 'taken' })],
  },
  {
    name: 'broken JSON',
    steps: [{ status: 200, body: '{"usern' }],
    calls: [first],
    actions: [exception],
    recorded: true,
  },
  { name: 'no connection', steps: ['no connection'], calls: [first], actions: [exception], recorded: true },
  {
    name: 'an expired token goes unnoticed',
    steps: [unauthorized, renewed, ok],
    calls: [first, renewal, repetition],
    actions: [success({ username: 'ana' })],
    holds: 'new',
  },
  {
    name: 'data given along comes back after a renewal too',
    steps: [unauthorized, renewed, ok],
    extraData: { data: 7 },
    calls: [first, renewal, repetition],
    actions: [success({ res: { username: 'ana' }, extraData: { data: 7 } })],
    holds: 'new',
  },
  {
    name: 'the repetition is refused: no second renewal',
    steps: [unauthorized, renewed, { status: 401, body: '{"message":"still"}' }],
    calls: [first, renewal, repetition],
    actions: [failure({ message: 'still' })],
    holds: 'new',
  },
  {
    name: 'the repetition finds no connection',
    steps: [unauthorized, renewed, 'no connection'],
    calls: [first, renewal, repetition],
    actions: [exception],
    recorded: true,
    holds: 'new',
  },
  {
    name: 'nobody is signed in: no renewal',
    steps: [unauthorized],
    signedOut: true,
    calls: ['info, none'],
    actions: [failure({ message: 'expired' })],
    holds: null,
  },
  {
    name: 'the renewal is refused',
    steps: [unauthorized, { status: 401, body: '{}' }],
    calls: [first, renewal],
    actions: [refused, failure({ message: 'expired' })],
  },
  {
    name: 'the renewal gets no answer',
    steps: [unauthorized, 'no connection'],
    calls: [first, renewal],
    actions: [refused, failure({ message: 'expired' })],
  },
  {
    name: 'the renewal fails at the service',
    steps: [unauthorized, { status: 500, body: '{}' }],
    calls: [first, renewal],
    actions: [failure({ message: 'expired' })],
  },
  {
    name: 'a renewal without a token leaves the old one',
    steps: [unauthorized, { status: 200, body: '{}' }],
    calls: [first, renewal],
    actions: [failure({ message: 'expired' })],
  },
  {
    name: 'a token that comes after the sign-out is dropped',
    steps: [unauthorized, { meanwhile: signOut, reply: renewed }],
    calls: [first, renewal],
    actions: [failure({ message: 'expired' })],
    holds: null,
  },
  {
    name: 'a token that comes after another sign-in is dropped',
    steps: [unauthorized, { meanwhile: signInAnew, reply: renewed }],
    calls: [first, renewal],
    actions: [failure({ message: 'expired' })],
    holds: 'other access',
  },
  {
    name: 'a refusal that comes after another sign-in does not end that one',
    steps: [unauthorized, { meanwhile: signInAnew, reply: unauthorized }],
    calls: [first, renewal],
    actions: [failure({ message: 'expired' })],
    holds: 'other access',
  },
];

test.each(cases)(
  '$name',
  async ({ steps, signedOut, extraData, calls, actions, recorded, holds = 'access' }) => {
    await clearFullStorage();
    if (!signedOut) {
      await storeItem('accessToken', 'access');
      await storeItem('refreshToken', 'refresh');
    }
    const called = serveInTurn(steps);
    const dispatched: object[] = [];

    const outcome = await dispatchResponseToReducers(
      () => getLoginInfo(5),
      'SUCCESS',
      'ERROR',
      'PROGRESS',
      null,
      extraData,
    )((action) => dispatched.push(action));

    expect(dispatched).toEqual([{ type: 'PROGRESS', extra: null }, ...actions]);
    expect(called).toEqual(calls);
    expect(await getItem('accessToken')).toBe(holds);
    expect(jest.mocked(recordError)).toHaveBeenCalledTimes(recorded ? 1 : 0);
    const last = dispatched.at(-1) as ReturnType<typeof success>;
    expect(outcome).toEqual({
      ok: last.type === 'SUCCESS',
      data: last.payload,
      reset: last.extra === 'Reset_Content',
    });
  },
);

beforeEach(() => {
  jest.clearAllMocks();
  jest.spyOn(console, 'debug').mockImplementation();
});

function serveInTurn(steps: Step[]): string[] {
  const called: string[] = [];
  const left = [...steps];
  jest.spyOn(globalThis, 'fetch').mockImplementation(async (url, init) => {
    const token = new Headers(init?.headers).get('X-Authorization')?.replace('Bearer ', '') ?? 'none';
    called.push(`${String(url).includes('zrLoginInfo') ? 'info' : 'token'}, ${token}`);
    const step = left.shift();
    if (!step || step === 'no connection') throw new TypeError('Network request failed');
    if (!('meanwhile' in step)) return answer(step);
    await step.meanwhile();
    return answer(step.reply);
  });
  return called;
}

// The platform's own `Response` refuses a body for 204 and 205.
const answer = ({ status, body = '', type = json }: Reply) =>
  ({
    status,
    headers: new Headers({ 'Content-Type': type }),
    text: async () => body,
    json: async () => JSON.parse(body) as unknown,
  }) as Response;
