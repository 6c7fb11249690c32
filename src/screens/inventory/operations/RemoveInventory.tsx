import { RouteProp, useRoute } from '@react-navigation/native';
import { StyleSheet } from 'react-native';

import { FieldList } from '#/components/fields/FieldList';
import { FormFrame } from '#/components/fields/FormFrame';
import type { StackParams } from '#/components/navigation';
import { placeKey } from '#/offline/unsent';
import { translate } from '#/texts';

import { BannerRoom } from '../BannerRoom';
import { InventoryBanners } from '../InventoryBanners';
import { ProductCard } from '../products/ProductCard';
import { ProductInfo } from '../products/ProductInfo';
import { NoProducts } from '../products/ProductList';
import { pathTitle } from '../search/searchGroups';
import { RemovalButtons, RemovalCounts } from './RemovalCounts';
import { useRemoval } from './useRemoval';

/** Takes used stock off the count on phones: a product is listed once for each level that holds it. */
export function RemoveInventory() {
  const { data, searchText } = useRoute<RouteProp<StackParams, 'RemoveInventory'>>().params;
  const { rows, amountOf, isListUpdated, edit, more, save, goBack, finish } = useRemoval(searchText, data);
  return (
    <FormFrame title={translate('removeInventory')} onClose={finish} header={{ showBack: true, goBack }}>
      <BannerRoom />
      <FieldList
        data={rows}
        keyExtractor={placeKey}
        renderItem={({ item: row }) => (
          <ProductCard path={pathTitle(row, null)}>
            <ProductInfo row={row} />
            <RemovalCounts {...{ row, amountOf, edit }} />
          </ProductCard>
        )}
        ListEmptyComponent={NoProducts}
        onEndReached={more}
        onEndReachedThreshold={0.5}
        insetBottom={false}
        contentContainerStyle={styles.content}
      />
      <RemovalButtons {...{ isListUpdated, save }} />
      <InventoryBanners />
    </FormFrame>
  );
}

const styles = StyleSheet.create({ content: { paddingTop: 16, paddingBottom: 8 } });
