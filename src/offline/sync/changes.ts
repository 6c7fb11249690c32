import type { CloseInventoryBody, InventorySummary, MoveProductRow, ProductPlace } from '#/api/inventory';
import type { FailureBody, Outcome } from '#/api/pipeline';
import { timeOf } from '#/foundation/day';
import { callCloseInventoryApi, isAddingInInventory, moveProductItem } from '#/store/inventoryActions';
import type { Thunk } from '#/store/store';

import type { Counts } from '../counts';
import { openDb } from '../db';
import { moveProducts, rowsOfMove } from '../moves';
import { removeInventory } from '../removal';
import type { ProductRow } from '../schema';
import { placeKey } from '../unsent';
import { Context, stampKey } from './context';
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
  /** Has it taken effect, seen from what the user was shown? null when that can't be told yet. */
  isMade: (unitId: number, renew: () => Promise<boolean>) => Promise<boolean | null>;
};

export type ChangeOutcome =
  /** `flushed`: the result of uploading the counts. `renewed`: whether the inventory was downloaded again. */
  | { result: 'done'; flushed: FlushResult; renewed: Promise<boolean> | null }
  /** Also when the answer was lost, and the change turns out not to have been made. */
  | { result: 'refused'; reply: FailureBody | null }
  /** The change may have been made. */
  | { result: 'unanswered' }
  /** Counts that it needs have not been uploaded, so the request was not sent. */
  | { result: 'unsent' };

type Counting = Pick<Uploads, 'flushCounts' | 'unconfirmedRows'> & { confirmCounts: Uploads['flushCounts'] };

type Unanswered = Omit<Once, 'isMade'> & { unitId: number; /** Milliseconds. */ sentAt: number };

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

    if (change.once) await noteSent(unitId, change.once);
    onRequest();
    const answer = await answered(store.dispatch(change.request(unitId)));
    if (answer && !answer.ok && !(answer.data instanceof Error)) {
      await forget(unitId, change);
      return { result: 'refused', reply: answer.data };
    }

    // What a running download has fetched so far predates the change. A new download is required, even after a restart.
    downloads.outdateDownload(unitId);
    if (change.download || !answer?.ok) await storage.clearItem(stampKey);
    if (!answer?.ok) return findOut(unitId, change);

    await change.apply(answer.data, unitId);
    await forget(unitId, change);
    if (!change.download) return { result: 'done', flushed, renewed: null };
    notices.cancelPending(); // the notice of an earlier upload would take the place of the change's own
    const renewed = Promise.all([renew(unitId), change.reload?.()]).then(([isComplete]) => isComplete);
    return { result: 'done', flushed, renewed };
  }

  /** How the change ends because of an earlier request about the same; null: this one can be sent. */
  async function settleEarlier<Reply>(unitId: number, change: Change<Reply>): Promise<ChangeOutcome | null> {
    const earlier = await unanswered(unitId, change.once?.about);
    if (!earlier.length) return null;
    const outcome = await findOut(unitId, change);
    if (outcome.result === 'refused') return null;
    const asked = JSON.stringify(change.once?.asks);
    if (outcome.result !== 'done' || earlier.every(({ asks }) => JSON.stringify(asks) === asked))
      return outcome;
    await outcome.renewed;
    return { result: 'refused', reply: null };
  }

  async function findOut<Reply>(unitId: number, change: Change<Reply>): Promise<ChangeOutcome> {
    let renewed: Promise<boolean> | null = null;
    const isMade = await change.once?.isMade(unitId, () => (renewed = renew(unitId))).catch(() => null);
    if (isMade) await forget(unitId, change);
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

  const noteSent = async (unitId: number, { isMade: _, ...once }: Once) =>
    keepSent([...(await othersThan(unitId, once.about)), { ...once, unitId, sentAt: now() }]);

  const forget = async (unitId: number, { once }: Pick<Change<unknown>, 'once'>) =>
    once && keepSent(await othersThan(unitId, once.about));

  async function othersThan(unitId: number, about: readonly string[]) {
    const isGone = isAbout(unitId, about);
    return (await readSent()).filter((sent) => !isGone(sent));
  }

  const keepSent = (sent: readonly Unanswered[]) =>
    sent.length ? storage.storeItem(sentKey, JSON.stringify(sent)) : storage.clearItem(sentKey);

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

  return { makeChange, unanswered };
}

type Counted = ProductPlace & Counts;

/** Has one of the rows changed or gone? "Not counted" comes back from the service as 0. */
export function haveMoved(before: readonly Counted[], now: readonly Counted[]): boolean {
  const state = (row: Counted) =>
    `${placeKey(row)}/${row.caseInventoryCount ?? 0}/${row.eachInventoryCount ?? 0}`;
  const states = new Set(now.map(state));
  return before.some((row) => !states.has(state(row)));
}

/** `sources`: the rows that the products leave, as the user sees them. */
export function moveChange(
  rows: readonly MoveProductRow[],
  target: number,
  sources: readonly Counted[],
): Change<unknown> {
  let before: ProductRow[] = [];
  const readRows = (unitId: number) => rowsOfMove(openDb(), unitId, rows, target);
  return {
    request: (unitId) => async (dispatch) => {
      const read = await readRows(unitId).catch(() => null);
      if (!read) return { ok: false, data: null, reset: false };
      before = read;
      return dispatch(moveProductItem(rows, unitId, target));
    },
    apply: (_, unitId) => moveProducts(unitId, rows, target, before),
    download: 'awaited',
    needsCounts: rows.map(({ productId }) => productId),
    once: {
      about: rows.map((row) => `move ${placeKey(row)}`),
      asks: [target, rows.map(({ unixTimestamp: _, ...row }) => row)],
      async isMade(unitId, renew) {
        const former = before.length ? before : await readRows(unitId);
        if (!(await renew())) return null;
        const now = await readRows(unitId);
        const held = new Set(now.map(placeKey));
        if (rows.every((row) => held.has(placeKey({ ...row, classificationId: target }))))
          return haveMoved(sources, now) || haveMoved(former, now) || haveMoved(now, former);
        // Rows that are gone altogether can have left with their account.
        return rows.every((row) => held.has(placeKey(row))) ? false : null;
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
