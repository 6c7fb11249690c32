/*
 * Draws the phone screen that lists the products of one category or one search, and stores no
 * state itself. The route's params go into `useProductList`, and everything on screen is read from
 * the one object it returns, which is also passed whole to `ProductRows` and `totalText`. Taps go
 * back through that object's functions, and the next render shows their result. The same screen
 * doubles as the picker for a barcode: while `isAssigning` is true, the header, banner and search
 * tools change and the cart button is hidden.
 */
import { RouteProp, useRoute } from '@react-navigation/native';
import { StyleSheet, Text, View } from 'react-native';

import { IconButton } from '#/components/controls/IconButton';
import { TextLink } from '#/components/controls/TextLink';
import { Header } from '#/components/frames/Header';
import { Loader } from '#/components/layers/Loader';
import { StackParams } from '#/components/navigation';
import { sortName } from '#/components/pickers/SortPopUp';
import { SearchBar } from '#/components/search/SearchField';
import { StringConstant } from '#/foundation/codes';
import { colors, textRegular } from '#/foundation/theme';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { AssignBar, QuoteBanner, totalText } from './pieces';
import { ProductRows } from './ProductRows';
import { useProductList } from './useProductList';

/** The phone's list of a category's products, or of a search's. */
export function OgItems() {
  const { params } = useRoute<RouteProp<StackParams, 'OgItems'>>();
  const list = useProductList(params);
  const { node, search, filter, assignment } = list;
  const { isAssigning } = assignment;
  // A search has no node, so its header stays empty and the banner with the searched text names
  // the result instead.
  const title = node ? node.treeNodeName || 'title' : '';
  // The microphone and the scanner are offered only beside an empty box, and not at all while a
  // product is being picked for a barcode.
  const hasTools = search.text === '' && !isAssigning;

  // The two banners exclude each other through `isAssigning`. `AssignBar` renders nothing until a
  // row is picked, and `list.element` has to stay mounted because it holds what the filter, sort
  // and add-to-list actions open.
  return (
    <View style={styles.page}>
      <Header
        headerText={isAssigning ? translate('assignBarcode') : title}
        showBack
        goBack={list.leave}
        showCart={!isAssigning}
        showCartItems
      />
      <SearchBar
        search={search}
        internetCheck
        mode="handOver"
        hideMic={!hasTools}
        hideScan={!hasTools}
        style={styles.search}
      />
      <View style={styles.tools}>
        <IconButton
          picture="Filter"
          name={a11yLabel('filter')}
          color={filter.filterData ? colors.blueShade : colors.grayScale3}
          onPress={filter.open}
        />
        <Text style={styles.total}>{totalText(list)}</Text>
        {params.fromScreen !== StringConstant.Receiving && (
          <TextLink
            isInline
            text={`${translate('sortBy')} ${sortName(list.sortId)}`}
            onPress={list.openSort}
            style={styles.sort}
          />
        )}
      </View>
      {isAssigning && (
        <QuoteBanner text={translate('selectItemYouWantToAssignToBarcode')} quoted={params.barcode ?? ''} />
      )}
      {!isAssigning && !node && list.searchedText !== '' && (
        <QuoteBanner text={translate('SearchResultsFor')} quoted={list.searchedText} />
      )}
      <ProductRows list={list} isForShoppingList={params.fromScreen === StringConstant.shoppingListItem} />
      <AssignBar assignment={assignment} />
      {list.element}
      {list.busy && <Loader />}
    </View>
  );
}

/**
 * `total` takes the free width and so pushes the sort link to the right edge; `sort` may shrink,
 * so a long sort name gives way instead of overflowing the row.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  search: { marginHorizontal: 16, marginTop: 12 },
  tools: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingLeft: 4,
    paddingRight: 16,
    borderBottomWidth: 1,
    borderBottomColor: colors.borderGray,
  },
  total: { flexGrow: 1, ...textRegular(13, colors.grayScale3) },
  sort: { flexShrink: 1 },
});
