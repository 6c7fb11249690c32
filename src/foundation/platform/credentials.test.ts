import * as store from 'expo-secure-store';

type Credentials = typeof import('./credentials');

/** The app starts anew, on the same device. */
function start(): Credentials {
  jest.resetModules();
  jest.doMock('expo-secure-store', () => store);
  return require('./credentials');
}

const long = 'é'.repeat(3000);

test('a secret is read once after a start, and not at all once it was written', async () => {
  await start().setSecret('token', long);
  const read = jest.spyOn(store, 'getItemAsync');

  const { getSecret, setSecret } = start();
  expect([await getSecret('token'), await getSecret('token')]).toEqual([long, long]);
  const names = read.mock.calls.map(([name]) => name);
  expect(names).toEqual([...new Set(names)]);

  read.mockClear();
  await setSecret('token', 'new');
  expect(await getSecret('token')).toBe('new');
  expect(read).not.toHaveBeenCalled();
  expect(await start().getSecret('token')).toBe('new');
});

test('a removed secret is gone at once, even when the store fails', async () => {
  const { getSecret, setSecret } = start();
  await setSecret('token', long);
  jest.spyOn(store, 'deleteItemAsync').mockRejectedValueOnce(new Error('locked'));
  const removed = setSecret('token', null);
  expect(await getSecret('token')).toBeNull();
  await expect(removed).rejects.toThrow('locked');
  expect(await getSecret('token')).toBeNull();
});

test('a secret that could not be read is read again', async () => {
  await start().setSecret('token', long);
  const { getSecret } = start();
  jest.spyOn(store, 'getItemAsync').mockRejectedValueOnce(new Error('locked'));
  await expect(getSecret('token')).rejects.toThrow('locked');
  expect(await getSecret('token')).toBe(long);
});
