/*
 * Shows the tablet's category browser as one or two panes in a card. The left pane holds the
 * centres or the current level of the tree, and the right one the nodes below what was pressed on
 * the left. The position lives in the currentWalk atom and is changed through takeStep, so
 * walkReducer decides which pane a node opens in. Products open on a screen above, which receives
 * the breadcrumb of the position.
 */
import { StackActions, useNavigation } from '@react-navigation/native';
import { ReactNode, useLayoutEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { CategoryTreeNode, CategoryTreeRequest, DistributionCenterEntry } from '#/api/orderGuides';
import { Card } from '#/components/controls/Card';
import { IconButton, TOUCH_TARGET } from '#/components/controls/IconButton';
import { TabletFrame } from '#/components/frames/TabletFrame';
import { useTapCover } from '#/components/layers/TapCover';
import { SearchBar } from '#/components/search/SearchField';
import { useSearchText } from '#/components/search/useSearchText';
import { useWhenInFront } from '#/components/useGoBack';
import { useOnAccountsChanged } from '#/components/useOnAccountsChanged';
import { useAtom } from '#/foundation/atom';
import { colors, textBold, widthScale } from '#/foundation/theme';
import { refreshCart } from '#/session/cart';
import { whenOnline } from '#/store/online';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { Category, filterNodes, productNode } from './categories';
import { CategoryList, CentreList } from './CategoryLists';
import { currentWalk, takeStep } from './currentWalk';
import { breadcrumbOf, emptyWalk } from './tabletWalk';
import { useCentres } from './useCentres';

const resetWalk = () => currentWalk.set(emptyWalk);

/** The tablet's home of the order guides, and under the route "CatalogHome" that of the catalogs. */
export function TabOgHome() {
  const screen = useNavigation();
  const whenInFront = useWhenInFront();
  const walk = useAtom(currentWalk);
  const search = useSearchText();
  // A successful load puts the walk back to the centres, since its guide may no longer be among
  // the new rows; a failed one leaves it as it was.
  const centres = useCentres({
    onLoad: () => void refreshCart(),
    onLoaded() {
      resetWalk();
      search.show('');
    },
  });
  useOnAccountsChanged(centres.load);
  // The atom outlives this component, so without this cleanup the next home, order guides or
  // catalogs, would start at the old position.
  useLayoutEffect(() => resetWalk, []);

  const { fromCatalog } = centres;
  const { guide, levels, rightPane } = walk;
  const level = levels.at(-1);
  useTapCover(levels.length);

  const chooseGuide = whenOnline(async (chosen: CategoryTreeRequest, centre: DistributionCenterEntry) => {
    // Catalog requests come from guidesOf without an orderGuideId and get null here; the spread
    // comes later, so an order guide keeps its own.
    const request = { orderGuideId: null, ...chosen };
    // Taken before the fetch because showTree needs the guide in the walk to name the level. It
    // also closes the right pane, and with that the highlight goes until a tree opens there.
    takeStep({ type: 'chooseGuide', guide: request, centreName: centre.distributionCenterName ?? '' });
    const tree = await centres.fetchTree(request);
    if (tree) takeStep({ type: 'showTree', tree });
  });

  const openList = whenOnline(
    whenInFront((category: Category, beside?: readonly Category[]) => {
      if (!guide) return;
      // With Guide as the level on the left and Bread beside it, a press on Rolls passes [Bread,
      // Rolls], and the breadcrumb reads Centre, Guide, Bread, Rolls. A leaf pressed on the left
      // passes nothing, so the breadcrumb ends at its level.
      const params = {
        data: productNode(guide, category),
        fromCatalog,
        headerData: breadcrumbOf(walk, beside),
      };
      screen.dispatch(StackActions.push('TabOgItems', params));
    }),
  );

  const open = whenOnline((node: CategoryTreeNode) =>
    node.hasChildren ? takeStep({ type: 'openNode', node }) : openList(node),
  );

  function back() {
    // With one level open this is level 0, which shows the centres; with two it is 1, the guide's
    // top level.
    takeStep({ type: 'returnTo', level: levels.length - 1 });
    search.show('');
  }

  // In the right pane a press opens products whether or not the node claims children, hence no
  // arrows there.
  return (
    <TabletFrame busy={centres.busy}>
      <View style={styles.page}>
        <Text role="heading" style={styles.title}>
          {centres.title}
        </Text>
        <Card mainViewStyle={[styles.card, !rightPane && styles.half]}>
          {level ? (
            <Pane title={level.treeNodeName} onBack={back}>
              <SearchBar
                search={search}
                hideScan
                placeholder={translate('searchForCategory')}
                style={styles.search}
              />
              <CategoryList
                key={levels.length}
                nodes={filterNodes(level.nodes, search.text)}
                highlightedId={walk.highlightedId}
                onSeeAll={() => openList(level)}
                onPress={open}
              />
            </Pane>
          ) : (
            <Pane title={translate('DistributionCenters')}>
              <CentreList
                centres={centres}
                expanded={walk.expanded}
                highlighted={rightPane && guide}
                onToggle={whenOnline((key: string) => takeStep({ type: 'toggleCentre', key }))}
                onChoose={chooseGuide}
              />
            </Pane>
          )}
          {rightPane && <View style={styles.divider} />}
          {rightPane && (
            <Pane title={rightPane.treeNodeName}>
              <CategoryList
                key={rightPane.treeNodeId}
                nodes={rightPane.nodes}
                hasArrows={false}
                onSeeAll={() => openList(rightPane, [rightPane])}
                onPress={(node) => openList(node, [rightPane, node])}
              />
            </Pane>
          )}
        </Card>
      </View>
    </TabletFrame>
  );
}

type PaneProps = { title: string | null | undefined; onBack?: () => void; children: ReactNode };

/**
 * Without onBack the head has no arrow and keeps its full left padding.
 */
const Pane = ({ title, onBack, children }: PaneProps) => (
  <View style={styles.pane}>
    <View style={[styles.paneHead, onBack && styles.withArrow]}>
      {onBack && <IconButton picture="Back" name={a11yLabel('back')} size={18} onPress={onBack} />}
      <Text role="heading" style={styles.paneTitle}>
        {title?.toUpperCase()}
      </Text>
    </View>
    {children}
  </View>
);

const styles = StyleSheet.create({
  page: { flex: 1, padding: widthScale(16), gap: 16 },
  title: textBold(24),
  card: { flex: 1, flexDirection: 'row', padding: 0, overflow: 'hidden' },
  half: { width: '49%' },
  divider: { width: 1, backgroundColor: colors.borderGray },
  pane: { flex: 1 },
  paneHead: {
    minHeight: TOUCH_TARGET + 8,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 16,
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
  },
  search: { marginHorizontal: 16, marginTop: 12, marginBottom: 4 },
  withArrow: { paddingLeft: 2 },
  paneTitle: { flex: 1, letterSpacing: 0.5, ...textBold(13, colors.grayScale3) },
});
