/*
 * Small pieces that show a product while receiving: the name of a unit, its catalog price and the
 * label above the counters. They keep no state and work from their arguments alone.
 */
import { StyleSheet, Text } from 'react-native';

import type { CatalogProduct } from '#/api/products';
import { PriceLine } from '#/components/products/ProductCells';
import { colors, textBold } from '#/foundation/theme';
import type { UnitKind } from '#/ordering/productRow';
import { currencyFormat } from '#/session/prices';
import { titled, translate } from '#/texts';

/** The short name of a unit, with which the name of its counter ends. */
export const unitText = (unit: UnitKind) => translate(unit === 'cs' ? 'UnitOfMeasureCS' : 'UnitOfMeasureEA');

type CatalogPriceProps = {
  row: Partial<Pick<CatalogProduct, 'pricesNotAvailable' | 'casePrice' | 'eachPrice'>>;
  /**
   * Chooses between the case and the each price; the text shown beside the price is `measure`.
   */
  unit: UnitKind;
  measure: string | null | undefined;
};

export function CatalogPrice({ row, unit, measure }: CatalogPriceProps) {
  // `pricesNotAvailable` wins over a price that is present. A price of 0 is still formatted as an
  // amount, since only null and undefined lead to the "NA" text.
  const price = row.pricesNotAvailable ? null : unit === 'cs' ? row.casePrice : row.eachPrice;
  const text = price == null ? null : currencyFormat(price, true);
  return <PriceLine price={text} unit={measure} missing={translate('NA')} />;
}

/** Shown above the counters of a product. */
export const ReceivedLabel = () => <Text style={styles.received}>{`${titled('ReceivedQty')}: `}</Text>;

const styles = StyleSheet.create({
  received: { textAlign: 'right', ...textBold(12, colors.grayScale3) },
});
