import type { StorageKey } from '#/foundation/storage';

// The key-value store in memory, for tests that need it by the million.

const texts = new Map<StorageKey, string>();

export const getItem = async (key: StorageKey) => texts.get(key) ?? null;
export const getJson = async (key: StorageKey): Promise<unknown> => JSON.parse(texts.get(key) ?? 'null');
export const storeItem = async (key: StorageKey, value: string | null) => {
  if (value === null) texts.delete(key);
  else texts.set(key, value);
};
export const storeItemWhile = async (
  guard: StorageKey,
  held: string | null,
  key: StorageKey,
  value: string,
) => {
  if ((texts.get(guard) ?? null) !== held) return false;
  texts.set(key, value);
  return true;
};
export const clearItem = async (key: StorageKey) => texts.delete(key);
export const clearFullStorage = async () => texts.clear();
