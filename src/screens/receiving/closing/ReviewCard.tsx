import { memo, useSyncExternalStore } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { ReviewProduct } from '#/api/receipts';
import type { Position } from '#/components/quantities/inputFocusRegistry';
import { openProductDetails } from '#/components/navigation';
import { ProductPicture, ProductRow, QuantityRow } from '#/components/products/ProductCells';
import type { Atom } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { capOf, numberOf, Quantity } from '#/foundation/quantity';
import { colors, FONT_FAMILY, normalize, textBold, textSize } from '#/foundation/theme';
import type { Login } from '#/offline/counts';
import type { UnitKind } from '#/ordering/productRow';
import { titled, translate } from '#/texts';

import { LineFacts } from '../editor/cards/LineFacts';
import { documentQuantities, itemOf } from '../editor/lines';
import { CatalogPrice, unitText } from '../productPieces';
import { countedUnits, countKey, Counts, isOverPlaced, locationsOf, netQuantity } from './closing';

type ReviewCardProps = { row: ReviewProduct; index: number; counts: Atom<Counts>; login: Login };

/** One product with its locations. Phones show the product once, tablets in each location's block. */
export const ReviewCard = memo(function ReviewCard({ row, index, counts, login }: ReviewCardProps) {
  const openDetails = () => openProductDetails({ data: row });
  const quantities = documentQuantities(row, '');
  const product = {
    picture: <ProductPicture uri={row.productImageUrl} onPress={openDetails} />,
    facts: (
      <LineFacts
        line={row}
        ordered={quantities && `${titled('OrderedQTY')}: ${quantities}`}
        withPictures
        withCustomerNumber={isTablet}
        onPress={openDetails}
      />
    ),
  };
  return (
    <View style={styles.card}>
      <NetQuantities row={row} />
      {!isTablet && (
        <View style={styles.inset}>
          <ProductRow {...product} />
        </View>
      )}
      {locationsOf(row).map(({ classificationId, hierarchyString }, place) => {
        const counters = (
          <>
            <Text style={styles.countLabel}>{`${titled('inventoryCount')}:`}</Text>
            {countedUnits(row, login).map((unit, column) => (
              <LocationCounter
                key={unit}
                {...{ row, unit, classificationId, counts }}
                path={hierarchyString ?? ''}
                position={[index, 2 * place + column]}
              />
            ))}
          </>
        );
        return (
          <View key={classificationId}>
            <Text style={styles.location}>{hierarchyString}</Text>
            <View style={[styles.inset, !isTablet && styles.counters]}>
              {isTablet ? <ProductRow {...product} quantities={counters} /> : counters}
            </View>
          </View>
        );
      })}
    </View>
  );
});

function NetQuantities({ row }: { row: ReviewProduct }) {
  const label = translate('quantityToAddToInventory');
  const units = (['cs', 'ea'] as const).filter((unit) => netQuantity(row, unit) !== 0);
  return (
    <View style={styles.head}>
      <Text style={styles.headLabel}>{isTablet ? `${label.toUpperCase()}:` : label}</Text>
      <Text style={styles.net}>
        {units.map((unit, index) => (
          <Text key={unit}>
            {index > 0 && (isTablet ? ' / ' : '  /  ')}
            {netQuantity(row, unit)}
            <Text
              style={!isTablet && styles.measure}
            >{` ${itemOf(row, unit)?.receivedUnitOfMeasure ?? ''}`}</Text>
          </Text>
        ))}
      </Text>
    </View>
  );
}

type LocationCounterProps = Pick<ReviewCardProps, 'row' | 'counts'> & {
  unit: UnitKind;
  classificationId: number;
  path: string;
  position: Position;
};

function LocationCounter({ row, unit, classificationId, counts, path, position }: LocationCounterProps) {
  const key = countKey(row, classificationId, unit);
  const value = useSyncExternalStore(counts.subscribe, () => counts.get()[key] ?? 0);
  const isOver = useSyncExternalStore(
    counts.subscribe,
    () => numberOf(counts.get()[key]) > 0 && isOverPlaced(row, unit, counts.get()),
  );
  const setCount = (count: Quantity) => counts.set({ ...counts.get(), [key]: count || 0 });
  return (
    <QuantityRow
      price={<CatalogPrice row={row} unit={unit} measure={itemOf(row, unit)?.unitOfMeasure} />}
      counter={{
        name: `${row.productName ?? ''}, ${path}, ${unitText(unit)}`,
        ...{ value, position },
        cap: capOf(row),
        isInventory: true,
        minusDisabledOnZero: true,
        showZeroAsMin: true,
        showErrorBorder: isOver,
        onChangeText: setCount,
        onPressCounter: (_, next) => setCount(next),
      }}
      locked={netQuantity(row, unit) === 0}
    />
  );
}

const styles = StyleSheet.create({
  card: {
    marginBottom: 12,
    borderWidth: 1,
    borderColor: colors.borderGray,
    borderRadius: normalize(8),
    overflow: 'hidden',
    backgroundColor: colors.white,
  },
  head: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    justifyContent: isTablet ? 'flex-start' : 'space-between',
    columnGap: 12,
    padding: 12,
    backgroundColor: colors.highlight,
  },
  headLabel: textBold(13),
  net: textBold(17),
  measure: { fontFamily: FONT_FAMILY.LatoRegular, fontSize: textSize(13) },
  inset: { paddingHorizontal: 12 },
  location: {
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderTopWidth: 1,
    borderTopColor: colors.borderGray,
    ...textBold(14),
    backgroundColor: colors.grayBlueShed,
  },
  counters: { gap: 8, paddingTop: 8, paddingBottom: 12 },
  countLabel: { textAlign: 'right', ...textBold(12, colors.grayScale3) },
});
