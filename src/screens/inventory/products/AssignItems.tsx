import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Button } from '#/components/controls/Button';
import { Header } from '#/components/frames/Header';
import type { StackParams } from '#/components/navigation';
import { useBusy } from '#/components/useBusy';
import { useGoBack } from '#/components/useGoBack';
import { colors, textRegular } from '#/foundation/theme';
import { translate } from '#/texts';

import { BannerRoom } from '../BannerRoom';
import { useOpening } from '../loader';
import { InventoryBanners } from '../InventoryBanners';
import { assignItems, UNASSIGNED } from '../operations/assignItems';
import { InventorySearchBox } from '../search/InventorySearchBox';
import { LineLink, ListLine } from './ListHead';
import { ProductList } from './ProductList';
import { phoneRules, useProductRows } from './useProductRows';

/** Chooses products of Unassigned for a location, area or place. */
export function AssignItems({ item, isTakingInventory }: StackParams['Products']) {
  const goBack = useGoBack();
  const { run } = useBusy();
  const { bottom } = useSafeAreaInsets();
  const isOpened = useOpening();
  const products = useProductRows(UNASSIGNED, phoneRules.unassigned);
  const { rows, chosen, toggle, selectAll, search, clear } = products;
  const [isFiltered, setIsFiltered] = useState(false);
  if (isFiltered && !chosen.size) setIsFiltered(false);

  async function assign() {
    const result = await assignItems([...chosen], item.classificationId);
    if (result !== 'unsent') goBack();
  }

  const number = `(${chosen.size})`;
  return (
    <View style={styles.page}>
      <Header headerText={translate('AddUnassignedItem')} showBack goBack={goBack} />
      <BannerRoom />
      {isOpened && (
        <ProductList
          products={products}
          rows={isFiltered ? rows.filter(({ productId }) => chosen.has(productId)) : rows}
          isTakingInventory={isTakingInventory}
          onToggle={toggle}
          pagesByScrolling={!isFiltered}
          search={(offset) => <InventorySearchBox floating={offset} onSearch={search} onClear={clear} />}
          header={
            <>
              <ListLine
                left={
                  <LineLink
                    text={[translate(chosen.size ? 'ClearAll' : 'SelectAll'), isFiltered && number]
                      .filter(Boolean)
                      .join(' ')}
                    onPress={selectAll}
                  />
                }
                right={
                  <LineLink
                    text={isFiltered ? translate('ViewAll') : `${translate('Selected')} ${number}`}
                    disabled={!chosen.size}
                    onPress={() => setIsFiltered(!isFiltered)}
                  />
                }
              />
              {!isFiltered && <Text style={styles.note}>{translate('selectItemsYouWantToUnAssign')}</Text>}
            </>
          }
        />
      )}
      <View style={[styles.done, { paddingBottom: bottom + 8 }]}>
        <Button
          buttonText={translate(item.classificationName ? 'ADDITEMS' : 'Done')}
          disabled={!chosen.size}
          onButtonPress={() => void run(assign)}
        />
      </View>
      <InventoryBanners />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.screenBackground },
  note: { paddingHorizontal: 16, paddingBottom: 12, ...textRegular(14, colors.grayScale3) },
  done: {
    padding: 8,
    borderTopWidth: 1,
    borderTopColor: colors.grayScale1,
    backgroundColor: colors.white,
  },
});
