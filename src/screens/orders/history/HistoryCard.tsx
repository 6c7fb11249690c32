/*
 * Draws one entry of the order history as a card, in one variant for phones and one for the
 * tablet's timeline. Both take title, total and item count from `cardOf` and add their own place,
 * colors and date format. They keep no state: the parent says whether the entry was added, and
 * gets the row back when the card or its action is pressed. The action appears only for rows with
 * a tracking number, since a reorder needs one.
 */
import { StyleSheet } from 'react-native';

import type { OrderHistoryRow } from '#/api/orders';
import { Button } from '#/components/controls/Button';
import { TextLink } from '#/components/controls/TextLink';
import { getIntials, OrderCard, OrderLine, OrderSource } from '#/components/orders/OrderCard';
import { dayOf, timeOf } from '#/foundation/day';
import { colors, textSize } from '#/foundation/theme';
import { titled, translate } from '#/texts';
import { itemsInsideLine } from '#/texts/countText';

import { hasOrder } from '../details/stages';
import { getStatusColor } from './history';

type HistoryCardProps = {
  row: OrderHistoryRow;
  /** It was reordered from this list, and can be taken out of the cart again. */
  isAdded: boolean;
  onOpen: (row: OrderHistoryRow) => void;
  onReorder: (row: OrderHistoryRow) => void;
};

/** An entry of the history on phones. */
export function HistoryCard({ row, isAdded, onOpen, onReorder }: HistoryCardProps) {
  const card = cardOf(row);
  // The same button adds and removes; only its text follows `isAdded`. Its accessible name starts
  // with the card's, so equal buttons in a list can be told apart.
  const action = titled(isAdded ? 'RemoveFromCart' : 'ReOrder');
  // A missing date leaves the label standing with nothing after it.
  const ordered = timeOf(row.orderDate)?.format('MM/DD/YYYY') ?? '';
  return (
    <OrderCard
      {...card}
      state={{ text: statusOf(row), color: colors.seaGreen, background: colors.paleTeal }}
      place={[row.distributionCenterName, null]}
      onPress={() => onOpen(row)}
      action={
        hasOrder(row) && (
          <Button
            isEmptyButton
            buttonText={action}
            name={`${card.name}, ${action}`}
            filledbuttonText={styles.buttonText}
            onButtonPress={() => onReorder(row)}
          />
        )
      }
    >
      <OrderLine>{`${translate('Ordered')}: ${ordered}`}</OrderLine>
      <OrderLine lines={2}>{deliveryOf(row, 'MM/DD/YYYY')}</OrderLine>
    </OrderCard>
  );
}

/** An entry of the history on the tablet's timeline. */
export function TabHistoryCard({ row, isAdded, onOpen, onReorder }: HistoryCardProps) {
  const card = cardOf(row);
  // Only the reorder text is put in capitals here; the text for removing stays as translated.
  const action = isAdded ? translate('RemoveFromCart') : translate('ReOrder').toUpperCase();
  return (
    <OrderCard
      {...card}
      state={{ text: statusOf(row), ...getStatusColor(row.orderStatusId) }}
      place={[row.accountName, String(row.accountId ?? '')]}
      onPress={() => onOpen(row)}
      action={
        hasOrder(row) && (
          <TextLink
            text={action}
            name={`${card.name}, ${action}`}
            onPress={() => onReorder(row)}
            style={styles.link}
          />
        )
      }
    >
      <OrderSource
        initials={getIntials(translate('DCName'), 'DC')}
        name={row.distributionCenterName}
        facts={[
          { picture: 'Truck', text: deliveryOf(row, 'MMM DD, YYYY') },
          { picture: 'UserIcon', text: `${translate('OrderedBy')} ${row.submittedByName ?? ''}` },
        ]}
      />
    </OrderCard>
  );
}

/**
 * Shared by both variants, which spread it into the card and reuse `name` for their action.
 */
function cardOf(row: OrderHistoryRow) {
  // With no number the title ends in a space, which `name` trims. Status "SHIPPED" and total
  // "$10.00" then give the title text, "SHIPPED" and "$10.00" joined by commas; an empty status or
  // total drops out.
  const title = `${translate('PONumber')} ${row.poNumber ?? ''}`;
  const { itemCount, formattedTotalPrice: total } = row;
  return {
    fullWidth: true,
    title,
    // Without a number the title would not tell a screen reader one card from the next.
    name: row.poNumber ? title : [title.trim(), statusOf(row), total].filter(Boolean).join(', '),
    total,
    items: itemsInsideLine(itemCount),
  };
}

/**
 * An empty string rather than undefined, so the card's state text is always a string.
 */
const statusOf = (row: OrderHistoryRow) => row.orderStatusName?.toUpperCase() ?? '';

/**
 * The caller picks the format: numeric on phones, with the month's short name on tablets.
 */
const deliveryOf = (row: OrderHistoryRow, format: string) =>
  `${translate('DeliveryDate')}: ${dayOf(row.deliveryDate)?.format(format) ?? ''}`;

const styles = StyleSheet.create({
  buttonText: { fontSize: textSize(13) },
  link: { paddingRight: 0 },
});
