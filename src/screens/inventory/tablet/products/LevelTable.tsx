import { inputFocusRegistry } from '#/components/quantities/inputFocusRegistry';
import { pause } from '#/foundation/pause';
import { storeSequence } from '#/offline/products';
import type { ProductRow } from '#/offline/schema';
import { scheduleUpload } from '#/offline/sync/sync';
import { useRights } from '#/session/rights';

import type { ProductRows } from '../../products/useProductRows';
import type { ColumnKey } from './columns';
import { ProductsTableView } from './ProductsTableView';
import { ChoiceBox, SelectionBar } from './TableHead';

type LevelTableProps = {
  products: ProductRows;
  columnKeys: readonly ColumnKey[];
  canDrag: boolean;
  onProductMove: (rows: readonly ProductRow[]) => void;
  onProductDelete: (rows: readonly ProductRow[]) => void;
};

/** The table of the open level's products. */
export function LevelTable({
  products,
  columnKeys,
  canDrag,
  onProductMove,
  onProductDelete,
}: LevelTableProps) {
  const { rows, total, chosen, tab, text } = products;
  const may = useRights();
  const mayArrange = may('TAKE_INVENTORY') || may('MANAGE_INVENTORY_LIST');
  const chooseAll = closingKeypad(products.chooseAll);
  const chooseNone = closingKeypad(products.chooseNone);
  // A selected row may have left the tab since: rows that are not shown are never moved or deleted.
  const selected = rows.filter(({ productId }) => chosen.has(productId));

  async function onDragEnd(arranged: readonly ProductRow[]) {
    await storeSequence(arranged, tab !== 1 || text !== '');
    scheduleUpload();
    products.sort(1);
    await pause(readingTime);
  }

  return (
    <ProductsTableView
      key={`${tab} ${text}`}
      mode="taking"
      {...{ rows, chosen, columnKeys }}
      isLoaded={products.counts !== null}
      counting={products}
      hasGrips={canDrag && mayArrange}
      onDragEnd={onDragEnd}
      selectProd={products.toggle}
      choiceBox={<ChoiceBox checked={false} disabled={!rows.length} onPress={chooseAll} />}
      selectionBar={
        selected.length > 0 && (
          <SelectionBar
            count={selected.length}
            onClear={chooseNone}
            onSelectAll={selected.length < total ? chooseAll : undefined}
            onMove={() => onProductMove(selected)}
            onDelete={() => onProductDelete(selected)}
          />
        )
      }
    />
  );
}

/** On a device a press leaves the keypad open. */
const closingKeypad = (choose: () => void) => () => {
  inputFocusRegistry.done();
  choose();
};

/** Until the new order has been read back, the dropped row would jump to its former place. */
const readingTime = 500;
