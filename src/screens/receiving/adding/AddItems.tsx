/*
 * Lays out the search for catalog products, the list of results with their quantity counters, and
 * the buttons that add the chosen products to a receipt. State and actions come from one
 * `useAddItems` call, whose result is handed on to the selection bar and the empty view. The same
 * list shows either the search results or the chosen products, depending on `isSelected`.
 */
import { StyleSheet, Text, View } from 'react-native';

import { EmptyView, ListSpinner, LoadFailed } from '#/components/controls/EmptyView';
import { TextLink } from '#/components/controls/TextLink';
import { FieldList } from '#/components/fields/FieldList';
import { FormButtons } from '#/components/fields/FormButtons';
import { Header } from '#/components/frames/Header';
import { TabToolBar } from '#/components/frames/TabToolBar';
import { Loader } from '#/components/layers/Loader';
import { useTapCover } from '#/components/layers/TapCover';
import { SearchBar } from '#/components/search/SearchField';
import { isTablet } from '#/foundation/device';
import { colors, normalize, textBold } from '#/foundation/theme';
import { rowKey } from '#/ordering/productRow';
import { translate } from '#/texts';
import { itemsText } from '#/texts/countText';

import { ProductToAdd } from './ProductToAdd';
import { Adding, useAddItems } from './useAddItems';

/** Finds products of the catalog, and adds them to a receipt with what was received of them. */
export function AddItems() {
  const adding = useAddItems();
  const { search, list, rows, isSelected, selectedCount, setQuantity } = adding;
  useTapCover(isSelected);
  const field = {
    search,
    placeholder: translate('SearchByProductNameCatalog'),
    onScanOpen: () => search.show(''),
  };
  // The selection bar needs at least two results or one chosen product. The buttons stay while
  // there are rows or a selection, so with 2 products chosen, a later search that finds nothing
  // still lets them be added.
  return (
    <View style={styles.page}>
      <Header headerText={translate('addItemsToReceipt')} leftCross onLeftCrossPress={adding.goBack} />
      <View style={isTablet ? styles.panel : styles.page}>
        {isTablet ? (
          <View style={styles.tools}>
            <TabToolBar {...field} showAll showMic showScanner showCross />
          </View>
        ) : (
          <SearchBar {...field} style={styles.search} />
        )}
        {(list.rows.length > 1 || selectedCount > 0) && <SelectionBar adding={adding} />}
        <FieldList
          key={String(isSelected)} // either view starts at its top
          data={rows}
          keyExtractor={rowKey}
          renderItem={({ item }) => <ProductToAdd row={item} onChange={setQuantity} />}
          ListEmptyComponent={<NoProducts adding={adding} />}
          ListFooterComponent={<ListSpinner animating={list.loadingMore} />}
          onEndReached={adding.more}
          onEndReachedThreshold={0.5}
          insetBottom={false}
          contentContainerStyle={styles.rows}
        />
      </View>
      {(rows.length > 0 || selectedCount > 0) && (
        <FormButtons
          isBar
          atEnd
          buttons={[
            isTablet && { text: translate('CANCELCAPS'), outlined: true, onPress: adding.goBack },
            {
              text: translate('ADDITEMS').toUpperCase(),
              disabled: selectedCount === 0,
              onPress: adding.onPressAddItems,
            },
          ]}
        />
      )}
      {adding.busy && <Loader />}
    </View>
  );
}

/**
 * Switches between the two views. Among the chosen products it offers to clear them or to go back
 * to the results; among the results it offers the chosen ones, as long as there are some.
 */
function SelectionBar({ adding }: { adding: Adding }) {
  const { selectedCount: count, showSelected } = adding;
  if (adding.isSelected)
    return (
      <View style={styles.selection}>
        <TextLink text={`${translate('ClearAll')} (${count})`} onPress={adding.clearAll} />
        <TextLink text={translate('ViewAll')} onPress={() => showSelected(false)} />
      </View>
    );
  // The total stands on tablets only, but its Text is rendered on phones too: with
  // `space-between`, the link would move to the left if it were the sole child.
  return (
    <View style={styles.selection}>
      <Text style={styles.count}>{isTablet && itemsText(adding.list.total)}</Text>
      <TextLink
        text={`${translate('Selected')} (${count})`}
        disabled={count === 0}
        onPress={() => showSelected(true)}
      />
    </View>
  );
}

/**
 * Explains an empty list. The order of the checks matters: a running request shows nothing, so
 * that "no items" can't appear too soon, and a failed one offers a retry instead of claiming that
 * nothing was found.
 */
function NoProducts({ adding }: { adding: Adding }) {
  if (adding.list.loading) return null;
  if (adding.list.failed) return <LoadFailed onRetry={adding.search.submit} />;
  // `isSearched` holds while the text in the field is the one last answered. After an empty answer
  // to "glove", changing the text to "gloves" brings back the search hint until the new answer
  // arrives.
  const [title, message] = adding.isSearched
    ? (['noItemsHaveBeenFound', 'checkSpellingOr'] as const)
    : (['productSearchItemsText', 'productSearchSelectItemsText'] as const);
  return <EmptyView picture="NoItemYet" title={translate(title)} message={translate(message)} />;
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  panel: {
    flex: 1,
    margin: 20,
    borderWidth: 1,
    borderColor: colors.borderGray,
    borderRadius: normalize(8),
    overflow: 'hidden',
  },
  tools: { padding: 6, borderBottomWidth: 1, borderBottomColor: colors.borderGray },
  search: { marginHorizontal: 16, marginTop: 12, marginBottom: 4 },
  selection: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  count: { marginLeft: 16, ...textBold(14, colors.grayScale3) },
  rows: { flexGrow: 1 },
});
