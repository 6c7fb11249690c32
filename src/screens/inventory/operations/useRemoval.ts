import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';

import { toastFailure } from '#/api/toastFailure';
import { showHome } from '#/components/navigation';
import { useBusy } from '#/components/useBusy';
import { useGoBack } from '#/components/useGoBack';
import { useStableCallback } from '#/foundation/atom';
import { toast } from '#/foundation/messages';
import { addExactly } from '#/foundation/quantity';
import { countColumns, CountEdit } from '#/offline/counts';
import { openDb } from '#/offline/db';
import { useStored } from '#/offline/useStored';
import { CountKind, pageSize, searchAllProducts } from '#/offline/products';
import type { ProductRow } from '#/offline/schema';
import { confirmCounts, flushCounts, unconfirmedRows } from '#/offline/sync/sync';
import { countsWritten, recordRemoval } from '#/offline/recordCount';
import { placeKey } from '#/offline/unsent';
import { isInventoryRemoving } from '#/store/inventoryActions';
import { store } from '#/store/store';
import { translate } from '#/texts';

import { withLoader } from '../loader';
import { rowKeeper } from '../products/useEdits';
import { isQuantity, nextQuantity, Quantities, quantityKey } from './quantities';

const kinds = ['cs', 'ea'] as const;

/** Takes used stock off the counts of what a text finds. `data` is shown until the device has been read. */
export function useRemoval(searchText: string, data: readonly ProductRow[] = []) {
  const goBack = useGoBack();
  const [wanted, setWanted] = useState(pageSize);
  const [quantities, setQuantities] = useState<Quantities>({});
  /** What an earlier save already subtracted on the device before its upload failed. */
  const [written, setWritten] = useState<Quantities>({});
  const { run } = useBusy();

  useEffect(() => {
    store.dispatch(isInventoryRemoving(true));
    return () => void store.dispatch(isInventoryRemoving(false));
  }, []);

  const [keepUnchanged] = useState(rowKeeper);
  const stored = useStored(async () => {
    await countsWritten();
    return keepUnchanged(await searchAllProducts(openDb(), 1, searchText, wanted));
  }, [searchText, wanted]);
  const rows: readonly ProductRow[] = stored ?? data;

  /** The count from before the removal, and how much of it goes: never more, also when a download lowers it. */
  function amountOf(row: ProductRow, kind: CountKind) {
    const key = quantityKey(row, kind);
    const done = written[key] ?? 0;
    const count = addExactly(row[countColumns[kind]] ?? 0, done);
    return { key, done, count, quantity: Math.min(quantities[key] ?? 0, count) };
  }
  const lines = rows
    .flatMap((row) => kinds.map((kind) => ({ row, kind, ...amountOf(row, kind) })))
    .filter(({ quantity, done }) => quantity > 0 || done > 0);

  async function writeAndSend() {
    const differences = lines.map((line) => ({ ...line, quantity: addExactly(line.quantity, -line.done) }));
    if (!(await recordRemoval(differences))) return 'failed';
    setWritten({ ...written, ...Object.fromEntries(lines.map(({ key, quantity }) => [key, quantity])) });
    const flushed = await flushCounts();
    if (flushed !== 'unconfirmed') return flushed;
    return (await haveArrived()) ? 'sent' : confirmCounts();
  }

  /** The service's reply may have left out only other products, such as deleted ones. */
  async function haveArrived() {
    const removed = new Set(lines.map(({ row }) => placeKey(row)));
    const waiting = await unconfirmedRows().catch(() => null);
    return waiting?.every((row) => !removed.has(placeKey(row))) ?? false;
  }

  async function save(then: 'next' | 'finish') {
    Keyboard.dismiss();
    const flushed = await withLoader(writeAndSend);
    // With `none`, an upload that was already running has sent the rows.
    const hasArrived = flushed === 'sent' || flushed === 'none';
    if (hasArrived || flushed === 'offline' || flushed === 'off') {
      if (hasArrived) toast.success(translate('theInventoryHasBeenUdpated'));
      return then === 'next' ? goBack() : finish();
    }
    if (flushed !== 'closed') toastFailure();
  }

  const edit = useStableCallback((row: ProductRow, kind: CountKind, change: CountEdit): boolean => {
    if (!isQuantity(change)) return false;
    const { key, count } = amountOf(row, kind);
    setQuantities((now) => ({ ...now, [key]: nextQuantity(Math.min(now[key] ?? 0, count), change, count) }));
    return true;
  });

  return {
    rows,
    amountOf,
    /** Is there anything to remove, or to take back? */
    isListUpdated: lines.length > 0,
    edit,
    more: () => void (searchText && rows.length >= wanted && setWanted(wanted + pageSize)),
    save: (then: 'next' | 'finish') => void run(() => save(then)),
    /** Back to the search, which resets for the next item. */
    goBack,
    finish,
  };
}
export type Removal = ReturnType<typeof useRemoval>;

const finish = () => showHome('InventoryHome');
