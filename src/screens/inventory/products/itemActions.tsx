import { useState } from 'react';

import { PopUpMenu } from '#/components/layers/BottomSheet';
import { useConfirm } from '#/components/layers/Dialog';
import { navigation } from '#/components/navigation';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { removeProducts } from '#/offline/removal';
import type { ProductRow } from '#/offline/schema';
import { flushCounts } from '#/offline/sync/sync';
import { getFiscalId } from '#/session/fiscalWeek';
import { deleteProductItem } from '#/store/inventoryActions';
import { translate } from '#/texts';

import {
  changeInventory,
  ChangeLines,
  ChangeResult,
  requireConnection,
  requireService,
  requireSync,
} from '../changeInventory';
import { removeItemsText } from '../confirmTexts';

type Options = {
  /** Whether the user waits for the inventory to be downloaded again. */
  download: 'awaited' | 'behind';
  /**
   * How a deletion is refused without a connection. With the toast, "sync is off" is only shown after the confirmation.
   */
  offline?: 'banner' | 'toast';
  lines?: ChangeLines & { moved?: string };
  /** After a move, asks the inventory's home for a manual sync. */
  syncsAfterMove?: boolean;
  /** After the service was asked to delete an item. */
  onAnswer?: (result: ChangeResult) => void;
};

const listLines = { done: ['Delete product after delete product success'] };

/** The menu of a product on phones: move it to another level, or delete it. */
export function useItemActions(options: Options) {
  const { download, offline = 'banner', syncsAfterMove, onAnswer } = options;
  const lines: Options['lines'] = options.lines ?? listLines;
  const [chosen, setChosen] = useState<ProductRow | null>(null);
  const confirm = useConfirm();

  function move(productDetails: ProductRow) {
    if (!requireSync()) return;
    void flushCounts();
    navigation.navigate('MoveProduct', { productDetails, syncsAfterMove });
    if (lines?.moved) logConsolesOnCrashlytics(lines.moved);
  }

  async function remove(row: ProductRow) {
    if (!(offline === 'toast' ? requireConnection() : requireService('banner'))) return;
    if (!(await confirm(removeItemsText([row], row.classificationName, getFiscalId() !== null)))) return;
    const { productId, classificationId } = row;
    const result = await changeInventory({
      request: (unitId) => deleteProductItem({ productId, classificationId }, unitId),
      apply: (_, unitId) => removeProducts(unitId, [row]),
      download,
      texts: { done: 'ItemHasBeenRemoved', refused: 'unableToDeleteItem' },
      offline: 'toast',
      lines,
    });
    if (result !== 'unsent') onAnswer?.(result);
  }

  return {
    openMenu: setChosen,
    element: chosen && (
      <PopUpMenu
        data={[
          { displayName: translate('MoveItem'), onPressAction: () => move(chosen) },
          { displayName: translate('DeleteItem'), onPressAction: () => void remove(chosen) },
        ]}
        onCancelPress={() => setChosen(null)}
      />
    ),
  };
}
