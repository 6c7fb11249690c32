/*
 * Searches for products that could replace an order line and returns the chosen one to the screen
 * that asked. Text from the search field goes into `asked`, and this or a changed filter makes
 * `find` load the list anew. Quantities are entered in the rows and kept by `useReplacement`,
 * which also judges through `accepts` whether a product may be taken. An accepted product travels
 * back as a route parameter, and nothing is saved here.
 */
import { RouteProp, StackActions, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Button } from '#/components/controls/Button';
import { IconButton } from '#/components/controls/IconButton';
import { FieldList } from '#/components/fields/FieldList';
import { useProductFilter } from '#/components/filters/useProductFilter';
import { Header } from '#/components/frames/Header';
import { Loader } from '#/components/layers/Loader';
import type { StackParams } from '#/components/navigation';
import { SearchBar } from '#/components/search/SearchField';
import { useSearchText } from '#/components/search/useSearchText';
import { useGoBack, useWhenInFront } from '#/components/useGoBack';
import { useStableCallback } from '#/foundation/atom';
import { colors, normalize, textBold } from '#/foundation/theme';
import type { ChosenProduct } from '#/ordering/draft';
import { canBeOrdered, nameFor } from '#/ordering/productRow';
import { translate } from '#/texts';
import { itemsInsideLine } from '#/texts/countText';
import { a11yLabel } from '#/texts/labels';

import { ProductCard } from '../ProductPieces';
import { ReplacementRow, resultListProps } from './pieces';
import { isChosen, Replacement, useReplacement } from './useReplacement';

/** The phone's search for a replacement. It passes the chosen row to the confirmation screen below it. */
export function OaReplaceProducts() {
  // What remains in `params` is the unit and the product ids, which `useReplacement` takes along
  // with the line.
  const { data, searchedText, ...params } = useRoute<RouteProp<StackParams, 'OaReplaceProducts'>>().params;
  const screen = useNavigation();
  const goBack = useGoBack();
  const { list, rows, find, accepts, setQuantity } = useReplacement(data, params);
  const [asked, ask] = useState({ text: searchedText }); // a new object triggers a search, even for the same text
  // An emptied field falls back to the text the screen was opened with. Someone who came with
  // "milk" and deletes it gets the results for "milk" again, not a search for nothing.
  const search = useSearchText((text) => ask({ text: text || searchedText }), {
    delay: 2000,
    initialText: searchedText,
  });
  // The filter belongs to the unit and account of the order line, and it follows the text now in
  // the field, which can be ahead of `asked` during the delay.
  const filter = useProductFilter({
    kind: 'replacement',
    searchText: search.text,
    accountId: data.accountId,
    leadDays: data.leadDays,
    unitId: params.unitId,
  });
  const searchNow = useEffectEvent(() => void find(asked.text, filter.filterData));
  // Also runs on opening, which gives the first results without any typing. As `searchNow` is an
  // effect event, it reads the current values while only these two set it off.
  useEffect(() => searchNow(), [asked, filter.filterData]);

  const whenInFront = useWhenInFront();
  const onPressReplace = useStableCallback(
    whenInFront((replacedProduct: ChosenProduct) => {
      // A product that is not accepted leaves the user on this list. For an accepted one, `merge`
      // keeps the parameters the confirmation screen already has. Without it `replacedProduct`
      // would replace them, and that screen would lose its line.
      if (accepts(replacedProduct))
        screen.dispatch(StackActions.popTo('OaReplaceHome', { replacedProduct }, { merge: true }));
    }),
  );

  // The count appears only once the list has loaded, so no number stands there before the first
  // answer. The filter button turns blue while a filter is in force.
  return (
    <View style={styles.page}>
      <Header headerText={translate('ReplaceItem')} leftCross onLeftCrossPress={goBack} />
      <SearchBar
        search={search}
        onPressCross={() => search.setText('')}
        onScanOpen={() => search.show('')}
        style={styles.search}
      />
      <View style={styles.bar}>
        <IconButton
          picture="Filter"
          name={a11yLabel('filter')}
          size={18}
          color={filter.filterData ? colors.blueShade : colors.black}
          onPress={filter.open}
        />
        {list.loaded && <Text style={styles.count}>{itemsInsideLine(list.total)}</Text>}
      </View>
      <FieldList
        revealsRows
        data={rows}
        renderItem={({ item, index }) => (
          <Result product={item} row={index} onChange={setQuantity} onReplace={onPressReplace} />
        )}
        {...resultListProps(list)}
      />
      {list.loading && <Loader />}
    </View>
  );
}

type ResultProps = {
  product: ChosenProduct;
  /**
   * The row's position in the list, handed on to `ReplacementRow` along with `onChange`.
   */
  row: number;
  onChange: Replacement['setQuantity'];
  onReplace: (product: ChosenProduct) => void;
};

/**
 * Two separate conditions hold a row back: a product that cannot be ordered has its row locked,
 * and the button stays disabled until `isChosen` is true for the product.
 */
function Result({ product, row, onChange, onReplace }: ResultProps) {
  // Serves both as the visible text and, joined with the product by `nameFor`, as the button's
  // name, so that equal buttons in the list can be told apart.
  const text = translate('REPLACE').toUpperCase();
  return (
    <ProductCard>
      <ReplacementRow product={product} row={row} locked={!canBeOrdered(product)} onChange={onChange}>
        <Button
          buttonText={text}
          name={nameFor(product, text)}
          disabled={!isChosen(product)}
          onButtonPress={() => onReplace(product)}
        />
      </ReplacementRow>
    </ProductCard>
  );
}

const edge = normalize(12);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.screenBackground },
  search: { marginTop: edge, marginHorizontal: edge, backgroundColor: colors.white },
  bar: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', paddingRight: edge },
  count: textBold(14),
});
