import type { Id } from '#/api/endpoint';

import type { ChargeChange } from './charges';
import type { Edits, Line } from './lines';

// The pending saves of one receipt: one entry for each line and each charge. They outlive the editor.

export type LineSave = {
  line: Line;
  /** Those of the receipt, for reading the line. */
  accountIds: readonly Id[];
  edits: Edits;
  /** The service's answer changes what the line shows: it formats prices, for one. */
  readsLines?: boolean;
};
export type Save = LineSave | { charge: ChargeChange };

/** "refused" is the service's own answer; a "lost" request got none. */
export type SaveResult = 'saved' | 'refused' | 'lost';

type Options = {
  /** `take` gives the save with what was entered since, or null when it was dropped. Call it once, right before sending. */
  send: (save: Save, take: () => Save | null) => Promise<SaveResult>;
  onSaved: (save: Save) => void;
  /** Once for a save that failed, and once for a flush however many of its saves did: was one of them refused just now? */
  onFailed: (isRefused: boolean) => void;
};

type Entry = {
  /** Not sent yet, or failed. */
  waiting?: Save;
  timer?: ReturnType<typeof setTimeout>;
  taken?: Save;
  sending?: Promise<void>;
  isRefused?: boolean;
};

export type Saves = ReturnType<typeof createSaves>;

export function createSaves({ send, onSaved, onFailed }: Options) {
  const entries = new Map<string, Entry>();

  /** What has become of all that was there to send of the entry. */
  async function deliver(key: string): Promise<SaveResult> {
    const entry = entries.get(key);
    if (!entry) return 'saved';
    const isDropped = () => entries.get(key) !== entry;
    while (entry.sending) await entry.sending;
    if (!entry.waiting || isDropped()) return 'saved';

    clearTimeout(entry.timer);
    const take = () => {
      if (isDropped()) return null;
      const taken = entry.waiting!;
      Object.assign(entry, { taken, waiting: undefined });
      return taken;
    };
    let result: SaveResult = 'lost';
    entry.sending = Promise.resolve(); // what `send` dispatches can lead back here before it returns
    entry.sending = send(entry.waiting, take).then((answer) => {
      result = answer;
      const { taken } = entry;
      entry.sending = entry.taken = undefined;
      if (isDropped()) return;
      entry.isRefused = answer === 'refused' && !entry.waiting;
      if (answer !== 'saved') entry.waiting = merge(taken!, entry.waiting);
      if (!entry.waiting) drop((other) => other === key);
      if (answer === 'saved') onSaved(taken!);
    });
    await entry.sending;
    return isDropped() ? 'saved' : result;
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
        const result = await deliver(key);
        // A flush that was waiting for this request has sent it again, and reports the result.
        if (result !== 'saved' && !entry.sending) onFailed(result === 'refused');
      }, delay);
    },

    /**
     * Sends pending saves, awaits those in flight, and returns whether all have arrived. Without `triesRefused`, what the
     * service has refused waits for a correction.
     */
    async flush({ triesRefused = true } = {}): Promise<boolean> {
      const keys = [...entries.keys()].filter((key) => triesRefused || !isRefused(key));
      const results = await Promise.all(keys.map(deliver));
      const arrived = results.every((result) => result === 'saved');
      if (!arrived) onFailed(results.includes('refused'));
      return arrived;
    },

    /** Discards the pending saves of the matching entries; without a predicate, all of them. */
    drop: (isMeant: (key: string, save: Save) => boolean = () => true) =>
      drop((key, entry) => isMeant(key, unsavedOf(entry))),

    dropRefused: () => drop(isRefused),

    /** What the service is not known to have, by key. */
    unsaved: (): Map<string, Save> => new Map([...entries].map(([key, entry]) => [key, unsavedOf(entry)])),
  };
}

/** An entry always has at least one of the two. */
const unsavedOf = ({ taken, waiting }: Entry): Save => (taken ? merge(taken, waiting) : waiting!);

export function merge(older: Save, newer: Save | undefined): Save {
  if (!newer) return older;
  if ('charge' in older || 'charge' in newer) return newer;
  return {
    ...newer,
    edits: { ...older.edits, ...newer.edits },
    readsLines: older.readsLines || newer.readsLines,
  };
}
