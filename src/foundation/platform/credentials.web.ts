// A browser has no keychain: secrets are kept encrypted in IndexedDB, under a key that scripts can use but never read
// out. That guards a copied profile, not a page that runs an attacker's script.

const keyName = ':key';

const answer = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });

let opened: Promise<IDBDatabase> | undefined;

function database(): Promise<IDBDatabase> {
  if (!opened) {
    const request = indexedDB.open('credentials', 1);
    request.onupgradeneeded = () => request.result.createObjectStore('secrets');
    opened = answer(request);
  }
  return opened;
}

const secrets = async (mode: IDBTransactionMode) =>
  (await database()).transaction('secrets', mode).objectStore('secrets');

async function findKey(): Promise<CryptoKey> {
  const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
    'encrypt',
    'decrypt',
  ]);
  const store = await secrets('readwrite'); // read and write in one transaction: two tabs agree on one key
  const known = await answer<CryptoKey | undefined>(store.get(keyName));
  if (known) return known;
  await answer(store.put(fresh, keyName));
  return fresh;
}

let found: Promise<CryptoKey> | undefined;
const key = () => (found ??= findKey());

const lastKnown = new Map<string, string | null>();
let isClosing = false;
globalThis.addEventListener('pagehide', () => (isClosing = true));
globalThis.addEventListener('pageshow', () => (isClosing = false));

/** A page that is being closed hears no more from its database, but can still send: it gets what was last known. */
export async function getSecret(name: string): Promise<string | null> {
  if (!isClosing) lastKnown.set(name, await readSecret(name));
  return lastKnown.get(name) ?? null;
}

async function readSecret(name: string): Promise<string | null> {
  type Box = { iv: BufferSource; data: BufferSource };
  const box = await answer<Box | undefined>((await secrets('readonly')).get(name));
  if (!box) return null;
  const data = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: box.iv }, await key(), box.data);
  return new TextDecoder().decode(data);
}

/** null removes the secret. */
export async function setSecret(name: string, value: string | null): Promise<void> {
  lastKnown.set(name, value);
  if (value === null) {
    await answer((await secrets('readwrite')).delete(name));
    return;
  }
  const iv = crypto.getRandomValues(new Uint8Array(12));
  const data = await crypto.subtle.encrypt(
    { name: 'AES-GCM', iv },
    await key(),
    new TextEncoder().encode(value),
  );
  await answer((await secrets('readwrite')).put({ iv, data }, name));
}
