import type { ItemChange } from '#/api/receiving';

import type { ChargeChange } from './charges';
import { mergeChanges } from './lines';

// The pending saves of one receipt: one entry for each line and each charge. They outlive the editor.

type LineSave = {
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
  /** Not sent yet, or failed. */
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

  const isRefused = (key: string) => entries.get(key)?.isRefused === true;

  function drop(isMeant: (key: string, entry: Entry) => boolean) {
    for (const [key, entry] of entries) {
      if (!isMeant(key, entry)) continue;
      clearTimeout(entry.timer);
      entries.delete(key);
    }
  }

  return {
    /** Merges the save into the pending one with the same key, and restarts the delay. */
    schedule(key: string, save: Save, delay: number): void {
      const entry = entries.get(key) ?? {};
      entries.set(key, entry);
      clearTimeout(entry.timer);
      entry.waiting = entry.waiting ? merge(entry.waiting, save) : save;
      entry.isRefused = false;
      entry.timer = setTimeout(async () => {
        const arrived = await deliver(key);
        // A flush that was waiting for this request has sent it again, and reports the result.
        if (!arrived && !entry.sending) onFailed();
      }, delay);
    },

    /**
     * Sends pending saves, awaits those in flight, and returns whether all have arrived. Without `triesRefused`, what the
     * service has refused waits for a correction.
     */
    async flush({ triesRefused = true } = {}): Promise<boolean> {
      const keys = [...entries.keys()].filter((key) => triesRefused || !isRefused(key));
      const arrived = (await Promise.all(keys.map(deliver))).every(Boolean);
      if (!arrived) onFailed();
      return arrived;
    },

    /** Discards the pending saves of the matching entries; without a predicate, all of them. */
    drop: (isMeant: (key: string, save: Save) => boolean = () => true) =>
      drop((key, entry) => isMeant(key, unsavedOf(entry))),

    dropRefused: () => drop(isRefused),
    isRefused,

    /** What the service is not known to have, by key. */
    unsaved: (): Map<string, Save> => new Map([...entries].map(([key, entry]) => [key, unsavedOf(entry)])),
  };
}

/** An entry always has at least one of `sending` and `waiting`. */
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
