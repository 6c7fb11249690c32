/*
 * Exercises the service through in-process requests, without opening a port. `signIn` obtains a
 * pair of tokens, `send` attaches one to a call, and `claims` looks inside. The tests share one
 * service whose state lives in memory, so what one test stores for a user is still there for the
 * next; those that change settings rely on users whose starting state is known.
 */
import { decode, sign } from 'hono/jwt';

import type { SignInReply } from '#/api/signIn';

import { createService } from './service';

/**
 * Fixed, because the tests sign a token themselves and start a second service that must accept the
 * first one's tokens. Left out, each service would draw a random key.
 */
const key = 'for this test alone';
const service = createService({ key });

/**
 * A missing token or body is left out of the request altogether. The answer is always parsed as
 * JSON, so a call that answers with an empty body would throw here.
 */
const send = async (method: string, path: string, token?: string, body?: unknown) => {
  const answer = await service.request(path, {
    method,
    headers: { ...(token && { 'X-Authorization': `Bearer ${token}` }) },
    body: body === undefined ? undefined : JSON.stringify(body),
  });
  return { status: answer.status, body: await answer.json() };
};

const signIn = async (username: string): Promise<SignInReply> =>
  (await send('POST', '/common/api/auth/login', undefined, { username, password: 'demo' })).body;

/**
 * Decodes without checking signature or expiry, which is enough to compare claims.
 */
const claims = (token: string) => decode(token).payload;

// The username is one that signs in elsewhere in these tests, so only the password can be the
// cause. The status is 400, whereas a bad token gives 401.
test('a wrong password is refused without a renewal', async () => {
  const refused = await send('POST', '/common/api/auth/login', undefined, {
    username: 'manager',
    password: 'x',
  });
  expect(refused.status).toBe(400);
});

test('an expired token is refused, and the refresh token gives a new one until the user signs out', async () => {
  const { token, refreshToken } = await signIn('french');
  // Only `exp` changes, to one second after the start of 1970. User, kind and key stay valid, so
  // expiry alone explains the 401.
  const expired = await sign({ ...claims(token), exp: 1 }, key, 'HS256');
  expect((await send('GET', '/company/v1/api/accounts', expired)).status).toBe(401);
  // This token is genuine and unexpired, but its kind is `refresh` where the call wants `access`.
  expect((await send('GET', '/company/v1/api/accounts', refreshToken)).status).toBe(401);

  const renewed = await send('GET', '/common/api/auth/token', refreshToken);
  expect(claims(renewed.body.token)).toMatchObject({ unitId: '2201', unitName: 'Résidence Bellerive' });
  expect((await send('GET', '/company/v1/api/accounts', renewed.body.token)).status).toBe(200);

  // Signing out takes both tokens: this path lies outside `/common/api/auth/`, so it needs an
  // access token, while the body names the refresh token to end.
  await send('POST', '/common/v1/api/auth/logout', renewed.body.token, { refreshToken });
  expect((await send('GET', '/common/api/auth/token', refreshToken)).status).toBe(401);
});

test('a sign-in survives a restart of the service', async () => {
  const { token } = await signIn('manager');
  // It shares nothing but the key with the first service. The token is accepted because it names
  // its user and unit itself.
  const restarted = createService({ key });
  const answer = await restarted.request('/common/v1/api/zrLoginInfo?unitId=', {
    headers: { 'X-Authorization': `Bearer ${token}` },
  });
  expect(await answer.json()).toMatchObject({ username: 'manager', unitId: 1101 });
});

test('a user of several units works for the one chosen, and can still change it', async () => {
  const { token } = await signIn('regional');
  expect((await send('POST', '/common/v1/api/impersonateUnit/2201', token)).body).toEqual({
    error: 'Invalid unitId.',
  });

  const school = (await send('POST', '/common/v1/api/impersonateUnit/2202', token)).body;
  // `unitId` stays "0" for a user of several units; the choice shows in `unitCode`.
  expect(claims(school.token)).toMatchObject({ unitId: '0', unitCode: 'NS-12' });
  // The refresh token carries the unit code too, so renewal keeps the chosen unit.
  const renewed = (await send('GET', '/common/api/auth/token', school.refreshToken)).body;
  const accounts = (await send('GET', '/company/v1/api/accounts?includeUDIAccount=true', renewed.token)).body;
  expect(accounts[0]).toMatchObject({ accountName: 'Prairie Wholesale' });
  expect((await send('GET', '/company/v1/api/accounts?unitId=2201', token)).status).toBe(403);
});

test('a preference replaces its former value, and shows in the unit list until it is deleted', async () => {
  const { token } = await signIn('relief');
  const units = async () =>
    (await send('GET', '/company/v1/api/unitList?page=0&size=200&searchText=', token)).body;
  // Each call is awaited, so 2202 is stored last. One remaining entry proves the replacement, and
  // the unit's name below proves that the later value won.
  for (const prefValue of [1102, 2202])
    await send('POST', '/user/v1/api/zrUserPreferences', token, {
      prefName: 'primaryUnitId',
      prefValue,
      status: 1,
    });
  expect((await send('GET', '/user/v1/api/zrUserPreferences/all', token)).body).toHaveLength(1);
  const { primaryUnitDetail, prefrenceDetail } = await units();
  expect(primaryUnitDetail.unitName).toBe('Northfield School Kitchen');

  await send('DELETE', `/user/v1/api/zrUserPreferences/${prefrenceDetail.id}`, token);
  expect(await units()).not.toHaveProperty('primaryUnitDetail');
});

test('chosen accounts and read announcements are remembered for their user', async () => {
  // Two users, so that the second can show that the first one's choices do not leak over.
  const [first, second] = [(await signIn('manager')).token, (await signIn('counter')).token];
  await send('PUT', '/company/v1/api/account-selection?unitId=1101', first, [7002]);
  await send('PUT', '/company/v1/api/acknowledge/bulletins?bulletinIds=501,502', first);
  const seen = async (token: string) => ({
    accounts: (await send('GET', '/company/v1/api/accounts', token)).body.filter(
      (one: Chosen) => one.selected,
    ).length,
    unread: (await send('GET', '/company/v1/api/bulletin?unitId=1101', token)).body.filter(
      (one: Read) => one.unRead,
    ).length,
  });
  // One account was chosen, and two of three announcements were acknowledged, which leaves one
  // unread.
  expect(await seen(first)).toEqual({ accounts: 1, unread: 1 });
  expect(await seen(second)).toEqual({ accounts: 3, unread: 3 });
});
type Chosen = { selected: boolean };
type Read = { unRead: boolean };

// Signs in first, because without an access token this path would be answered with 401 before the
// 404 could arise.
test('an unknown call is named', async () => {
  const { token } = await signIn('manager');
  expect(await send('GET', '/order/v1/api/nothing', token)).toEqual({
    status: 404,
    body: { message: 'This service knows no GET /order/v1/api/nothing' },
  });
});
