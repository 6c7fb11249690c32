import * as SecureStore from 'expo-secure-store';

// The secure store takes values of up to 2,048 bytes, and tokens with many rights are longer. A value is kept in
// pieces; their number is stored under the value's own key and written last, so that a half-written value reads as
// missing.

// Stays out of backups, and can be renewed while the phone is locked.
const options = { keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY };

const pieceName = (name: string, index: number) => `${name}.${index}`;
const piecesOf = (value: string | null) => value?.match(/[^]{1,680}/g) ?? []; // a character takes 3 bytes at most

// Every read is decrypted, on the one thread that the native modules share. So the store is read once after a start,
// and then holds the secrets for the next one.
const held = new Map<string, string | null>();

const pieceCount = async (name: string) => Number((await SecureStore.getItemAsync(name)) ?? 0);

export async function getSecret(name: string): Promise<string | null> {
  const known = held.get(name);
  if (known !== undefined) return known;
  const count = await pieceCount(name);
  const pieces = await Promise.all(
    Array.from({ length: count }, (_, index) => SecureStore.getItemAsync(pieceName(name, index))),
  );
  if (pieces.includes(null)) return null;
  const value = pieces.join('') || null;
  held.set(name, value);
  return value;
}

/** null removes the secret. */
export async function setSecret(name: string, value: string | null): Promise<void> {
  const known = held.get(name);
  held.set(name, null); // at once, and also when the store fails
  const former = known === undefined ? await pieceCount(name) : piecesOf(known).length;
  await SecureStore.deleteItemAsync(name);
  for (let index = 0; index < former; index++) await SecureStore.deleteItemAsync(pieceName(name, index));
  if (!value) return;
  const pieces = piecesOf(value);
  for (const [index, piece] of pieces.entries())
    await SecureStore.setItemAsync(pieceName(name, index), piece, options);
  await SecureStore.setItemAsync(name, String(pieces.length), options);
  held.set(name, value);
}
