import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';

import { useTapCover } from '#/components/layers/TapCover';
import type { StackParams } from '#/components/navigation';
import { useBusy } from '#/components/useBusy';
import { useGoBack } from '#/components/useGoBack';
import { colors, textRegular } from '#/foundation/theme';
import { translate } from '#/texts';

import { useOpening } from '../loader';
import { FootButton, InventoryScreen } from '../InventoryScreen';
import { assignItems, UNASSIGNED } from '../operations/assignItems';
import { InventorySearchBox } from '../search/InventorySearchBox';
import { LineLink, ListLine } from './ListHead';
import { ProductList } from './ProductList';
import { phoneRules, useProductRows } from './useProductRows';

/** Chooses products of Unassigned for a location, area or place. */
export function AssignItems({ item }: StackParams['Products']) {
  const goBack = useGoBack();
  const { run } = useBusy();
  const isOpened = useOpening();
  const products = useProductRows(UNASSIGNED, phoneRules.unassigned);
  const { rows, chosen, toggle, selectAll, search, clear } = products;
  const [isFiltered, setIsFiltered] = useState(false);
  if (isFiltered && !chosen.size) setIsFiltered(false);
  useTapCover(isFiltered);
  const [turns, setTurns] = useState(0); // of "Select All" into "Clear All" and back
  useTapCover(turns);

  async function assign() {
    const result = await assignItems([...chosen], item.classificationId);
    if (result !== 'unsent') goBack();
  }

  const number = `(${chosen.size})`;
  return (
    <InventoryScreen headerText={translate('AddUnassignedItem')} goBack={goBack}>
      {isOpened && (
        <ProductList
          products={products}
          rows={isFiltered ? rows.filter(({ productId }) => chosen.has(productId)) : rows}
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
                    onPress={() => {
                      selectAll();
                      setTurns(turns + 1);
                    }}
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
      <FootButton
        text={translate(item.classificationName ? 'ADDITEMS' : 'Done')}
        disabled={!chosen.size}
        onPress={() => void run(assign)}
      />
    </InventoryScreen>
  );
}

const styles = StyleSheet.create({
  note: { paddingHorizontal: 16, paddingBottom: 12, ...textRegular(14, colors.grayScale3) },
});
