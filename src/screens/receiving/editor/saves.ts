import type { Id } from '#/api/endpoint';

import type { ChargeChange } from './charges';
import { Edits, heldBy, Line, lockedFields } from './lines';

// The pending saves of one receipt: one entry for each line and each charge. They outlive the editor.

export type LineSave = {
  line: Pick<Line, 'productId' | 'accountId'>;
  /** Those of the receipt, for reading the line. */
  accountIds: readonly Id[];
  edits: Edits;
  /** What the service held in the edited fields when they were tried before. */
  held?: Partial<ReturnType<typeof heldBy>>;
  /** The service's answer changes what the line shows: it formats prices, for one. */
  readsLines?: boolean;
};
export type ChargeSave = {
  charge: ChargeChange;
  /** What the service held in its row when it was tried before. */
  held?: string;
};
export type Save = LineSave | ChargeSave;

/** "refused" is the service's own answer; a "lost" request got none. */
export type SaveResult = 'saved' | 'refused' | 'lost';

type Options = {
  /** `revise` puts another save in the place of the one under way, and returns whether that is still wanted. */
  send: (save: Save, revise: (save: Save) => boolean) => Promise<SaveResult>;
  onSaved: (save: Save) => void;
  /** Once for a save that failed, and once for a flush however many of its saves did: was one of them refused just now? */
  onFailed: (isRefused: boolean) => void;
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

  /** What has become of all that was there to send of the entry. */
  async function deliver(key: string): Promise<SaveResult> {
    const entry = entries.get(key);
    if (!entry) return 'saved';
    const isDropped = () => entries.get(key) !== entry;
    while (entry.sending) await entry.sending.done;
    const save = entry.waiting;
    if (!save || isDropped()) return 'saved';

    clearTimeout(entry.timer);
    entry.waiting = undefined;
    let result: SaveResult = 'lost';
    const sending = { save, done: Promise.resolve() };
    entry.sending = sending;
    const revise = (revised: Save) => {
      sending.save = revised;
      return !isDropped();
    };
    sending.done = send(save, revise).then((answer) => {
      result = answer;
      entry.sending = undefined;
      if (isDropped()) return;
      entry.isRefused = answer === 'refused' && !entry.waiting;
      if (answer !== 'saved') entry.waiting = merge(sending.save, entry.waiting);
      if (!entry.waiting) entries.delete(key);
      if (answer === 'saved') onSaved(sending.save);
    });
    await sending.done;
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

/** An entry always has at least one of `sending` and `waiting`. */
const unsavedOf = ({ sending, waiting }: Entry): Save => (sending ? merge(sending.save, waiting) : waiting!);

export function merge(older: Save, newer: Save | undefined): Save {
  if (!newer) return older;
  if ('charge' in older || 'charge' in newer) return newer;
  // What was entered since has not been tried.
  const held = Object.entries(older.held ?? {}).filter(([field]) => !(field in newer.edits));
  return {
    ...newer,
    edits: { ...older.edits, ...newer.edits },
    held: Object.fromEntries(held),
    readsLines: older.readsLines || newer.readsLines,
  };
}

/**
 * The save once its line has been read. Where a field has changed since a former try, that try has arrived all the same,
 * or somebody has entered something newer: both stay. So does what somebody has rejected.
 */
export function upToDate(save: LineSave, line: Line): LineSave {
  const [before, held, locked] = [save.held ?? {}, heldBy(line), lockedFields(line)];
  const stays = (field: keyof Edits) =>
    locked.includes(field) || (field in before && before[field] !== held[field]);
  const fields = Object.keys(save.edits) as (keyof Edits)[];
  const edits = Object.fromEntries(
    fields.filter((field) => !stays(field)).map((field) => [field, save.edits[field]]),
  );
  return { ...save, edits, held, readsLines: save.readsLines || fields.some(stays) };
}
