/*
 * Walks down a category tree on a phone, keeping its position in the store. currentIndex is the
 * depth, heirarchyData holds the nodes per level and selectedCategory the nodes opened on the way.
 * A press on a node with children adds a level, a press on a leaf pushes the product list, and
 * back removes a level or leaves the screen. The caller must have stored the tree before
 * navigating here, and unmounting empties it again.
 */
import { RouteProp, StackActions, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';

import type { CategoryTreeNode } from '#/api/orderGuides';
import { Header } from '#/components/frames/Header';
import { useTapCover } from '#/components/layers/TapCover';
import type { StackParams } from '#/components/navigation';
import { SearchBar } from '#/components/search/SearchField';
import { useSearchText } from '#/components/search/useSearchText';
import { useGoBack, useWhenInFront } from '#/components/useGoBack';
import { colors } from '#/foundation/theme';
import { whenOnline } from '#/store/online';
import {
  addSelectedCategory,
  changeCategoryIndex,
  removeCategoryHeirarchy,
  setHeirarchy,
} from '#/store/orderGuideActions';
import { store, useAppSelector } from '#/store/store';

import { Category, childrenOf, filterNodes, productNode, wholeGuide } from './categories';
import { CategoryList } from './CategoryLists';

/** On phones: browses the categories of one guide or catalog, one level at a time. */
export function SubOrderGuide() {
  const screen = useNavigation();
  const whenInFront = useWhenInFront();
  const goBack = useGoBack();
  const { data: guide, fromCatalog } = useRoute<RouteProp<StackParams, 'SubOrderGuide'>>().params;
  const { currentIndex, heirarchyData, selectedCategory } = useAppSelector(
    (state) => state.orderGuideReducer.categoryHeirarchy,
  );
  const search = useSearchText();
  // emptyWalk is returned, not called, so it runs as the cleanup at unmounting.
  useEffect(() => emptyWalk, []);
  useTapCover(currentIndex);

  // At index 0 there is no selectedCategory[-1], so the guide itself is the level. At index 1 the
  // title comes from selectedCategory[0] and the rows from heirarchyData[1].
  const level = selectedCategory[currentIndex - 1] ?? wholeGuide(guide);
  // The top entry holds the tree's root, so the first rows are that root's children.
  const nodes = currentIndex === 0 ? childrenOf(heirarchyData[0]?.[0]) : (heirarchyData[currentIndex] ?? []);

  const openList = whenInFront((category: Category) =>
    screen.dispatch(StackActions.push('OgItems', { data: productNode(guide, category), fromCatalog })),
  );

  function open(node: CategoryTreeNode) {
    if (!node.hasChildren) return openList(node);
    if (walkNow().currentIndex !== currentIndex) return; // a second press before the level is rendered
    store.dispatch(addSelectedCategory(node));
    store.dispatch(setHeirarchy(childrenOf(node)));
    store.dispatch(changeCategoryIndex(true));
    // Otherwise the text typed for this level would filter the next one.
    search.show('');
  }

  function back() {
    search.show('');
    if (currentIndex === 0) return goBack();
    if (walkNow().currentIndex !== currentIndex) return;
    leaveLevel();
  }

  return (
    <View style={styles.page}>
      <Header headerText={level.treeNodeName || 'title'} showBack goBack={back} />
      <SearchBar search={search} hideScan style={styles.search} />
      <CategoryList
        key={currentIndex}
        nodes={filterNodes(nodes, search.text)}
        onSeeAll={whenOnline(() => openList(level))}
        onPress={whenOnline(open)}
      />
    </View>
  );
}

const walkNow = () => store.getState().orderGuideReducer.categoryHeirarchy;

function leaveLevel(): void {
  store.dispatch(removeCategoryHeirarchy());
  // At the top the index is already 0 and must stay there, although an entry has been removed.
  if (walkNow().currentIndex > 0) store.dispatch(changeCategoryIndex(false));
}

/** The screen can be closed at any level, such as by the connection alert; the next guide must open at its own top. */
function emptyWalk(): void {
  // Entries are counted, not the index, because at index 0 the top entry is still stored.
  while (walkNow().heirarchyData.length > 0) leaveLevel();
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  search: { marginHorizontal: 16, marginTop: 12, marginBottom: 4 },
});
