import type { CloseInventoryBody, InventorySummary, MoveProductRow, ProductPlace } from '#/api/inventory';
import type { FailureBody, Outcome } from '#/api/pipeline';
import { timeOf } from '#/foundation/day';
import { callCloseInventoryApi, isAddingInInventory, moveProductItem } from '#/store/inventoryActions';
import type { Thunk } from '#/store/store';

import type { Counts } from '../counts';
import { openDb } from '../db';
import { readPlaces } from '../hits';
import { counted } from '../products';
import { moveProducts, removeInventory, rowsOfMove } from '../removal';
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
  /**
   * For a request that must not be sent twice. An earlier one may have taken effect before the app ended: downloads
   * first, and returns how the change ends if it need not or must not be sent now.
   */
  recheck?: (unitId: number, renew: () => Promise<boolean>) => Promise<'done' | 'refused' | 'unsent' | null>;
  /** Finds out what became of a request without an answer; null when that can't be told yet. */
  isMade?: (unitId: number, renew: () => Promise<boolean>) => Promise<boolean | null>;
  /** An earlier attempt got no response: the request is only sent once that attempt is known to have had no effect. */
  isInDoubt?: boolean;
  /** Only finds out whether an unanswered earlier attempt took effect, and sends nothing. */
  onlyAsks?: boolean;
};

export type ChangeOutcome =
  /** `flushed`: the result of uploading the counts. `renewed`: whether the inventory was downloaded again. */
  | { result: 'done'; flushed: FlushResult; renewed: Promise<boolean> | null }
  | { result: 'refused'; reply: FailureBody | null }
  /** The change may have been made all the same. */
  | { result: 'unanswered' }
  /** Counts that it needs have not been uploaded, so the request was not sent. */
  | { result: 'unsent' };

type Counting = Pick<Uploads, 'flushCounts' | 'unconfirmedRows'> & { confirmCounts: Uploads['flushCounts'] };

/** Holds the unit of a request that must not be sent twice, until what became of it is known. */
const sentKey = 'unansweredChange';

export function createChanges(context: Context, downloads: Downloads, notices: Notices, counts: Counting) {
  const { store, storage, answered } = context;

  /** `onRequest` is called when the request is sent. */
  async function makeChange<Reply>(
    unitId: number,
    change: Change<Reply>,
    onRequest = () => {},
  ): Promise<ChangeOutcome> {
    const earlier = await (change.isInDoubt ? findOut(unitId, change) : recheck(unitId, change));
    if (earlier) return earlier;
    if (change.onlyAsks) return { result: 'unanswered' };

    const flushed = change.download ? await flushQuietly(change) : 'none';
    if (change.needsCounts && !(await haveArrived(change.needsCounts))) return { result: 'unsent' };

    if (change.recheck) await storage.storeItem(sentKey, String(unitId));
    onRequest();
    const answer = await answered(store.dispatch(change.request(unitId)));
    if (answer && !answer.ok && !(answer.data instanceof Error)) {
      await settle(change);
      return { result: 'refused', reply: answer.data };
    }

    // What a running download has fetched so far predates the change. A new download is required, even after a restart.
    downloads.outdateDownload(unitId);
    if (change.download || !answer?.ok) await storage.clearItem(stampKey);
    if (!answer?.ok) return (await findOut(unitId, change)) ?? { result: 'unanswered' };

    await change.apply(answer.data, unitId);
    await settle(change);
    if (!change.download) return { result: 'done', flushed, renewed: null };
    notices.cancelPending(); // the notice of an earlier upload would take the place of the change's own
    const renewed = Promise.all([renew(unitId), change.reload?.()]).then(([isComplete]) => isComplete);
    return { result: 'done', flushed, renewed };
  }

  /** For a request whose answer the app did not live to see; null: this one can be sent. */
  async function recheck<Reply>(unitId: number, change: Change<Reply>): Promise<ChangeOutcome | null> {
    if (!change.recheck || (await storage.getItem(sentKey)) !== String(unitId)) return null;
    const renewFirst = () => downloads.downloadInventory(unitId);
    const result = await change.recheck(unitId, renewFirst).catch(() => 'unsent' as const);
    if (result === 'unsent') return { result };
    await settle(change);
    if (result === 'done') return { result, flushed: 'none', renewed: Promise.resolve(true) };
    return result && { result, reply: null };
  }

  /** Call it once it is known what became of the request. */
  async function settle({ recheck }: Pick<Change<unknown>, 'recheck'>) {
    if (recheck) await storage.clearItem(sentKey);
  }

  const renew = (unitId: number) => downloads.downloadInventory(unitId, { afterChange: true });

  /** null: it has not been made. */
  async function findOut<Reply>(unitId: number, change: Change<Reply>): Promise<ChangeOutcome | null> {
    let renewed: Promise<boolean> | null = null;
    const made = await change.isMade?.(unitId, () => (renewed = renew(unitId))).catch(() => null);
    if (typeof made === 'boolean') await settle(change);
    if (made === false) return null;
    return made ? { result: 'done', flushed: 'none', renewed } : { result: 'unanswered' };
  }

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

  return { makeChange };
}

type Counted = ProductPlace & Counts;

/** Has one of the rows changed or gone? "Not counted" comes back from the service as 0. */
export function haveMoved(before: readonly Counted[], now: readonly Counted[]): boolean {
  const state = (row: Counted) =>
    `${placeKey(row)}/${row.caseInventoryCount ?? 0}/${row.eachInventoryCount ?? 0}`;
  const states = new Set(now.map(state));
  return before.some((row) => !states.has(state(row)));
}

/** `sources`: the rows that the products leave, as they were before the first try. */
export function moveChange(
  rows: readonly MoveProductRow[],
  target: number,
  sources: readonly Counted[],
): Change<unknown> {
  let before: ProductRow[] = [];
  return {
    request: (unitId) => async (dispatch) => {
      const read = await rowsOfMove(openDb(), unitId, rows, target).catch(() => null);
      if (!read) return { ok: false, data: null, reset: false };
      before = read;
      return dispatch(moveProductItem(rows, unitId, target));
    },
    apply: (_, unitId) => moveProducts(unitId, rows, target, before),
    download: 'awaited',
    needsCounts: rows.map(({ productId }) => productId),
    async recheck(unitId, renew) {
      const former = await readPlaces(openDb(), sources, unitId);
      if (!(await renew())) return 'unsent';
      return haveMoved(former, await readPlaces(openDb(), sources, unitId)) ? 'refused' : null;
    },
    isMade: async (unitId, renew) =>
      (await renew()) ? haveMoved(sources, await readPlaces(openDb(), sources, unitId)) : null,
  };
}

/**
 * `closedAt`: the time of the last closing, as the summary had it before the first try. Where that summary failed
 * (undefined), only a closing at the body's own time counts as this one.
 */
export const closingChange = (
  body: CloseInventoryBody,
  closedAt: string | null | undefined,
  loadSummary: () => Promise<InventorySummary | null>,
): Change<unknown> => ({
  request: () => callCloseInventoryApi(body),
  apply: (_, unitId) => removeInventory(unitId),
  download: 'awaited',
  reload: loadSummary,
  needsCounts: 'all',
  isForced: true,
  async recheck(unitId, renew) {
    const wasCounted = await holdsCounts(unitId);
    if (!(await renew())) return 'unsent';
    return wasCounted && !(await holdsCounts(unitId)) ? 'done' : null;
  },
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
});

/** Does the device hold counts that the service has confirmed? A closing leaves none. */
const holdsCounts = async (unitId: number): Promise<boolean> => {
  const sql = `SELECT 1 FROM product_details WHERE unitId = ? AND unixTimeStamp = 0 AND ${counted.sql} LIMIT 1`;
  return (await openDb().all(sql, [unitId])).length > 0;
};
