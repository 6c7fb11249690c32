import { clearFullStorage, clearItem, getItem, storeItem, storeItemWhile } from './storage';

// Nobody waits in between: operations take effect in the order of the calls, over both stores.

test.each([
  {
    name: 'clear, then write at once: the write stays',
    act: () => [clearFullStorage(), storeItem('accessCode', 'new'), storeItem('accessToken', 'new')],
    expected: ['new', 'new', null],
  },
  {
    name: 'write, then clear at once: nothing stays',
    act: () => [storeItem('accessToken', 'new'), storeItem('accessCode', 'new'), clearFullStorage()],
    expected: [null, null, null],
  },
  {
    name: 'one key goes, the others stay',
    act: () => [storeItem('accessCode', 'new'), clearItem('accessCode')],
    expected: [null, 'old', 'old'],
  },
  {
    name: 'a renewed token is kept while its refresh token is',
    act: () => [storeItemWhile('refreshToken', 'old', 'accessToken', 'renewed')],
    expected: ['old', 'renewed', 'old'],
  },
  {
    name: 'a renewed token does not come back after a sign-out',
    act: () => [clearFullStorage(), storeItemWhile('refreshToken', 'old', 'accessToken', 'renewed')],
    expected: [null, null, null],
  },
])('$name', async ({ act, expected }) => {
  for (const key of ['accessCode', 'accessToken', 'refreshToken'] as const) void storeItem(key, 'old');
  void Promise.all(act());
  expect([await getItem('accessCode'), await getItem('accessToken'), await getItem('refreshToken')]).toEqual(
    expected,
  );
});
