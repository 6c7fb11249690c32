/*
 * Draws the two pressable lists through which order guides and catalogs are browsed: centres that
 * unfold into their guides, and the categories of one level. Both build their lines from the same
 * Row, which picks its arrow and colours from flags. Nothing is remembered here: which centre is
 * unfolded and what is highlighted come in as props, and presses go out through callbacks. The
 * caller changes its state or navigates, and the next render shows the result.
 */
import { Fragment } from 'react';
import { FlatList, Pressable, ScrollView, StyleSheet, Text } from 'react-native';

import type { CategoryTreeNode, CategoryTreeRequest, DistributionCenterEntry } from '#/api/orderGuides';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { LoadFailed } from '#/components/controls/EmptyView';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { useBottomInset } from '#/components/fields/FieldScrollView';
import { images } from '#/foundation/images';
import { colors, FONT_FAMILY, normalize, textRegular } from '#/foundation/theme';
import { translate } from '#/texts';

import { centreKey, guidesOf } from './categories';
import type { Centres } from './useCentres';

type CentreListProps = {
  centres: Centres;
  /** The key of the centre whose guides show. */
  expanded: string | null;
  /** The guide whose categories stand beside the list. */
  highlighted?: CategoryTreeRequest | null;
  onToggle: (key: string) => void;
  onChoose: (guide: CategoryTreeRequest, centre: DistributionCenterEntry) => void;
};

export function CentreList({ centres, expanded, highlighted, onToggle, onChoose }: CentreListProps) {
  // Read before the early return below, because React needs the same hooks in the same order from
  // render to render.
  const aboveSystemBar = useBottomInset();
  // failed is set while there are no rows, so a reload that fails with centres already known
  // leaves them on show.
  if (centres.failed) return <LoadFailed onRetry={centres.load} />;
  return (
    <ScrollView contentContainerStyle={aboveSystemBar}>
      {centres.rows.map((centre, index) => {
        // Name and account code, such as "North (12)", are both the text of the row and the value
        // compared with expanded. The Fragment is keyed by index instead, which stays distinct
        // when two centres give the same text.
        const key = centreKey(centre);
        return (
          <Fragment key={index}>
            <Row text={key} isBold isExpanded={key === expanded} onPress={() => onToggle(key)} />
            {key === expanded &&
              guidesOf(centre, centres.fromCatalog).map((guide, place) => (
                <Row
                  key={place}
                  text={guide.orderGuideName}
                  isInner
                  leadsOn
                  isHighlighted={
                    highlighted?.accountId === guide.accountId &&
                    highlighted.orderGuideName === guide.orderGuideName
                  }
                  onPress={() => onChoose(guide, centre)}
                />
              ))}
          </Fragment>
        );
      })}
    </ScrollView>
  );
}

type CategoryListProps = {
  nodes: readonly CategoryTreeNode[];
  highlightedId?: number | null;
  /**
   * Off where a press leads to the products even for a node that has children.
   */
  hasArrows?: boolean;
  onSeeAll: () => void;
  onPress: (node: CategoryTreeNode) => void;
};

export function CategoryList({ nodes, highlightedId, hasArrows = true, ...props }: CategoryListProps) {
  return (
    <FlatList
      data={nodes}
      keyExtractor={({ treeNodeId }) => String(treeNodeId)}
      contentContainerStyle={useBottomInset()}
      keyboardShouldPersistTaps="handled"
      initialNumToRender={20}
      ListHeaderComponent={<Row text={translate('SeeAll')} isLink onPress={props.onSeeAll} />}
      renderItem={({ item }) => (
        <Row
          text={item.treeNodeName ?? ''}
          leadsOn={hasArrows && Boolean(item.hasChildren)}
          isHighlighted={item.treeNodeId === highlightedId}
          onPress={() => props.onPress(item)}
        />
      )}
    />
  );
}

type RowProps = {
  text: string;
  onPress: () => void;
  /** Given for a row that expands. */
  isExpanded?: boolean;
  leadsOn?: boolean;
  isHighlighted?: boolean;
  isInner?: boolean;
  isBold?: boolean;
  isLink?: boolean;
};

function Row({ text, onPress, isExpanded, leadsOn, isHighlighted, isInner, isBold, isLink }: RowProps) {
  const fold = isExpanded ? images.UpArrow : images.DownArrow;
  // An isExpanded of undefined means the row does not fold: it gets the right arrow if leadsOn is
  // set, otherwise none. False is a folded row and gives the down arrow, true gives the up arrow,
  // so a caller must not pass false for a plain row.
  const arrow = isExpanded === undefined ? leadsOn && images.RightArrow : fold;
  return (
    <Pressable
      role="button"
      aria-expanded={isExpanded}
      onPress={onPress}
      style={({ pressed }) => [
        styles.row,
        isInner && styles.inner,
        isHighlighted && styles.highlighted,
        pressed && styles.pressed,
      ]}
    >
      <Text style={[styles.text, (isBold || isLink) && styles.bold, isLink && styles.link]}>{text}</Text>
      {arrow ? <DecorativeImage source={arrow} style={styles.arrow} /> : null}
    </Pressable>
  );
}

/**
 * Row applies inner, highlighted and pressed in that order, so where they set the same property
 * the later one wins.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: TOUCH_TARGET + 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
  },
  inner: { paddingLeft: 32, backgroundColor: colors.screenBackground },
  highlighted: { backgroundColor: colors.highlight, borderBottomColor: colors.highlight },
  pressed: { backgroundColor: colors.grayScale1 },
  text: { flex: 1, ...textRegular(15) },
  bold: { fontFamily: FONT_FAMILY.LatoBold },
  link: { color: colors.blueShade },
  arrow: { width: normalize(14), height: normalize(14), resizeMode: 'contain' },
});
