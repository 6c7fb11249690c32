import { ComponentProps } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { ProductFacts } from '#/components/products/ProductCells';
import { codesOf, picturedCodesOf } from '#/components/products/productCodes';
import { colors, FONT_FAMILY, textRegular, textSize } from '#/foundation/theme';
import { translate } from '#/texts';

import { deliveryDayOf, Line } from '../lines';

type LineFactsProps = Pick<ComponentProps<typeof ProductFacts>, 'marks' | 'onPress'> & {
  line: Omit<Line, 'temperatureValue' | 'temperatureScale'>;
  /** The whole line that says what was ordered or invoiced; an empty one is not rendered. */
  ordered: string;
  withPictures: boolean;
  withCustomerNumber?: boolean;
};

/** What is said of a line's product, in the editor and in the review. */
export function LineFacts({
  line,
  ordered,
  withPictures,
  withCustomerNumber = true,
  ...props
}: LineFactsProps) {
  const day = deliveryDayOf(line);
  const customerNumber = withCustomerNumber && line.offCatalog ? line.customerNumber : null;
  const facts = [
    ...(withPictures ? picturedCodesOf : codesOf)(line),
    { label: translate('custNumberHash'), text: customerNumber },
  ].filter(({ text }) => text);
  return (
    <ProductFacts name={line.productName ?? ''} facts={facts} {...props}>
      {day && (
        <View style={styles.delivery}>
          <View style={styles.dot} />
          <Text style={styles.fact}>{`${translate('DeliveryDate')} ${day.format('MM/DD/YYYY')}`}</Text>
        </View>
      )}
      {ordered ? <Text style={[styles.fact, styles.ordered]}>{ordered}</Text> : null}
    </ProductFacts>
  );
}

const styles = StyleSheet.create({
  delivery: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: colors.green },
  fact: { flexShrink: 1, ...textRegular(12) },
  ordered: { marginTop: 2, fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(14) },
});
