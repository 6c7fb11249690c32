import type { FiscalWeek, InventoryProduct, InventoryProductPage } from '#/api/inventory';
import type { Outcome } from '#/api/pipeline';
import { longTimeout } from '#/api/timeout';
import { logConsolesOnCrashlytics as log, recordError } from '#/foundation/analytics';
import { isTablet } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import {
  fetchProducts,
  fetchProductsOfAccounts,
  fetchUnitLocations,
  setDownsyncInProgress,
} from '#/store/inventoryActions';
import { accountIdsOf, asList, fiscalIdOf } from '#/store/read';
import { translate } from '#/texts';

import { announceChange } from '../db';
import { InventoryCopy, replaceInventory } from '../replaceInventory';
import { newStamp } from '../syncStamps';
import { placeKey, SentRow } from '../unsent';
import { confirmLeftRows, forgetOtherUnits, unsentByWeek, WeekCounts } from '../weeks';
import { Context, stampKey } from './context';
import type { Notices } from './notices';

type Download = {
  unitId: number;
  result: Promise<boolean>;
  /** Something changed at the service since it began: the pages received are outdated. */
  again: boolean;
  /** Rows confirmed since the first page was requested. */
  confirmed: SentRow[];
  /** The accounts and the week that its pages are requested for. */
  basis: string;
};

export function createDownloads(context: Context, notices: Notices) {
  const { db, store, storage, now, state, isConnected, unitNow, weekNow } = context;
  const { answered, enterUnit, answerTo, ensureAccounts } = context;
  let download: Download | null = null;

  /**
   * Downloads the current unit's inventory; returns whether it is complete and stored. A second call gets the first
   * one's promise. `afterChange` is for a caller that has just changed something at the service: pages already received
   * are requested again, and a download stays required until one completes.
   */
  function downloadInventory(unitId: number, { afterChange = false } = {}): Promise<boolean> {
    if (unitNow() !== unitId) return Promise.resolve(false);
    if (afterChange) void storage.clearItem(stampKey);
    if (download?.unitId !== unitId) {
      const started: Download = {
        unitId,
        again: false,
        confirmed: [],
        basis: '',
        result: Promise.resolve(false),
      };
      download = started;
      started.result = notices.asOneExchange(runDownload(started));
    } else if (afterChange) download.again = true;
    return download.result;
  }

  /** For a caller who has changed something at the service and on the device alike: a running download restarts. */
  function outdateDownload(unitId: number) {
    if (download?.unitId === unitId) download.again = true;
  }

  /** A running download may hold older counts for these rows. */
  function noteConfirmed(unitId: number, rows: readonly SentRow[]) {
    if (download?.unitId === unitId) download.confirmed.push(...rows);
  }

  /** For when the service has ordered a reset of the device's inventory. */
  async function renew(unitId: number) {
    if (unitNow() !== unitId) return;
    const isManual = state().manualSyncInProgress; // a manual sync reports its own result
    store.dispatch(setDownsyncInProgress(true));
    try {
      const isDone = await downloadInventory(unitId, { afterChange: true });
      if (!isDone && !isManual && unitNow() === unitId) toast.error(translate('dataSyncFailed'));
    } finally {
      store.dispatch(setDownsyncInProgress(false));
    }
  }

  async function runDownload(mine: Download): Promise<boolean> {
    let isComplete = false;
    try {
      await enterUnit();
      await db.all('SELECT 1'); // while another tab holds the database, fetched pages would go stale
      do {
        isComplete = false;
        mine.again = false;
        if (!(await answered(ensureAccounts()))) break; // without them the service answers with an empty inventory
        mine.confirmed = [];
        mine.basis = basisNow();
        const week = weekNow();
        const copy = await collect(mine);
        if (!copy) continue;
        const gone = await findGone(mine, week, copy.products);
        await replaceInventory(
          db,
          mine.unitId,
          { ...copy, week },
          {
            confirmed: mine.confirmed,
            isGone: (row) => gone.has(placeKey(row)) && answerTo(row, week) !== null,
            isWanted: () => isCurrent(mine),
          },
        );
        log('Products save in local DB completed - Dashboard');
        announceChange();
        if (!isCurrent(mine)) continue;
        if (gone.size) await dropFromOtherWeeks(mine.unitId, gone);
        await storage.storeItem(stampKey, newStamp(now()));
        isComplete = true;
      } while (mine.again && isWanted(mine));
      return isComplete;
    } catch (failure) {
      recordError(failure);
      return false;
    } finally {
      if (download === mine) download = null;
      if (!isComplete) notices.cancelPending();
    }
  }

  /**
   * Fetches the tree and the pages, one request at a time; null when one fails, the unit is left, or the download must
   * restart.
   */
  async function collect(mine: Download): Promise<InventoryCopy | null> {
    const { unitId } = mine;
    const tree = isConnected() ? await answered(store.dispatch(fetchUnitLocations(unitId))) : null;
    if (tree?.outdated) mine.again = true;
    if (!tree?.ok || !Array.isArray(tree.data)) {
      if (isTablet && state().manualSyncInProgress) log('Manual Sync Inventory locations fetch error');
      log('Inventory locations fetch error');
      return null;
    }
    log('Inventory locations fetched');
    const products = await allPages(mine, (page) => store.dispatch(fetchProducts(unitId, page)));
    return products && { locations: tree.data, products };
  }

  async function allPages(
    mine: Download,
    fetchPage: (page: number) => Promise<Outcome<InventoryProductPage>>,
  ): Promise<InventoryProduct[] | null> {
    const products: InventoryProduct[] = [];
    for (let page = 0; isCurrent(mine); page++) {
      const answer = await answered(fetchPage(page), longTimeout);
      if (answer?.outdated) mine.again = true; // requested under another sign-in
      if (!answer?.ok || !Array.isArray(answer.data.content)) return null;
      const { content, last } = answer.data;
      products.push(...content);
      if (last ?? content.length === 0) return isCurrent(mine) ? products : null;
    }
    return null;
  }

  /**
   * The keys of unsent rows that the service no longer has: its reply left them out, and so does its inventory. The
   * download alone doesn't prove that, since it also lacks the products of accounts that are not chosen, and a
   * deletion between two pages makes it skip a row. So the pages of all accounts are read once more.
   */
  async function findGone(
    mine: Download,
    week: FiscalWeek | null,
    products: readonly InventoryProduct[],
  ): Promise<Set<string>> {
    const gone = new Set((await unsentByWeek(db, mine.unitId, week)).flatMap(answeredRows).map(placeKey));
    if (gone.size) products.forEach((product) => gone.delete(placeKey(product)));
    if (!gone.size) return gone;

    const ofAllAccounts = await allPages(mine, (page) => fetchPageOfAll(mine.unitId, page, week));
    if (!ofAllAccounts) return new Set();
    ofAllAccounts.forEach((product) => gone.delete(placeKey(product)));
    return gone;
  }

  /** With the products of all accounts. */
  function fetchPageOfAll(unitId: number, page: number, week: FiscalWeek | null) {
    const selectedAccountIds = asList(store.getState().dashBoardReducer.accounts).map(
      ({ accountId }) => accountId,
    );
    return store.dispatch(
      fetchProductsOfAccounts(unitId, { selectedAccountIds }, page, undefined, week?.fiscalInventoryId),
    );
  }

  const answeredRows = ({ week, rows }: WeekCounts) => rows.filter((row) => answerTo(row, week) !== null);

  /**
   * A product leaves all open weeks at once. A count kept for one of them would stay unsent, and block every closing.
   */
  const dropFromOtherWeeks = (unitId: number, gone: ReadonlySet<string>) =>
    db.transaction(async (within) => {
      for (const counts of await unsentByWeek(within, unitId, null)) {
        const rows = answeredRows(counts).filter((row) => gone.has(placeKey(row)));
        if (rows.length) await confirmLeftRows(within, unitId, counts, rows);
      }
    });

  /** When accounts or week have changed, the download restarts. */
  function isCurrent(mine: Download): boolean {
    if (basisNow() !== mine.basis) mine.again = true;
    return !mine.again && isWanted(mine);
  }

  /**
   * Once another unit's download has begun, this one misses the rows confirmed since, even if the user is back in its
   * unit.
   */
  const isWanted = (mine: Download) => download === mine && unitNow() === mine.unitId;

  const basisNow = () => JSON.stringify([accountIdsOf(store.getState(), true), fiscalIdOf(store.getState())]);

  /** Was the unit's download never completed, or has the service ordered a reset? */
  async function needsDownload(unitId: number): Promise<boolean> {
    await enterUnit();
    if ((await storage.getItem(stampKey)) === null) return true;
    return !(
      await db.all('SELECT 1 FROM location_details WHERE unitId = ? LIMIT 1', [unitId]).catch(() => [0])
    ).length;
  }

  /** Deletes other units' rows, but only when none of them is unsent. Returns whether they were deleted. */
  async function dropOtherUnits(unitId: number): Promise<boolean> {
    await enterUnit();
    return db
      .transaction(async (within) => {
        const unsent = 'SELECT 1 FROM product_details WHERE unitId <> ? AND unixTimeStamp <> 0 LIMIT 1';
        if ((await within.all(unsent, [unitId])).length) return false;
        await within.run('DELETE FROM product_details WHERE unitId <> ?', [unitId]);
        await within.run('DELETE FROM location_details WHERE unitId <> ?', [unitId]);
        await forgetOtherUnits(within, unitId);
        return true;
      })
      .catch(() => false);
  }

  return {
    downloadInventory,
    fetchPageOfAll,
    outdateDownload,
    noteConfirmed,
    renew,
    needsDownload,
    dropOtherUnits,
  };
}

export type Downloads = ReturnType<typeof createDownloads>;
