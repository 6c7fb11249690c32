/*
 * Draws the tabs and rows of the receiving list for phones and tablets, from the `home` object
 * that `useReceivingList` returns. `ReceivingRows` hands each item to the memoized `Row`, which
 * builds one set of card props and lays it out as a timeline entry on tablets or as a card with a
 * full button on phones. Taps travel back through `selectTab` and `onButtonPress`, so no state is
 * kept here.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import type { ReceiptListRow } from '#/api/receipts';
import { Button } from '#/components/controls/Button';
import { EmptyView, ListSpinner, LoadFailed } from '#/components/controls/EmptyView';
import { TabStrip } from '#/components/controls/TabStrip';
import { TextLink } from '#/components/controls/TextLink';
import { FieldList } from '#/components/fields/FieldList';
import { OrderCard, OrderLine, OrderSource } from '#/components/orders/OrderCard';
import { Timeline } from '#/components/orders/Timeline';
import { dayOf } from '#/foundation/day';
import { form, isTablet } from '#/foundation/device';
import { colors, textSize } from '#/foundation/theme';
import { translate } from '#/texts';

import { continuesReceipt, dateText, itemsText, ordererText, receiptTabs, tabText, totalText } from './rows';
import type { ReceivingList } from './useReceivingList';

/**
 * A tab's `code` serves as its id and also as its index in `receiptTabs`, so the two must stay
 * equal: code 1 selects the entry at position 1. A reordered array with unchanged codes would open
 * the wrong tab.
 */
export const ReceivingTabs = ({ home }: { home: ReceivingList }) => (
  <TabStrip
    tabs={receiptTabs.map((tab) => ({ id: tab.code, text: tabText(tab, home.counts) }))}
    selected={home.tab.code}
    onSelect={(code) => home.selectTab(receiptTabs[code])}
    style={styles.tabs}
    textStyle={!isTablet && styles.tabText}
  />
);

/**
 * Rows are keyed by position, which stays unique even if two rows carry the same ids. `contentKey`
 * names what a row shows: order 7 without an invoice and with receipt 12 gives "7,,12". The footer
 * spinner is for phones; the tablet screen shows `loadingMore` through its frame.
 */
export function ReceivingRows({ home }: { home: ReceivingList }) {
  const { list, mayManage, onButtonPress } = home;
  return (
    <FieldList
      data={list.rows}
      keyExtractor={(_, index) => String(index)}
      contentKey={({ orderId, invoiceId, receiptId }) => [orderId, invoiceId, receiptId].join()}
      renderItem={({ item, index }) => (
        <Row row={item} isLast={index === list.rows.length - 1} {...{ mayManage, onButtonPress }} />
      )}
      ListEmptyComponent={<NoRows home={home} />}
      ListFooterComponent={<ListSpinner animating={list.loadingMore && !isTablet} />}
      onEndReached={list.more}
      onEndReachedThreshold={0.5}
      initialNumToRender={10}
      maxToRenderPerBatch={10}
      windowSize={21}
      contentContainerStyle={styles.rows}
    />
  );
}

/**
 * The order of these checks matters. Rows are also missing during a load and after a failure, and
 * neither may be reported as "nothing to receive". The failure is tested before `isAnswered`, so
 * that a list that has not been answered can still offer a retry.
 */
function NoRows({ home }: { home: ReceivingList }) {
  if (home.list.loading) return null;
  if (home.list.failed) return <LoadFailed onRetry={home.reload} />;
  if (!home.isAnswered) return null;
  if (home.isSearched) return <EmptyView title={translate('noResultsFound')} />;
  return (
    <EmptyView
      picture="EmptyReceiving"
      title={translate('noOrdersReadyToBeReceivedYet')}
      message={translate('noOrdersReadyMessage')}
    />
  );
}

type RowProps = Pick<ReceivingList, 'mayManage' | 'onButtonPress'> & { row: ReceiptListRow; isLast: boolean };

/**
 * `memo` skips a row whose props are unchanged, so `onButtonPress` has to keep its identity
 * between renders. When a page is appended, the row that was last renders again because `isLast`
 * changes.
 */
const Row = memo(function Row({ row, isLast, mayManage, onButtonPress }: RowProps) {
  const continues = continuesReceipt(row);
  const title = `${translate('PONumber')} ${row.poNumber ?? ''}`;
  const text = translate(continues ? 'continueCreatingReceipt' : 'createReceipt').toUpperCase();
  // Continuing a receipt needs no right, creating one does: a row of status 1 stays enabled for
  // everyone, one of status 0 or 2 is disabled without `mayManage`. The name includes the order's
  // title, since many rows share the same button text.
  const button = { name: `${text}, ${title}`.trim(), disabled: !continues && !mayManage };
  const press = () => void onButtonPress(row);
  const card = {
    title,
    state: {
      text: row.receiptStatusName?.toUpperCase() ?? '',
      color: continues ? colors.warningText : colors.grayScale3,
    },
    place: [row.distributionCenterName ?? '', `#${isTablet ? '' : ' '}${row.accountNumber ?? ''}`] as const,
    // The count stands first here, above the total.
    total: itemsText(row, form),
    items: totalText(row),
    fullWidth: true,
  };

  if (isTablet)
    return (
      <Timeline day={dayOf(row.deliveryDate)?.format('DD MMM')} isLast={isLast}>
        <OrderCard {...card} action={<TextLink {...button} text={text} onPress={press} />}>
          <OrderSource
            facts={[
              { picture: 'Orders', text: dateText('Ordered', row.orderDate) },
              { picture: 'User', text: `${translate('OrderedBy')} ${ordererText(row)}` },
            ]}
          />
        </OrderCard>
      </Timeline>
    );
  return (
    <OrderCard
      {...card}
      buttons={
        <View style={styles.button}>
          <Button
            {...button}
            buttonText={text}
            isEmptyButton={continues}
            onButtonPress={press}
            filledbuttonText={styles.buttonText}
          />
        </View>
      }
    >
      <OrderLine>{dateText('Ordered', row.orderDate)}</OrderLine>
      <OrderLine color={colors.seaGreen}>{dateText('DeliveryDate', row.deliveryDate)}</OrderLine>
    </OrderCard>
  );
});

const styles = StyleSheet.create({
  tabs: { borderBottomWidth: 1, borderBottomColor: colors.grayScale1 },
  tabText: { fontSize: textSize(12) },
  rows: { flexGrow: 1, gap: isTablet ? 0 : 12, padding: isTablet ? 8 : 16 },
  button: { padding: 12, borderTopWidth: 1, borderTopColor: colors.borderGray },
  buttonText: { fontSize: textSize(14) },
});
