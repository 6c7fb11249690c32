/*
 * Sets an order line beside its replacement and saves the exchange with a reason. Submitting the
 * search opens `OaReplaceProducts` with the line and the search text. That screen comes back here
 * with `replacedProduct` added to the route's parameters, and its presence switches the layout and
 * brings up the save button. Until then the choice exists only in the route, and `save` is what
 * passes it on together with the reason.
 */
import { RouteProp, useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { FieldScrollView } from '#/components/fields/FieldScrollView';
import { FormButtons } from '#/components/fields/FormButtons';
import { Header } from '#/components/frames/Header';
import { navigation, StackParams } from '#/components/navigation';
import { totalOf } from '#/components/orders/TabOrderLine';
import { PriceLine, ProductPicture } from '#/components/products/ProductCells';
import { SearchBar } from '#/components/search/SearchField';
import { useSearchText } from '#/components/search/useSearchText';
import { useGoBack } from '#/components/useGoBack';
import { numberOf } from '#/foundation/quantity';
import { colors, FONT_FAMILY, normalize, textRegular } from '#/foundation/theme';
import type { ChosenProduct } from '#/ordering/draft';
import { UnitKind, unitLabel } from '#/ordering/productRow';
import { currencyFormat } from '#/session/prices';
import { titled, translate } from '#/texts';

import { Facts, priceOf, useShownUnits } from '../ProductPieces';
import { ReasonField, Slot } from './pieces';
import { useSaveReplacement } from './useReplacement';

/** On phones: a line beside what is to take its place. Nothing changes before SAVE REPLACEMENT. */
export function OaReplaceHome() {
  // The choice is split off so that `params` holds only what the screen was opened with. A further
  // search therefore starts without the earlier choice among its parameters.
  const { replacedProduct, ...params } = useRoute<RouteProp<StackParams, 'OaReplaceHome'>>().params;
  const line = params.data;
  const goBack = useGoBack();
  const save = useSaveReplacement(line);
  // Held here and not in the route, so a reason typed before the search is still there when the
  // user returns with a product.
  const [reason, setReason] = useState('');
  // With `onSubmitOnly` typing alone does not navigate. Otherwise the result list would open in
  // the middle of a word.
  const search = useSearchText(
    (searchedText) => navigation.navigate('OaReplaceProducts', { ...params, searchedText }),
    { onSubmitOnly: true },
  );
  const emptySearch = () => search.show('');
  const emptyAfterChoice = useEffectEvent(emptySearch);
  // Runs on opening and after each new choice, so the text that led to a product does not stay in
  // the field next to it.
  useEffect(() => emptyAfterChoice(), [replacedProduct]);

  // The left column shows the line until there is a choice, and then the replacement. The line
  // moves to the right column, which was an empty slot before. `insetBottom` is set only without a
  // choice, since the button bar then takes the bottom edge.
  return (
    <View style={styles.page}>
      <Header headerText={translate('ReplaceItem')} leftCross onLeftCrossPress={goBack} />
      <SearchBar search={search} onScanOpen={emptySearch} onScanClose={emptySearch} style={styles.search} />
      <FieldScrollView insetBottom={!replacedProduct} contentContainerStyle={styles.content}>
        <View style={styles.columns}>
          <View style={styles.column}>
            <Slot title={translate(replacedProduct ? 'ReplaceWith' : 'CurrentItem')}>
              <Summary product={replacedProduct ?? line} />
            </Slot>
          </View>
          <View style={styles.column}>
            {replacedProduct ? (
              <Slot title={titled('PREVIOUSITEM')} look="previous">
                <Summary product={line} />
              </Slot>
            ) : (
              <Slot title={translate('ReplaceWith')} look="empty" />
            )}
          </View>
        </View>
        <ReasonField title={translate('REASONFORREPLACEMENT')} value={reason} onChangeText={setReason} />
      </FieldScrollView>
      {replacedProduct && (
        <FormButtons
          isBar
          buttons={[{ text: translate('SAVEREPLACEMENT'), onPress: () => save(replacedProduct, reason) }]}
        />
      )}
    </View>
  );
}

function Summary({ product }: { product: ChosenProduct }) {
  const units = useShownUnits(product);
  // Line and replacement are read through the same two quantity fields. They are kept out of
  // `priced`, so `totalOf` gets its quantity only through its own argument: with 3 cases, the row
  // for `cs` shows 3 and asks for the total of 3.
  const { previousOrderedCaseQuantity: cases, previousOrderedEachQuantity: eaches, ...priced } = product;
  // Every unit other than `cs` counts as eaches.
  const quantityOf = (unit: UnitKind) => numberOf(unit === 'cs' ? cases : eaches);
  return (
    <View style={styles.summary}>
      <ProductPicture uri={product.imageName} />
      <Facts product={product} />
      <View>
        {product.pricesNotAvailable ? (
          <PriceLine price={null} missing={translate('PriceUnavailable')} />
        ) : (
          units.map((unit) => (
            <PriceLine
              key={unit}
              price={currencyFormat(priceOf(product, unit))}
              unit={unitLabel(product, unit)}
            />
          ))
        )}
      </View>
      {units.map((unit) => (
        <View key={unit} style={styles.quantity}>
          <Text
            style={styles.text}
          >{`${translate('Qty')}: ${quantityOf(unit)} ${unitLabel(product, unit)}`}</Text>
          <Text style={[styles.text, styles.amount]}>{totalOf(priced, unit, quantityOf(unit))?.text}</Text>
        </View>
      ))}
    </View>
  );
}

const edge = normalize(12);

/**
 * The content has no top padding because the search field's margin already separates the two. Both
 * columns have `flex: 1` and so share the width equally, whatever their text.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.screenBackground },
  search: { margin: edge, marginTop: edge, backgroundColor: colors.white },
  content: { gap: 16, padding: edge, paddingTop: 0 },
  columns: { flexDirection: 'row', gap: 8 },
  column: { flex: 1 },
  summary: { gap: 6, marginTop: 8 },
  quantity: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 6 },
  text: textRegular(12),
  amount: { fontFamily: FONT_FAMILY.LatoBold },
});
