import * as SecureStore from 'expo-secure-store';

// The secure store takes values of up to 2,048 bytes, and tokens with many rights are longer. A value is kept in
// pieces; their number is stored under the value's own key and written last, so that a half-written value reads as
// missing.

const pieceLength = 680; // a character takes 3 bytes at most

// Stays out of backups, and can be renewed while the phone is locked.
const options = { keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY };

const pieceName = (name: string, index: number) => `${name}.${index}`;

const pieceCount = async (name: string) => Number((await SecureStore.getItemAsync(name)) ?? 0);

export async function getSecret(name: string): Promise<string | null> {
  const count = await pieceCount(name);
  if (!count) return null;
  const pieces = await Promise.all(
    Array.from({ length: count }, (_, index) => SecureStore.getItemAsync(pieceName(name, index))),
  );
  return pieces.includes(null) ? null : pieces.join('');
}

/** null removes the secret. */
export async function setSecret(name: string, value: string | null): Promise<void> {
  const former = await pieceCount(name);
  await SecureStore.deleteItemAsync(name);
  for (let index = 0; index < former; index++) await SecureStore.deleteItemAsync(pieceName(name, index));
  if (value === null) return;
  const count = Math.ceil(value.length / pieceLength);
  for (let index = 0; index < count; index++) {
    const piece = value.slice(index * pieceLength, (index + 1) * pieceLength);
    await SecureStore.setItemAsync(pieceName(name, index), piece, options);
  }
  await SecureStore.setItemAsync(name, String(count), options);
}
