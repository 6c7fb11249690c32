/*
 * Drives real endpoint functions through `dispatchResponseToReducers` while `fetch` answers from a
 * script of steps, one per call. The tests compare the dispatched actions, the calls made with
 * their tokens, and the outcome that the caller gets. The stored access and refresh tokens are
 * shared state: they are set before a call, and some steps change them, or start a new scope,
 * while a call is in flight. The script must be installed before the endpoint is called. Time
 * limits are tested on a fake clock.
 */
import { logConsolesOnCrashlytics, recordError } from '#/foundation/analytics';
import { clearFullStorage, getItem, storeItem } from '#/foundation/storage';

import { getBulletins } from './announcements';
import { getProducts } from './inventory';
import type { Answer } from './endpoint';
import dispatchResponseToReducers from './pipeline';
import { startReceipt } from './receiving';
import { startNewScope } from './scope';
import { acceptPolicy, getLoginInfo } from './signIn';

// The automatic mock replaces the functions with recorders, whose calls the first table's test
// counts.
jest.mock('#/foundation/analytics');

const json = 'application/json;charset=UTF-8';
/**
 * Without `body` the reply is empty, and without `type` it claims to be JSON. With `stalls` the
 * status and headers arrive but the body never does.
 */
type Reply = { status: number; body?: string; type?: string; stalls?: true };
/** The service's response to one call; the steps listed before it run while the call is in flight. */
type Step = Reply | 'no connection' | 'no answer' | { meanwhile: () => Promise<unknown>; reply: Reply };

const info = '{"username":"ana"}';
const expired = '{"message":"expired"}';
const ok: Reply = { status: 200, body: info };
const unauthorized: Reply = { status: 401, body: expired };
const page: Reply = { status: 200, body: '<h1>Guest network</h1>', type: 'text/html' };
const renewed: Reply = { status: 200, body: '{"token":"new"}' };

/**
 * Never settles, so nothing but the pipeline's own time limit can end the wait.
 */
const never = new Promise<never>(() => undefined);

const signOut = () => clearFullStorage();
/**
 * Replaces the tokens without calling `startNewScope`, so the change shows in storage alone. The
 * first caller therefore still expects its `ERROR` action, unlike the cases further down that
 * start a new scope.
 */
const signInAnew = async () => {
  await storeItem('refreshToken', 'other refresh');
  await storeItem('accessToken', 'other access');
};

/** Who was called with which token: the login info, or the token's renewal. */
const first = 'info, access';
/**
 * The renewal is sent with the refresh token as its bearer, not with the access token that was
 * turned down.
 */
const renewal = 'token, refresh';
/**
 * The same request once more, now with the token from the body of `renewed`.
 */
const repetition = 'info, new';

type Case = {
  name: string;
  call?: () => Promise<Answer<unknown>>;
  steps: Step[];
  signedOut?: true;
  extraData?: object;
  calls: string[];
  /**
   * What follows the opening `PROGRESS`, which the test itself puts in front.
   */
  actions: object[];
  recorded?: true;
  /**
   * The access token in storage at the end. Left out it means the original `access`; null means
   * that none is stored.
   */
  holds?: string | null;
};

const success = (payload: unknown, extra: string | null = null) => ({ type: 'SUCCESS', payload, extra });
const failure = (payload: unknown) => ({ type: 'ERROR', payload, extra: null });
const refused = { type: 'REFRESH_TOKEN_EXPIRED' };
/**
 * Matches an error raised on the device, whatever its message. A refusal by the service instead
 * carries the reply's own body as payload.
 */
const exception = failure(expect.any(Error));

/**
 * A failure with an `exception` need not be recorded: broken JSON and a lost connection are, while
 * a well-formed reply of the wrong kind, such as a web page, is not.
 */
const cases: Case[] = [
  { name: 'a reply', steps: [ok], calls: [first], actions: [success({ username: 'ana' })] },
  {
    name: 'a reply that is no JSON comes as text',
    // This call accepts a reply of any shape, so plain text reaches the reducers as the string
    // "17".
    call: () => startReceipt({ orderId: 1, unitId: 5, invoiceId: null }),
    steps: [{ status: 201, body: '17', type: 'text/plain' }],
    calls: [first],
    actions: [success('17')],
  },
  { name: 'a web page in place of a record', steps: [page], calls: [first], actions: [exception] },
  {
    name: 'a web page in place of a reply that nobody reads',
    // A web page has to fail even where the reply's content doesn't matter, or a guest network's
    // page would count as the service's consent.
    call: () => acceptPolicy(),
    steps: [page],
    calls: [first],
    actions: [exception],
  },
  {
    name: 'an empty reply that nobody reads',
    // The same empty reply succeeds here and fails in the next case, because `getLoginInfo`
    // requires a record.
    call: () => acceptPolicy(),
    steps: [{ status: 200 }],
    calls: [first],
    actions: [success('')],
  },
  {
    name: 'an empty reply in place of a record',
    steps: [{ status: 200 }],
    calls: [first],
    actions: [exception],
  },
  {
    name: 'the page of a gateway is no refusal by the service',
    steps: [{ ...page, status: 502 }],
    calls: [first],
    actions: [exception],
  },
  {
    name: 'null in place of a record',
    steps: [{ status: 200, body: 'null' }],
    calls: [first],
    actions: [exception],
  },
  {
    name: 'a record in place of a list',
    // `getBulletins` expects a list, so valid JSON that holds a single object is still an
    // exception.
    call: () => getBulletins(5),
    steps: [ok],
    calls: [first],
    actions: [exception],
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
    name: 'a renewal without a connection signs nobody out',
    steps: [unauthorized, 'no connection'],
    calls: [first, renewal],
    actions: [failure({ message: 'expired' })],
  },
  {
    name: "nor does a guest network's page in place of the token",
    steps: [unauthorized, page],
    calls: [first, renewal],
    actions: [failure({ message: 'expired' })],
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
  async ({
    call = () => getLoginInfo(5),
    steps,
    signedOut,
    extraData,
    calls,
    actions,
    recorded,
    holds = 'access',
  }) => {
    // Tokens left by the case before, such as `new` after a renewal, would otherwise decide this
    // one.
    await clearFullStorage();
    if (!signedOut) {
      await storeItem('accessToken', 'access');
      await storeItem('refreshToken', 'refresh');
    }
    const called = serveInTurn(steps);
    const dispatched: object[] = [];

    // Most cases leave `extraData` undefined and get the bare reply as payload; when it is given,
    // the payload becomes a pair of `res` and `extraData`.
    const outcome = await dispatchResponseToReducers(
      call,
      'SUCCESS',
      'ERROR',
      'PROGRESS',
      null,
      extraData,
    )((action) => dispatched.push(action));

    // Compares the whole sequence, so a renewal must not show up as a second `PROGRESS`.
    expect(dispatched).toEqual([{ type: 'PROGRESS', extra: null }, ...actions]);
    expect(called).toEqual(calls);
    expect(await getItem('accessToken')).toBe(holds);
    expect(jest.mocked(recordError)).toHaveBeenCalledTimes(recorded ? 1 : 0);
    const last = dispatched.at(-1) as ReturnType<typeof success>;
    // One log entry per run, with the final type. A refused renewal dispatches `PROGRESS`,
    // `REFRESH_TOKEN_EXPIRED` and `ERROR`, yet logs just `ERROR`.
    expect(jest.mocked(logConsolesOnCrashlytics).mock.calls).toEqual([[last.type]]);
    // `toEqual` ignores undefined properties but not others, so this also fails if the outcome is
    // marked `outdated: true`.
    expect(outcome).toEqual({
      ok: last.type === 'SUCCESS',
      data: last.payload,
      reset: last.extra === 'Reset_Content',
    });
  },
);

/**
 * Hands back the outcome as a promise inside an object. Returned by itself it would be awaited
 * along with `send`, and the timeout tests could never move the clock while the request is
 * pending.
 */
async function send(steps: Step[], call: Case['call'] = () => getLoginInfo(5)) {
  await storeItem('accessToken', 'access');
  await storeItem('refreshToken', 'refresh');
  const called = serveInTurn(steps);
  const types: string[] = [];
  const action = dispatchResponseToReducers(call, 'SUCCESS', 'ERROR', 'PROGRESS');
  return { called, types, outcome: action(({ type }) => types.push(type)) };
}

/**
 * Starts the new scope after the request has gone out and before its reply arrives.
 */
const afterChange = (reply: Reply): Step => ({ meanwhile: async () => startNewScope(), reply });

// Some rows script more replies than they use. After the outdated 401, `renewed` and `ok` stand
// ready, so a pipeline that carried on would succeed and be caught by the list of calls.
test.each([
  { name: 'a reply', steps: [afterChange(ok)], calls: [first], ok: true, data: { username: 'ana' } },
  { name: 'a 401', steps: [afterChange(unauthorized), renewed, ok], calls: [first], ok: false },
  {
    name: 'a new token',
    steps: [unauthorized, afterChange(renewed), ok],
    calls: [first, renewal],
    ok: false,
  },
  {
    name: 'a refused renewal',
    steps: [unauthorized, afterChange(unauthorized)],
    calls: [first, renewal],
    ok: false,
  },
])('after a change of sign-in or unit, $name concerns only its caller', async (row) => {
  const { called, types, outcome } = await send(row.steps);
  expect(await outcome).toEqual({
    ok: row.ok,
    data: row.data ?? { message: 'expired' },
    reset: false,
    outdated: true,
  });
  // The caller gets its result, but the reducers hear nothing after `PROGRESS`, not even that the
  // sign-in has expired.
  expect(types).toEqual(['PROGRESS']);
  expect(called).toEqual(row.calls);
});

test.each<Pick<Case, 'name' | 'steps' | 'call'> & { seconds: number }>([
  { name: 'a request without an answer', steps: ['no answer'], seconds: 60 },
  { name: 'a body that stalls', steps: [{ ...ok, stalls: true }], seconds: 60 },
  { name: 'a slow renewal, which signs nobody out,', steps: [unauthorized, 'no answer'], seconds: 60 },
  {
    name: 'a page of inventory',
    // `getProducts` asks for `longTimeout`, hence the higher limit in this row.
    call: () => getProducts(5, { selectedAccountIds: [] }),
    steps: ['no answer'],
    seconds: 180,
  },
])('$name fails after $seconds s', async ({ steps, call, seconds }) => {
  // Must come before `send`, so that the timers set by the pipeline belong to the fake clock.
  jest.useFakeTimers();
  const { types } = await send(steps, call);
  // Stops one millisecond short of the limit, at 59,999 ms for 60 s, to show that the request
  // isn't given up early. The async variant also lets promise callbacks run between timers.
  await jest.advanceTimersByTimeAsync(seconds * 1000 - 1);
  expect(types).toEqual(['PROGRESS']);
  await jest.advanceTimersByTimeAsync(1);
  expect(types).toEqual(['PROGRESS', 'ERROR']);
  // The latest request, which is the renewal in the row about it, must really be cancelled and not
  // merely ignored.
  expect(jest.mocked(fetch).mock.lastCall?.[1]?.signal?.aborted).toBe(true);
});

// Runs after a failed test too, so a fake clock can't leak into the next one.
afterEach(() => jest.useRealTimers());

beforeEach(() => {
  // Forgets recorded calls but keeps implementations; `fetch` gets a fresh one from `serveInTurn`
  // in each test.
  jest.clearAllMocks();
  jest.spyOn(console, 'debug').mockImplementation();
});

/**
 * Returns at once the array that later calls fill, so read it after the pipeline has finished.
 */
function serveInTurn(steps: Step[]): string[] {
  const called: string[] = [];
  // A copy, since `shift` would otherwise empty the steps in the table's row.
  const left = [...steps];
  jest.spyOn(globalThis, 'fetch').mockImplementation(async (url, init) => {
    const token = new Headers(init?.headers).get('X-Authorization')?.replace('Bearer ', '') ?? 'none';
    // Any address without `auth/token` is noted as `info`, so `startReceipt` and `acceptPolicy`
    // also appear as "info, access".
    called.push(`${String(url).includes('auth/token') ? 'token' : 'info'}, ${token}`);
    const step = left.shift();
    // A call beyond the script fails like a lost connection instead of hanging, and is already
    // noted in `called`.
    if (!step || step === 'no connection') throw new TypeError('Network request failed');
    if (step === 'no answer') return never;
    if (!('meanwhile' in step)) return answer(step);
    // Awaited first, so that storage or scope has fully changed by the time the pipeline sees the
    // reply.
    await step.meanwhile();
    return answer(step.reply);
  });
  return called;
}

// The platform's own `Response` refuses a body for 204 and 205.
const answer = ({ status, body = '', type = json, stalls }: Reply) =>
  ({
    status,
    headers: new Headers({ 'Content-Type': type }),
    text: async () => (stalls ? never : body),
  }) as Response;
