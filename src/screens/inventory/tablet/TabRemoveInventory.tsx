import { RouteProp, useRoute } from '@react-navigation/native';
import { StyleSheet } from 'react-native';

import { FieldList } from '#/components/fields/FieldList';
import { TabHeader } from '#/components/frames/TabHeader';
import { TabletFrame } from '#/components/frames/TabletFrame';
import type { StackParams } from '#/components/navigation';
import { placeKey } from '#/offline/unsent';
import { translate } from '#/texts';

import { InventoryBanners } from '../InventoryBanners';
import { RemovalButtons, RemovalCounts } from '../operations/RemovalCounts';
import { useRemoval } from '../operations/useRemoval';
import { ProductCard } from '../products/ProductCard';
import { ProductInfo } from '../products/ProductInfo';
import { NoProducts } from '../products/ProductList';
import { pathTitle } from '../search/searchGroups';

const icons = { sku: 'Hash', packDescription: 'Bag', brandName: 'Tag' } as const;

/** Takes used stock off the count on tablets: a product is listed once for each level that holds it. */
export function TabRemoveInventory() {
  const { data, searchText } = useRoute<RouteProp<StackParams, 'TabRemoveInventory'>>().params;
  const { rows, amountOf, isListUpdated, edit, more, save, goBack, finish } = useRemoval(searchText, data);
  return (
    <TabletFrame accountHide="action" acknowledge={false} offlineText="noInternet">
      <TabHeader
        isSecondBar
        hideCartView
        headerText={translate('removeInventory')}
        showBack
        goBack={goBack}
        showCross
        onPressCross={finish}
      />
      <FieldList
        data={rows}
        keyExtractor={placeKey}
        renderItem={({ item: row }) => (
          <ProductCard path={pathTitle(row, null)}>
            <ProductInfo
              {...{ row, icons }}
              size={128}
              quantities={<RemovalCounts {...{ row, amountOf, edit }} />}
            />
          </ProductCard>
        )}
        ListEmptyComponent={NoProducts}
        initialNumToRender={4}
        onEndReached={more}
        onEndReachedThreshold={0.5}
        insetBottom={false}
        contentContainerStyle={styles.content}
      />
      <RemovalButtons {...{ isListUpdated, save }} />
      <InventoryBanners />
    </TabletFrame>
  );
}

const styles = StyleSheet.create({ content: { paddingTop: 16, paddingBottom: 8 } });
