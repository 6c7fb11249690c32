import type { ItemChange } from '#/api/receiving';

import type { ChargeChange } from './charges';
import { mergeChanges } from './lines';

// What waits to be sent of one receipt: one entry for each line and each charge. It outlives the editor.

export type LineSave = {
  items: ItemChange[];
  /** The service's answer changes what the line shows: it formats prices, for one. */
  readsLines?: boolean;
  changesDate?: boolean;
};
export type Save = LineSave | { charge: ChargeChange };

/** "refused" is the service's own answer; a "lost" request got none. */
export type SaveResult = 'saved' | 'refused' | 'lost';

type Options = {
  send: (save: Save) => Promise<SaveResult>;
  onSaved: (save: Save) => void;
  /** Once for a save that failed, and once for a flush however many of its saves did. */
  onFailed: () => void;
};

type Entry = {
  /** Not sent yet, or sent in vain. */
  waiting?: Save;
  timer?: ReturnType<typeof setTimeout>;
  sending?: { save: Save; done: Promise<void> };
  isRefused?: boolean;
};

export type Saves = ReturnType<typeof createSaves>;

export function createSaves({ send, onSaved, onFailed }: Options) {
  const entries = new Map<string, Entry>();

  /** Whether the service has all of the entry that was there to send. */
  async function deliver(key: string): Promise<boolean> {
    const entry = entries.get(key);
    if (!entry) return true;
    const isDropped = () => entries.get(key) !== entry;
    while (entry.sending) await entry.sending.done;
    const save = entry.waiting;
    if (!save || isDropped()) return true;

    clearTimeout(entry.timer);
    entry.waiting = undefined;
    let result: SaveResult | undefined;
    const done = send(save).then((answer) => {
      result = answer;
      entry.sending = undefined;
      if (isDropped()) return;
      entry.isRefused = answer === 'refused' && !entry.waiting;
      if (answer !== 'saved') entry.waiting = merge(save, entry.waiting);
      if (!entry.waiting) entries.delete(key);
      if (answer === 'saved') onSaved(save);
    });
    entry.sending = { save, done };
    await done;
    return result === 'saved' || isDropped();
  }

  function drop(isMeant: (key: string, entry: Entry) => boolean) {
    for (const [key, entry] of entries) {
      if (!isMeant(key, entry)) continue;
      clearTimeout(entry.timer);
      entries.delete(key);
    }
  }

  return {
    /** Lays the save over the one that waits under the same key, and starts the delay again. */
    schedule(key: string, save: Save, delay: number): void {
      const entry = entries.get(key) ?? {};
      entries.set(key, entry);
      clearTimeout(entry.timer);
      entry.waiting = entry.waiting ? merge(entry.waiting, save) : save;
      entry.isRefused = false;
      entry.timer = setTimeout(async () => {
        const arrived = await deliver(key);
        // A flush that was waiting for this request has sent it again, and tells how that went.
        if (!arrived && !entry.sending) onFailed();
      }, delay);
    },

    /** Sends what waits, awaits what is under way, and says whether all of it has arrived. */
    async flush(): Promise<boolean> {
      const arrived = (await Promise.all([...entries.keys()].map(deliver))).every(Boolean);
      if (!arrived) onFailed();
      return arrived;
    },

    /** Forgets what waits of the entries that are meant; without a test, everything. */
    drop: (isMeant: (key: string, save: Save) => boolean = () => true) =>
      drop((key, entry) => isMeant(key, unsavedOf(entry))),

    dropRefused: () => drop((_, entry) => entry.isRefused === true),

    /** What the service is not known to have, by key. */
    unsaved: (): Map<string, Save> => new Map([...entries].map(([key, entry]) => [key, unsavedOf(entry)])),
  };
}

/** An entry is there for as long as one of the two is. */
const unsavedOf = ({ sending, waiting }: Entry): Save => (sending ? merge(sending.save, waiting) : waiting!);

export function merge(older: Save, newer: Save | undefined): Save {
  if (!newer) return older;
  if ('charge' in older || 'charge' in newer) return newer;
  return {
    items: mergeChanges(older.items, newer.items),
    readsLines: older.readsLines || newer.readsLines,
    changesDate: older.changesDate || newer.changesDate,
  };
}
