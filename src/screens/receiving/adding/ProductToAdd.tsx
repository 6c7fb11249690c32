/*
 * Renders one product row with its picture, facts and a counter for each unit that can be
 * received. The counters keep no value of their own: they show the quantities found on `row` and
 * report each change through `onChange`, after which the owner passes in a new row.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { openProductDetails } from '#/components/navigation';
import { ProductFacts, ProductPicture, ProductRow, QuantityRow } from '#/components/products/ProductCells';
import { picturedCodesOf } from '#/components/products/productCodes';
import { capOf } from '#/foundation/quantity';
import { colors } from '#/foundation/theme';
import { UnitKind, unitLabel } from '#/ordering/productRow';
import { useIsOnline } from '#/store/online';

import { CatalogPrice, ReceivedLabel, unitText } from '../productPieces';
import { hasEachCounter, Quantities, Selected } from './selection';

type ProductToAddProps = { row: Selected; onChange: (row: Selected, quantity: Quantities) => void };

/**
 * `memo` skips rows whose props are unchanged. That relies on a stable `onChange` and on a new
 * `row` object for each change of quantity; a row mutated in place would keep its old display.
 */
export const ProductToAdd = memo(function ProductToAdd({ row, onChange }: ProductToAddProps) {
  const openDetails = () => openProductDetails({ data: row });
  return (
    <View style={styles.row}>
      <ProductRow
        picture={<ProductPicture uri={row.imageName} onPress={openDetails} />}
        facts={
          <ProductFacts
            name={row.productDescription ?? ''}
            facts={picturedCodesOf(row)}
            onPress={openDetails}
          />
        }
        quantities={
          <>
            <ReceivedLabel />
            <UnitCounter row={row} unit="cs" onChange={onChange} />
            {hasEachCounter(row) && <UnitCounter row={row} unit="ea" onChange={onChange} />}
          </>
        }
      />
    </View>
  );
});

/**
 * Handles the case quantity for "cs" and the each quantity for any other unit. It is locked while
 * the device is offline.
 */
function UnitCounter({ row, unit, onChange }: ProductToAddProps & { unit: UnitKind }) {
  const isConnected = useIsOnline();
  const field = unit === 'cs' ? 'caseReceivedQuantity' : 'eachReceivedQuantity';
  return (
    <QuantityRow
      price={<CatalogPrice row={row} unit={unit} measure={unitLabel(row, unit)} />}
      counter={{
        name: `${row.productDescription ?? ''}, ${unitText(unit)}`,
        value: row[field],
        cap: capOf(row),
        isInventory: true,
        minusDisabledOnZero: true,
        // Reports just its own field, as the text that was typed. With 2 cases on the row, typing
        // 3 eaches sends the each quantity alone, and the owner merges it so that the 2 cases
        // stay.
        onChangeText: (text) => onChange(row, { [field]: text }),
        onPressCounter: (_, next) => onChange(row, { [field]: next }),
      }}
      locked={!isConnected}
    />
  );
}

const styles = StyleSheet.create({
  row: { marginHorizontal: 16, borderTopWidth: 1, borderTopColor: colors.grayScale1 },
});
