/*
 * Draws the tablet screen for the products of a category or a search, inside the frame with the
 * keypad. It shares `useProductList` with the phone's screen, so loading, searching, sorting and
 * assigning behave by the same hook and only the layout differs. What stands above the rows
 * depends on the state: a breadcrumb for a category, a back title for a search, and the frame's
 * own task title while a barcode is being assigned.
 */
import { RouteProp, useRoute } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { returnDisplayNameForSort } from '#/components/pickers/SortPopUp';
import { Breadcrumb, BackTitle } from '#/components/frames/Breadcrumb';
import { TabletFrame } from '#/components/frames/TabletFrame';
import { TabToolBar } from '#/components/frames/TabToolBar';
import type { StackParams } from '#/components/navigation';
import { StringConstant } from '#/foundation/codes';
import { colors, normalize, widthScale } from '#/foundation/theme';
import { translate } from '#/texts';

import { returnToLevel } from '../home/currentWalk';
import { AssignBar, QuoteBanner, totalText } from './pieces';
import { ProductRows } from './ProductRows';
import { useProductList } from './useProductList';

/** The tablet's list of a category's products, or of a search's. */
export function TabOgItems() {
  const { params } = useRoute<RouteProp<StackParams, 'TabOgItems'>>();
  const list = useProductList(params);
  // `leave` serves three ways out: the back title, the task's back button and a change of account,
  // which closes the list.
  const { node, pages, search, filter, assignment, leave } = list;
  const { isAssigning } = assignment;

  // The breadcrumb gets no count while `totalText` is empty, so a total is not shown before a
  // result is known. Without `headerData` the trail is just the node's own name. Closing the
  // scanner empties the box through `search.show`, which does not start a search by itself.
  return (
    <TabletFrame
      keypad
      busy={list.busy}
      task={isAssigning ? { title: translate('assignBarcode'), back: leave } : undefined}
      onAccountChange={leave}
    >
      <View style={styles.page}>
        {node && (
          <Breadcrumb
            entries={params.headerData ?? [node.treeNodeName ?? '']}
            count={totalText(list) === '' ? undefined : pages.total}
            onPress={returnToLevel}
          />
        )}
        {!node && !isAssigning && <BackTitle title={translate('searchResults')} onBack={leave} />}
        <View style={styles.panel}>
          <TabToolBar
            showNewView
            search={search}
            internetCheck
            showMic
            showScanner
            onScanClose={() => search.show('')}
            showFilter
            filterData={filter.filterData}
            onPressFilter={filter.open}
            showSortBy={!isAssigning}
            sortByText={returnDisplayNameForSort(list.sortId)}
            onPressSortBy={list.openSort}
          />
          {params.barcode !== undefined && params.fromScreen === StringConstant.Receiving && (
            <QuoteBanner
              text={translate('selectItemYouWantToAssignToBarcode')}
              quoted={params.barcode}
              beside={totalText(list)}
            />
          )}
          <ProductRows list={list} />
          <AssignBar assignment={assignment} />
        </View>
      </View>
      {list.element}
    </TabletFrame>
  );
}

/**
 * The panel is open at the bottom, where the rows run on, and `overflow` clips them to its rounded
 * top corners.
 */
const styles = StyleSheet.create({
  page: { flex: 1, gap: 8, paddingHorizontal: widthScale(16), paddingTop: 8 },
  panel: {
    flex: 1,
    paddingTop: 4,
    borderWidth: 1,
    borderBottomWidth: 0,
    borderColor: colors.borderGray,
    borderTopLeftRadius: normalize(8),
    borderTopRightRadius: normalize(8),
    overflow: 'hidden',
    backgroundColor: colors.white,
  },
});
