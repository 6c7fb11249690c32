import { RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useRef, useState } from 'react';

import { PopUpMenu } from '#/components/layers/BottomSheet';
import type { StackParams } from '#/components/navigation';
import { useBusy } from '#/components/useBusy';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { flushCounts } from '#/offline/sync/sync';
import { useRights } from '#/session/rights';
import { itemsInsideLine } from '#/texts/countText';

import { AssignItems } from './AssignItems';
import { finishCounting, useOpening } from '../loader';
import { InventoryScreen } from '../InventoryScreen';
import { offCatalogEntry } from '../operations/AddOffCatalogItem';
import { InventorySearchBox } from '../search/InventorySearchBox';
import { useItemActions } from './itemActions';
import { CountTabs, LineText, ListLine, SortLink } from './ListHead';
import { ProductList } from './ProductList';
import { nameOf, useLevelPath } from '../levels/useLevelPath';
import { phoneRules, useProductRows } from './useProductRows';

type Params = StackParams['Products'];

/** The products of Unassigned, to count or to assign them; or what a search hands over: a group, or one product. */
export function Products() {
  const { params } = useRoute<RouteProp<StackParams, 'Products'>>();
  return params.isMovingFromUnassigned ? <AssignItems {...params} /> : <LevelProducts {...params} />;
}

function LevelProducts({ id, item, productData, searchedText, ...params }: Params) {
  const isGroup = params.fromAreaPlaceSearch === true || productData !== undefined;
  const navigation = useNavigation();
  const may = useRights();
  const { leave } = useLevelPath();
  const isOpened = useOpening();
  const { run } = useBusy();
  const [isAdding, setIsAdding] = useState(false);
  const products = useProductRows(id, {
    ...phoneRules[isGroup ? 'group' : 'unassigned'],
    productId: productData?.[0].productId,
  });
  const { rows, tab, counts, order, selectTab, sort, search, clear } = products;

  const uploadsFirst = useRef(false);
  const { openMenu, element } = useItemActions({
    download: 'awaited',
    onAnswer(result) {
      uploadsFirst.current = result === 'refused';
      if (result === 'done') void flushCounts();
    },
  });

  async function back() {
    logConsolesOnCrashlytics('On back Pressed - products screen');
    if (uploadsFirst.current) {
      uploadsFirst.current = false;
      return void flushCounts();
    }
    await finishCounting();
    navigation.goBack();
    if (!isGroup) leave();
  }

  const count = <LineText>{itemsInsideLine(rows.length)}</LineText>;
  return (
    <InventoryScreen
      headerText={nameOf(item)}
      goBack={() => void run(back)}
      showPlus={!isGroup && (may('MANAGE_INVENTORY_LIST') || may('MANAGE_OFF_CATALOG_ITEMS'))}
      onPressPlus={() => setIsAdding(true)}
    >
      {isOpened && (
        <ProductList
          products={products}
          onMore={may('MANAGE_INVENTORY_LIST') ? openMenu : undefined}
          pagesByScrolling
          search={(offset) => (
            <InventorySearchBox
              floating={offset}
              onSearch={search}
              onClear={clear}
              initialText={searchedText}
            />
          )}
          header={
            isGroup ? (
              <ListLine right={count} />
            ) : (
              <>
                <CountTabs {...{ tab, counts, selectTab }} />
                <ListLine right={<SortLink {...{ tab, order, sort }} count={rows.length} />} />
              </>
            )
          }
        />
      )}
      {isAdding && (
        <PopUpMenu
          data={may('MANAGE_OFF_CATALOG_ITEMS') ? [offCatalogEntry(item)] : []}
          onCancelPress={() => setIsAdding(false)}
        />
      )}
      {element}
    </InventoryScreen>
  );
}
