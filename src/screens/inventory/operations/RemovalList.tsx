/*
 * Lays out the list of rows, the save bar and the banners for a removal, while the caller decides
 * how a product and its counters are arranged. The `removal` object supplies the rows, the paging
 * and the edits. The right to take inventory governs both the counters and the bar, so they appear
 * or vanish together.
 */
import { ReactElement, ReactNode } from 'react';
import { StyleSheet } from 'react-native';

import { FieldList } from '#/components/fields/FieldList';
import type { ProductRow } from '#/offline/schema';
import { placeKey } from '#/offline/unsent';
import { useRights } from '#/session/rights';

import { InventoryBanners } from '../InventoryBanners';
import { ProductCard } from '../products/ProductCard';
import { NoProducts } from '../products/ProductList';
import { pathTitle } from '../search/searchGroups';
import { RemovalButtons, RemovalCounts } from './RemovalCounts';
import type { Removal } from './useRemoval';

type RemovalListProps = {
  removal: Removal;
  /** Arranges a product and its counters. */
  renderProduct: (row: ProductRow, counts: ReactNode) => ReactElement;
};

/** The body of a removal screen: a product is listed once for each level that holds it. */
export function RemovalList({ removal, renderProduct }: RemovalListProps) {
  // Taken apart because the counters and the buttons each receive only the members they use.
  const { rows, amountOf, isListUpdated, edit, more, save } = removal;
  // Without this right `renderProduct` gets `false` in place of the counters, which React draws as
  // nothing, so callers can insert `counts` without checking it.
  const mayCount = useRights()('TAKE_INVENTORY');
  // Rows are keyed by place, because one product may be listed for several levels. `more` is
  // called once the end is within half a visible list length.
  return (
    <>
      <FieldList
        data={rows}
        keyExtractor={placeKey}
        renderItem={({ item: row }) => (
          <ProductCard path={pathTitle(row, null)}>
            {renderProduct(row, mayCount && <RemovalCounts {...{ row, amountOf, edit }} />)}
          </ProductCard>
        )}
        ListEmptyComponent={NoProducts}
        onEndReached={more}
        onEndReachedThreshold={0.5}
        insetBottom={false}
        contentContainerStyle={styles.content}
      />
      {mayCount && <RemovalButtons {...{ isListUpdated, save }} />}
      <InventoryBanners />
    </>
  );
}

const styles = StyleSheet.create({ content: { paddingTop: 16, paddingBottom: 8 } });
