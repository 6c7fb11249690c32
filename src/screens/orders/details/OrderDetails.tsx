/*
 * Draws the phone screen of an order from the one object that useOrderDetails returns. The loaded
 * lines are narrowed by the search text and handed to the list, whose header holds the stage tabs,
 * the collapsible figures and, once the stage is settled, the search row. Pressed images leave
 * through navigation, with a type that tells those of a line from those of the summary. The bar at
 * the bottom holds at most one button, which either continues a receipt or reorders.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { OrderHistoryRow, RejectionImageKind } from '#/api/orders';
import type { RejectionImage } from '#/api/receipts';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { IconButton, TOUCH_TARGET } from '#/components/controls/IconButton';
import { EmptyView, LoadFailed } from '#/components/controls/EmptyView';
import { Pill } from '#/components/controls/Pill';
import { PillTabs } from '#/components/controls/PillTabs';
import { FieldList } from '#/components/fields/FieldList';
import { FormButtons } from '#/components/fields/FormButtons';
import { Header } from '#/components/frames/Header';
import { Loader } from '#/components/layers/Loader';
import { navigation } from '#/components/navigation';
import { SearchBarNew } from '#/components/search/SearchField';
import { useGoBack } from '#/components/useGoBack';
import { useStableCallback } from '#/foundation/atom';
import { StringConstant } from '#/foundation/codes';
import { images } from '#/foundation/images';
import { colors, normalize, textBold } from '#/foundation/theme';
import { filterLines } from '#/ordering/lineList';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { StatusChip } from '../summaries/StatusChip';
import { SummaryPane } from '../summaries/SummaryPane';
import { OrderLineCard } from './OrderLineCard';
import { ReceiptInProgress } from './ReceiptInProgress';
import { hasOrder, offersReorder } from './stages';
import { Details, useOrderDetails } from './useOrderDetails';

/** One order on phones. Tabs, details and search row head the one list, so only the lines in view are rendered. */
export function OrderDetails() {
  const details = useOrderDetails();
  const { row, unitId, stage, lines, askedAt, busy, search, reorderLine } = details;
  const goBack = useGoBack();
  // The search narrows lines that are already loaded. Code that asks whether the stage has lines
  // at all must test the unfiltered list, since a search without hits is not an empty stage.
  const shown = filterLines(lines, search.text);
  const kind = stage?.kind ?? 'ORDER';
  // Stays undefined while there is no summary; the ordered quantity is then worded without a date.
  const orderedAt = details.summary?.orderCreatedDate;

  // Both sources of images end here. Lines pass itemRejectedImage and the summary passes
  // rejectedAllImage, so the target screen can tell them apart.
  const viewImages = (data: readonly RejectionImage[], type: RejectionImageKind) =>
    navigation.navigate('viewImages', { data, unitId, type });
  const onImages = useStableCallback((data: readonly RejectionImage[]) =>
    viewImages(data, StringConstant.itemRejectedImage),
  );

  // A known stage that is either idle or already has lines. With lines on screen, the search row
  // and the button therefore stay in place while busy is true; with none, both wait until busy
  // ends.
  const isSettled = stage !== null && (!busy || lines.length > 0);
  // Continuing a receipt wins over reordering. If neither applies the value is false, which the
  // bar and insetBottom both test: the list gets insetBottom exactly when no bar is drawn beneath
  // it.
  const button = details.canContinueReceipt
    ? { text: translate('continueCreatingReceipt'), onPress: details.continueReceipt }
    : offersReorder(kind) && hasOrder(row) && { text: translate('reorderAll'), onPress: details.reorderAll };
  // While busy, an empty list renders nothing of its own, so a message about missing products
  // cannot appear under the loader.
  return (
    <View style={styles.page}>
      <Header headerText={getHeaderText(row)} showBack goBack={goBack} showCart showCartItems />
      <FieldList
        revealsRows
        insetBottom={!(isSettled && button)}
        bounces={false}
        data={shown}
        keyExtractor={({ key }) => key}
        renderItem={({ item, index }) => (
          <OrderLineCard
            line={item}
            row={index}
            onReorder={reorderLine}
            {...{ kind, askedAt, orderedAt, onImages }}
          />
        )}
        ListHeaderComponent={
          <>
            <Summary
              details={details}
              onImages={(data) => viewImages(data, StringConstant.rejectedAllImage)}
            />
            {isSettled && stage.loadsLines && <SearchRow details={details} count={shown.length} />}
          </>
        }
        ListEmptyComponent={busy ? null : <NoLines details={details} />}
        contentContainerStyle={styles.content}
      />
      {isSettled && button && <FormButtons isBar buttons={[button]} />}
      {details.refused.element}
      {busy && <Loader />}
    </View>
  );
}

/**
 * The title prefers the PO number, then the tracking number, then a general text. An empty or null
 * poNumber falls through to the next choice.
 */
function getHeaderText(row: OrderHistoryRow): string {
  if (row.poNumber) return `${translate('PONumber')} ${row.poNumber}`;
  return hasOrder(row)
    ? `${translate('trackingNumberHash')} ${row.trackingNumber}`
    : translate('orderDetails');
}

type SummaryProps = { details: Details; onImages: (images: readonly RejectionImage[]) => void };

/** The stage tabs, and below them the figures of the chosen one. */
function Summary({ details: { tabs, chipStatus, paneRows }, onImages }: SummaryProps) {
  // Closed at first, and closed again by each choice of a tab.
  const [enableDropDown, setDropDown] = useState(false);
  return (
    <View style={styles.summary}>
      <PillTabs
        {...tabs}
        onSelect={(index) => {
          // The open figures belong to the stage being left, so they are folded away with the
          // change of tab. This handler must stand after the spread of tabs: placed before it, the
          // onSelect inside tabs would win and the pane would stay open.
          setDropDown(false);
          tabs.onSelect(index);
        }}
      />
      <View style={styles.box}>
        <Pressable
          role="button"
          aria-expanded={enableDropDown}
          onPress={() => setDropDown(!enableDropDown)}
          style={styles.bar}
        >
          <DecorativeImage source={enableDropDown ? images.UpArrow : images.DownArrow} style={styles.arrow} />
          <Text style={[styles.title, styles.wide]}>{translate('details')}</Text>
          <StatusChip status={chipStatus} compact />
        </Pressable>
        {enableDropDown && <SummaryPane rows={paneRows} onImages={onImages} />}
      </View>
    </View>
  );
}

/**
 * The count is that of the lines left after the search, so 12 loaded lines with 3 matches show 3.
 * The filter icon changes colour as soon as filterData is set.
 */
function SearchRow({ details: { search, filter }, count }: { details: Details; count: number }) {
  return (
    <View style={[styles.box, styles.searchRow]}>
      <IconButton
        picture="Filter"
        name={a11yLabel('filter')}
        size={18}
        color={filter.filterData ? colors.blueShade : colors.grayScale3}
        onPress={filter.open}
      />
      <Text role="heading" style={styles.title}>
        {translate('itemList')}
      </Text>
      <Pill>{String(count)}</Pill>
      <SearchBarNew
        search={search}
        autoFocus
        onScanOpen={() => search.show('')}
        closedStyle={styles.wide}
        openStyle={styles.searchField}
      />
    </View>
  );
}

function NoLines({ details: { failed, lines, stage, search, filter, reload } }: { details: Details }) {
  // Tests the loaded lines, not the visible ones. If lines are there despite a failure, the search
  // has emptied the list, and a retry would not answer that.
  if (failed && lines.length === 0) return <LoadFailed onRetry={reload} />;
  // With a filter set, no lines may only mean that nothing matched, so the notice about an
  // unfinished receipt is held back.
  if (stage?.inProgress && lines.length === 0 && !filter.filterData) return <ReceiptInProgress />;
  // The message needs something that accounts for the empty list: a search, a filter, or the lack
  // of a stage. A chosen stage that is empty without any of these shows nothing.
  const isExplained = search.text !== '' || filter.filterData || !stage;
  return isExplained ? <EmptyView message={translate('noProductsAvailable')} /> : null;
}

const edge = normalize(12);

/**
 * The search row has square lower corners because the cards below it have no top border: its
 * bottom edge closes the first card. Both keep a side margin of normalize(12), so their side
 * borders meet; change the two together.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.screenBackground },
  content: { paddingBottom: edge },
  summary: { gap: edge, padding: edge },
  box: {
    borderWidth: 1,
    borderColor: colors.rule,
    borderRadius: normalize(8),
    backgroundColor: colors.white,
  },
  bar: {
    minHeight: TOUCH_TARGET,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: edge,
  },
  arrow: { width: normalize(12), height: normalize(12), resizeMode: 'contain', tintColor: colors.blackShade },
  title: { ...textBold(14), marginRight: 8 },
  wide: { flexGrow: 1 },
  searchRow: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    marginHorizontal: edge,
    borderBottomLeftRadius: 0,
    borderBottomRightRadius: 0,
  },
  /** A line of its own: beside the title a word would not fit. */
  searchField: { flexBasis: '90%', marginHorizontal: 8, marginBottom: 8 },
});
