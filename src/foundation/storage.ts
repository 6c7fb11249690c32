import AsyncStorage from '@react-native-async-storage/async-storage';

import { getSecret, setSecret } from './platform/credentials';
import { queue } from './queue';

// What the app keeps between runs, beside the inventory: texts under fixed keys. Operations take effect in the order
// in which they are issued, over both stores and whether or not the caller waits.

export type StorageKey =
  | 'accessCode'
  | 'rememberAccessCode'
  | 'accessToken'
  | 'refreshToken'
  | 'unitData'
  | 'loginInfo'
  | 'userFullName'
  | 'selectedLanguage'
  | 'languageCode'
  | 'deviceLanguage'
  | 'iconName'
  | 'accounts'
  | 'updateSelectedAccounts'
  | 'loginTrackTimestamp'
  | 'dataBaseVersion'
  | 'lastSyncUnixTimestamp'
  | 'storedUtcTimeForOfflineInv'
  | 'unansweredRequests'
  | 'inventorySummary'
  | 'selectedFiscal'
  | 'schedule'
  | 'showHideColTab'
  | 'assignedBarcodes'
  // The app writes these, and reads none of them.
  | 'credentialId'
  | 'primaryUnitId'
  | 'reminderDate'
  | 'reminderSetOn'
  | 'repeatDay';

const secretKeys = ['accessToken', 'refreshToken'] as const;
const isSecret = (key: StorageKey) => (secretKeys as readonly string[]).includes(key);

const inTurn = queue();

const write = (key: StorageKey, value: string | null) => {
  if (isSecret(key)) return setSecret(key, value);
  return value === null ? AsyncStorage.removeItem(key) : AsyncStorage.setItem(key, value);
};
const writeOrEmpty = (key: StorageKey, value: string | null) =>
  write(key, value).catch(() => write(key, null).catch(() => undefined));

const read = (key: StorageKey): Promise<string | null> =>
  (isSecret(key) ? getSecret(key) : AsyncStorage.getItem(key)).catch(() => null);

/** Never rejects: after a failed write the key holds nothing, rather than an old value. */
export const storeItem = (key: StorageKey, value: string | null): Promise<void> =>
  inTurn(() => writeOrEmpty(key, value));

/** Null when the key holds nothing or can't be read. */
export const getItem = (key: StorageKey): Promise<string | null> => inTurn(() => read(key));

/** Writes only if `guard` still holds `held`; no other operation comes between the check and the write. */
export const storeItemWhile = (
  guard: StorageKey,
  held: string | null,
  key: StorageKey,
  value: string,
): Promise<boolean> =>
  inTurn(async () => {
    if ((await read(guard)) !== held) return false;
    await writeOrEmpty(key, value);
    return true;
  });

/** True, or the failure. */
export const clearItem = (key: StorageKey): Promise<unknown> =>
  inTurn(() =>
    write(key, null).then(
      () => true,
      (failure: unknown) => failure,
    ),
  );

/**
 * Removes every key and both tokens. True, or the failure; one store's failure does not keep the other from being
 * cleared.
 */
export const clearFullStorage = (): Promise<unknown> =>
  inTurn(async () => {
    const cleared = await Promise.allSettled([
      AsyncStorage.clear(),
      ...secretKeys.map((key) => setSecret(key, null)),
    ]);
    return cleared.find((result) => result.status === 'rejected')?.reason ?? true;
  });

/** A record or list that was stored as JSON text; null when there is none or it can't be read. */
export async function getJson<T>(key: StorageKey): Promise<T | null> {
  const text = await getItem(key);
  try {
    return text === null ? null : (JSON.parse(text) as T);
  } catch {
    return null;
  }
}
