import { useState } from 'react';

import { PopUpMenu } from '#/components/layers/BottomSheet';
import { useConfirm } from '#/components/layers/Dialog';
import { openDb } from '#/offline/db';
import { countedProductsCount } from '#/offline/products';
import { removeProducts } from '#/offline/removal';
import type { ProductRow } from '#/offline/schema';
import { getFiscalId } from '#/session/fiscalWeek';
import { deleteProductItem } from '#/store/inventoryActions';
import { translate } from '#/texts';

import { changeInventory, requireSync } from '../../changeInventory';
import { removeItemsText } from '../../confirmTexts';
import { MoveProductTablet } from '../MoveProductTablet';

type Rows = readonly ProductRow[];
/**
 * Moves and deletes products of one level: the table's chosen rows, or one by its menu. `onDone` learns whether that has
 * left the level without products.
 */
export function useRowActions(onDone: (isEmptied: boolean) => void) {
  const [opened, setOpened] = useState<{ form: 'menu' | 'move'; rows: Rows } | null>(null);
  const confirm = useConfirm();
  const close = () => setOpened(null);

  async function finish([row]: Rows) {
    if (row) onDone((await countedProductsCount(openDb(), row.classificationId)).all === 0);
  }

  function move(rows: Rows) {
    if (requireSync()) setOpened({ form: 'move', rows });
  }

  async function remove(rows: Rows, isTable: boolean) {
    if (!(await confirm(removeItemsText(rows, rows[0]?.classificationName, getFiscalId() !== null, isTable))))
      return;
    const places = rows.map(({ productId, classificationId }) => ({ productId, classificationId }));
    const result = await changeInventory({
      request: (unitId) => deleteProductItem(places, unitId),
      apply: (_, unitId) => removeProducts(unitId, places),
      download: 'awaited',
      texts: { renewed: 'theItemHasBeenDeleted', refused: 'unableToDeleteItem' },
      offline: 'toast',
    });
    if (result === 'done') await finish(rows);
  }

  return {
    move,
    removeChosen: (rows: Rows) => void remove(rows, true),
    openMenu: (row: ProductRow) => setOpened({ form: 'menu', rows: [row] }),
    element:
      opened &&
      (opened.form === 'menu' ? (
        <PopUpMenu
          data={[
            { displayName: translate('Delete'), onPressAction: () => void remove(opened.rows, false) },
            { displayName: translate('Move'), onPressAction: () => move(opened.rows) },
          ]}
          onCancelPress={close}
        />
      ) : (
        <MoveProductTablet
          productsToMove={opened.rows}
          closeMoveItemModal={close}
          onMoved={() => void finish(opened.rows)}
        />
      )),
  };
}
