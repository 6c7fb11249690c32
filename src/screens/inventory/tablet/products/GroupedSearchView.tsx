/*
 * Shows what a text search finds as one flat list that mixes title lines and product lines. The
 * search hook supplies the rows loaded so far, and `searchGroups` turns them into lines. Since
 * titles take up lines too, a row's number has to be translated into a line's number before the
 * list can scroll to it. Typed counts go back through the hook's `edit`, and further pages are
 * asked for both by the end of the list and by `PagesForKeypad`.
 */
import { memo, useEffect, useRef } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';

import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { TextLink } from '#/components/controls/TextLink';
import { FieldList } from '#/components/fields/FieldList';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { useStableCallback } from '#/foundation/atom';
import { colors, widthScale } from '#/foundation/theme';
import type { ProductRow } from '#/offline/schema';
import { scheduleUpload } from '#/offline/sync/sync';
import { useRights } from '#/session/rights';
import { useLoginInfo } from '#/store/signedIn';
import { translate } from '#/texts';

import { CountingProps, ProductCounts } from '../../products/ProductCounts';
import { lastClosed, ProductInfo } from '../../products/ProductInfo';
import { lineOfRow, searchGroups, SearchLine } from '../../search/searchGroups';
import { useSearchHits } from '../../search/useSearchHits';
import { MoreButton } from '../MoreButton';
import { shared } from '../styles';
import { PagesForKeypad, revealFocused } from './keypad';
import { groupedRules } from './rules';

type GroupedSearchViewProps = {
  /** null searches the whole unit. */
  levelId: number | null;
  text: string;
  /** Gets a row of the group. */
  onOpenGroup: (row: ProductRow) => void;
  /** Opens the product's menu. */
  selectProd: (row: ProductRow) => void;
};

/** What a text finds in a level and below it, by the level that holds it, to be counted right there. */
export function GroupedSearchView({ levelId, text, onOpenGroup, ...props }: GroupedSearchViewProps) {
  const { rows, total, matched, more, edit } = useSearchHits(levelId, text, groupedRules);
  const lines = searchGroups(rows, levelId);
  const list = useRef<FlatList<SearchLine<ProductRow>>>(null);
  // The empty dependency list makes this one log per mount, however often the text or the level
  // changes.
  useEffect(() => logConsolesOnCrashlytics('GroupedSearchView screen focus'), []);
  // A change of `matched` puts the list back at its top, at once and without animation. New rows
  // alone don't trigger it, so loading a further page keeps the place.
  useEffect(() => list.current?.scrollToOffset({ offset: 0, animated: false }), [matched]);

  function scrollTo(row: number, animated = false) {
    const index = lineOfRow(lines, row);
    if (index >= 0) list.current?.scrollToIndex({ index, viewPosition: 0.5, animated });
  }
  // `Hit` is memoized, so a handler with a new identity at every render would make all mounted
  // hits render again.
  const enter = useStableCallback((_: ProductRow, index: number) => scrollTo(index, true));
  const selectProd = useStableCallback(props.selectProd);

  function renderLine(line: SearchLine<ProductRow>) {
    const { row } = line;
    // Title lines carry a row as well, so only the presence of `index` tells a hit from a title.
    // The index counts rows, not lines.
    if ('index' in line) return <Hit index={line.index} {...{ row, edit, enter, selectProd }} />;
    return (
      <View style={styles.title}>
        {row.classificationId === levelId ? (
          <Text role="heading" style={shared.heading}>
            {line.title}
          </Text>
        ) : (
          <TextLink isInline text={line.title} onPress={() => onOpenGroup(row)} />
        )}
      </View>
    );
  }

  // "No products" waits for `matched`; before that an empty list stays blank. `PagesForKeypad`
  // works in rows: `loaded` leaves the titles out, and `scrollTo` translates the row's number.
  return (
    <>
      <FieldList
        ref={list}
        data={lines}
        keyExtractor={({ key }) => key}
        renderItem={({ item }) => renderLine(item)}
        ListEmptyComponent={
          matched ? <Text style={shared.empty}>{translate('NoProductToDisplay')}</Text> : null
        }
        initialNumToRender={4}
        onEndReached={more}
        onLayout={revealFocused}
      />
      <PagesForKeypad total={total} loaded={rows.length} loadMore={more} scrollTo={scrollTo} />
    </>
  );
}

type HitProps = Omit<CountingProps, 'canEmpty' | 'leave'> & Pick<GroupedSearchViewProps, 'selectProd'>;

/**
 * `canEmpty` and `leave` are fixed here, which is why `HitProps` omits them. `scheduleUpload` is a
 * module's function and thus the same at every render.
 */
const Hit = memo(function Hit({ selectProd, ...counting }: HitProps) {
  const { row } = counting;
  const may = useRights();
  const login = useLoginInfo();
  return (
    <View style={styles.hit}>
      <View style={styles.info}>
        <ProductInfo isBrief row={row} size={80} notes={[lastClosed(row, login, true)]} />
      </View>
      <View style={styles.counts}>
        <ProductCounts {...counting} form="tablet" canEmpty leave={scheduleUpload} />
      </View>
      {may('MANAGE_INVENTORY_LIST') && (
        <MoreButton of={row.productDescription} onPress={() => selectProd(row)} />
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  title: {
    minHeight: TOUCH_TARGET,
    justifyContent: 'center',
    paddingHorizontal: widthScale(16),
    backgroundColor: colors.tabBackground,
  },
  hit: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 12,
    paddingHorizontal: widthScale(16),
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
  },
  info: { flex: 1 },
  counts: { width: widthScale(200), gap: 2, paddingVertical: 10 },
});
