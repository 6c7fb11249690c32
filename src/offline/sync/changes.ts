import type { CloseInventoryBody, InventorySummary, MoveProductRow, ProductPlace } from '#/api/inventory';
import type { FailureBody, Outcome } from '#/api/pipeline';
import { timeOf } from '#/foundation/day';
import { addExactly } from '#/foundation/quantity';
import { queue } from '#/foundation/queue';
import { callCloseInventoryApi, isAddingInInventory, moveProductItem } from '#/store/inventoryActions';
import type { Thunk } from '#/store/store';

import { countColumns, Counts } from '../counts';
import { openDb } from '../db';
import { moveProducts, rowsOfMove } from '../moves';
import { removeInventory } from '../removal';
import type { ProductRow } from '../schema';
import { placeKey } from '../unsent';
import { Context, seconds, stampKey } from './context';
import type { Downloads } from './downloads';
import type { Notices } from './notices';
import type { FlushResult, Uploads } from './uploads';

// Changes that only the service can make: upload the counts, send the request, apply the same change on the device,
// then download the inventory again. Nothing may be counted meanwhile.

export type Change<Reply> = {
  request: (unitId: number) => Thunk<Promise<Outcome<Reply>>>;
  /** Makes the same change on the device. */
  apply: (reply: Reply, unitId: number) => Promise<unknown>;
  /** Downloads the inventory afterwards: while the user waits, or in the background. */
  download?: 'awaited' | 'behind';
  /** What else is reloaded beside the inventory. */
  reload?: () => Promise<unknown>;
  /** Products whose counts the service must have confirmed first, in every level. Other unsent counts stop nothing. */
  needsCounts?: 'all' | readonly number[];
  /** Runs while automatic sync is off, too. */
  isForced?: boolean;
  once?: Once;
  /** Only finds out whether an unanswered earlier attempt took effect, and sends nothing. */
  onlyAsks?: boolean;
};

/** For a request that must not take effect twice: its answer can be lost, or the app can end before it comes. */
export type Once = {
  /** What it changes. After a lost answer the next request about the same waits until the first one's outcome is known. */
  about: readonly string[];
  /** What it asks for: that the first one took effect is a success only for whoever asks for the same again. */
  asks?: unknown;
  /** Kept with it while it is unanswered, for a form that opens later. */
  form?: unknown;
  /** Reads what it is about to change, which is kept with it, too: later the device may hold the changed state. */
  before?: (unitId: number) => Promise<unknown>;
  /** Has the request that was sent taken effect? null when that can't be told yet. */
  isMade: (unitId: number, renew: () => Promise<boolean>, sent: Unanswered) => Promise<boolean | null>;
};

type Unanswered = Pick<Once, 'about' | 'asks' | 'form'> & {
  unitId: number;
  /** In milliseconds: since when the lists have shown what became of it. */
  shownAt?: number;
  before?: unknown;
};

/** Whoever asks for the same now has seen how it ended, and wants another one. */
export const isLongShown = ({ shownAt = Infinity }: Unanswered) => Date.now() - shownAt > 15 * 60 * seconds;

export type ChangeOutcome =
  /** `flushed`: the result of uploading the counts. `renewed`: whether the inventory was downloaded again. */
  | { result: 'done'; flushed: FlushResult; renewed: Promise<boolean> | null }
  /** Also when the answer was lost, and the change turns out not to have been made. */
  | { result: 'refused'; reply: FailureBody | null }
  /** The change may have been made. */
  | { result: 'unanswered' }
  /** Counts that it needs have not been uploaded, so the request was not sent. */
  | { result: 'unsent' };

type Counting = Pick<Uploads, 'flushCounts' | 'unconfirmedRows' | 'order'> & {
  confirmCounts: Uploads['flushCounts'];
};

/** Holds them until the service has answered, or they are known to have taken effect: even a late one may arrive. */
const sentKey = 'unansweredRequests';

export function createChanges(context: Context, downloads: Downloads, notices: Notices, counts: Counting) {
  const { store, storage, now, answered } = context;

  /** `onRequest` is called when the request is sent. */
  async function makeChange<Reply>(
    unitId: number,
    change: Change<Reply>,
    onRequest = () => {},
  ): Promise<ChangeOutcome> {
    const earlier = await settleEarlier(unitId, change);
    if (earlier) return earlier;
    if (change.onlyAsks) return { result: 'refused', reply: null };

    const flushed = change.download ? await flushQuietly(change) : 'none';
    if (change.needsCounts && !(await haveArrived(change.needsCounts))) return { result: 'unsent' };

    const sent = change.once && (await noteSent(unitId, change.once).catch(() => null));
    if (sent === null) return { result: 'refused', reply: null }; // nothing could tell later whether it was made
    onRequest();
    const answer = await counts.order.changeAlone(() => answered(store.dispatch(change.request(unitId))));
    if (answer && !answer.ok && !(answer.data instanceof Error)) {
      await forget(sent);
      return { result: 'refused', reply: answer.data };
    }

    // What a running download has fetched so far predates the change. A new download is required, even after a restart.
    downloads.outdateDownload(unitId);
    if (change.download || !answer?.ok) await storage.clearItem(stampKey);
    if (!answer?.ok) {
      if (sent) await keep(sent); // a download that has ended meanwhile showed nothing of it
      return findOut(unitId, change, sent);
    }

    await change.apply(answer.data, unitId);
    await forget(sent);
    if (!change.download) return { result: 'done', flushed, renewed: null };
    notices.cancelPending(); // the notice of an earlier upload would take the place of the change's own
    const renewed = Promise.all([renew(unitId), change.reload?.()]).then(([isComplete]) => isComplete);
    return { result: 'done', flushed, renewed };
  }

  /** How the change ends because of earlier requests about the same; null: this one can be sent. */
  async function settleEarlier<Reply>(unitId: number, change: Change<Reply>): Promise<ChangeOutcome | null> {
    for (const earlier of await unanswered(unitId, change.once?.about)) {
      const outcome = await findOut(unitId, change, earlier);
      if (outcome.result === 'refused') continue;
      const isSame = JSON.stringify(earlier.asks) === JSON.stringify(change.once?.asks);
      if (outcome.result !== 'done' || isSame) return outcome;
      await outcome.renewed;
      return { result: 'refused', reply: null };
    }
    return null;
  }

  async function findOut<Reply>(
    unitId: number,
    { once }: Change<Reply>,
    sent: Unanswered | undefined,
  ): Promise<ChangeOutcome> {
    let renewed: Promise<boolean> | null = null;
    const isMade =
      sent && (await once?.isMade(unitId, () => (renewed = renew(unitId)), sent).catch(() => null));
    if (isMade) await forget(sent);
    if (isMade) return { result: 'done', flushed: 'none', renewed };
    return isMade === false ? { result: 'refused', reply: null } : { result: 'unanswered' };
  }

  const renew = (unitId: number) => downloads.downloadInventory(unitId, { afterChange: true });

  const readSent = async () => (await storage.getJson<Unanswered[]>(sentKey)) ?? [];
  const isAbout =
    (unitId: number, about: readonly string[] = []) =>
    (sent: Unanswered) =>
      sent.unitId === unitId && sent.about.some((one) => about.includes(one));

  /** Requests about one of these things that the service has not answered, and that may have taken effect. */
  const unanswered = async (unitId: number, about?: readonly string[]) =>
    (await readSent()).filter(isAbout(unitId, about));

  async function noteSent(unitId: number, { about, asks, form, before }: Once): Promise<Unanswered> {
    const sent = { about, asks, form, before: await before?.(unitId), unitId };
    await keep(sent);
    return sent;
  }

  const inTurn = queue();
  const changeSent = (change: (all: readonly Unanswered[]) => readonly Unanswered[]) =>
    inTurn(async () => {
      const sent = change(await readSent());
      await (sent.length ? storage.storeItem(sentKey, JSON.stringify(sent)) : storage.clearItem(sentKey));
    });

  const unlike = ({ unitId, about }: Unanswered) => {
    const isSame = isAbout(unitId, about);
    return (other: Unanswered) => !isSame(other);
  };
  const keep = (sent: Unanswered) => changeSent((all) => [...all.filter(unlike(sent)), sent]);
  /** Its outcome is known. */
  const forget = async (sent?: Unanswered) => sent && changeSent((all) => all.filter(unlike(sent)));

  /** After a download. */
  const noteShown = (unitId: number) =>
    changeSent((all) => all.map((sent) => (sent.unitId === unitId ? { shownAt: now(), ...sent } : sent)));

  /** Shows no notice: the download's notice covers the upload too. */
  async function flushQuietly({
    isForced: force,
    needsCounts,
  }: Pick<Change<unknown>, 'isForced' | 'needsCounts'>) {
    store.dispatch(isAddingInInventory(true));
    try {
      return await (needsCounts ? counts.confirmCounts : counts.flushCounts)({ force });
    } finally {
      store.dispatch(isAddingInInventory(false));
    }
  }

  async function haveArrived(products: 'all' | readonly number[]): Promise<boolean> {
    const waiting = await counts.unconfirmedRows().catch(() => null);
    return waiting?.every(({ productId }) => products !== 'all' && !products.includes(productId)) ?? false;
  }

  return { makeChange, unanswered, noteShown };
}

type Counted = ProductPlace & Counts;
/** What a move asks for. */
type Asked = readonly [target: number, rows: readonly Omit<MoveProductRow, 'unixTimestamp'>[]];

const rowsNow = ({ unitId, asks }: Unanswered) => {
  const [target, rows] = asks as Asked;
  return rowsOfMove(openDb(), unitId, rows, target);
};

/**
 * Do the device's rows show that an unanswered move has been made? One end of it is enough: the other can have been
 * counted anew.
 */
export async function showsMove(sent: Unanswered): Promise<boolean> {
  const [target, rows] = sent.asks as Asked;
  const byPlace = (known: readonly Counted[]) => new Map(known.map((row) => [placeKey(row), row]));
  const [before, now] = [byPlace(sent.before as Counted[]), byPlace(await rowsNow(sent))];
  return rows.some((row) => {
    const ends = [row, { ...row, classificationId: target }].map(placeKey);
    const [source, reached] = ends.map((end) => before.get(end));
    const [left, arrived] = ends.map((end) => now.get(end));
    if (!arrived) return false;
    if (!reached || (source && !left)) return true;
    const moved = target === 0 && source ? source : row;
    const shows = (then: Counts | undefined, after: Counts | undefined, sign: 1 | -1) =>
      sumOf(after) !== sumOf(then) && sumOf(after) === sumOf(then, moved, sign);
    return shows(reached, arrived, 1) || shows(source, left, -1);
  });
}

/** As a text, to compare. "Not counted" comes back from the service as 0. */
const sumOf = (counts: Counts | undefined, moved?: Counts, sign = 1) =>
  Object.values(countColumns)
    .map((column) => Math.max(0, addExactly(counts?.[column] ?? 0, sign * (moved?.[column] ?? 0))))
    .join();

export function moveChange(rows: readonly MoveProductRow[], target: number): Change<unknown> {
  let before: ProductRow[] = [];
  return {
    request: (unitId) => moveProductItem(rows, unitId, target),
    apply: (_, unitId) => moveProducts(unitId, rows, target, before),
    download: 'awaited',
    needsCounts: rows.map(({ productId }) => productId),
    once: {
      about: rows.map((row) => `move ${placeKey(row)}`),
      asks: [target, rows.map(({ unixTimestamp: _, ...row }) => row)] satisfies Asked,
      async before(unitId): Promise<Counted[]> {
        before = await rowsOfMove(openDb(), unitId, rows, target);
        return before.map(({ productId, classificationId, caseInventoryCount, eachInventoryCount }) => ({
          productId,
          classificationId,
          caseInventoryCount,
          eachInventoryCount,
        }));
      },
      async isMade(_, renew, sent) {
        if (isLongShown(sent) && (await showsMove(sent))) return false;
        if (!(await renew())) return null;
        if (await showsMove(sent)) return true;
        // Rows that are gone altogether can have left with their account; any other one tells for all.
        const held = new Set((await rowsNow(sent)).map(placeKey));
        return (sent.asks as Asked)[1].some((row) => held.has(placeKey(row))) ? false : null;
      },
    },
  };
}

export const closing = ['closing'];

/**
 * `closedAt`: the time of the last closing, as the summary had it before the first try. Where that summary failed
 * (undefined), only a closing at the body's own time counts as this one. `form` is kept while it is unanswered.
 */
export const closingChange = (
  body: CloseInventoryBody,
  closedAt: string | null | undefined,
  loadSummary: () => Promise<InventorySummary | null>,
  form?: unknown,
): Change<unknown> => ({
  request: () => callCloseInventoryApi(body),
  apply: (_, unitId) => removeInventory(unitId),
  download: 'awaited',
  reload: loadSummary,
  needsCounts: 'all',
  isForced: true,
  once: {
    about: closing,
    form,
    async isMade(unitId, renew) {
      const summary = await loadSummary();
      if (!summary) return null;
      const last = summary.inventoryDateTime ?? null;
      const isNew = closedAt === undefined ? timeOf(last)?.isSame(body.inventoryTakenOn) : last !== closedAt;
      if (!isNew) return false;
      await removeInventory(unitId);
      void renew();
      return true;
    },
  },
});
