import dayjs from 'dayjs';
import localizedFormat from 'dayjs/plugin/localizedFormat';
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { PendingOrder } from '#/api/accounts';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { Loader } from '#/components/layers/Loader';
import { navigation, showHome } from '#/components/navigation';
import { Decision, useOrderDecision } from '#/components/orders/useOrderDecision';
import { dayOf } from '#/foundation/day';
import { ImageName, images } from '#/foundation/images';
import { colors, normalize } from '#/foundation/theme';
import { countText } from '#/foundation/words';
import { currencyFormat } from '#/session/prices';
import { TextKey, translate } from '#/texts';

import { OrderCard, OrderDates, OrderLine } from '#/components/orders/OrderCard';
import { dashBoardStyles } from '#/components/orders/dashBoardStyles';
import { Section, Strip } from './Section';

dayjs.extend(localizedFormat);

const buttons: readonly { decision: Decision; label: TextKey; picture: ImageName; color: string }[] = [
  { decision: 'deny', label: 'DENY', picture: 'Deny', color: '#E25241' },
  { decision: 'defer', label: 'DEFER', picture: 'Defer', color: '#2196F3' },
  { decision: 'approve', label: 'APPROVE', picture: 'Correct', color: '#67AC5C' },
];

/** Orders that wait for the user, who can decide them from here. */
export function OrdersToApprove({ orders }: { orders: readonly PendingOrder[] }) {
  const decide = useOrderDecision();
  const [busy, setBusy] = useState(false);

  async function press(order: PendingOrder, decision: Decision) {
    try {
      await decide(order.worktableApproverId, decision, () => setBusy(true));
    } finally {
      setBusy(false);
    }
  }

  return (
    <Section
      title={translate('OrderApproval')}
      onLink={() => showHome('OrderApprovals', { fromDashboard: true })}
      count={{ value: orders.length, of: 'ordersToReview' }}
    >
      <Strip
        rows={orders}
        keyOf={(order) => String(order.worktableApproverId)}
        card={(order) => <ApprovalCard order={order} onDecide={(decision) => press(order, decision)} />}
      />
      {busy && <Loader />}
    </Section>
  );
}

function ApprovalCard({ order, onDecide }: { order: PendingOrder; onDecide: (decision: Decision) => void }) {
  const { items, deliveryDate, createdDatetimeUTC } = order.orderDetails ?? {};
  const name = [order.workflowName, order.unitName].filter(Boolean).join(', ');
  return (
    <OrderCard
      name={name}
      title={order.workflowName}
      state={{ text: translate('PENDING').replace('*', ''), color: colors.yellow }}
      place={[order.unitName, order.unitNumber]}
      total={currencyFormat(order.totalPrice)}
      items={items == null ? '' : countText(items, translate('item'), translate('items')).toLowerCase()}
      onPress={() =>
        navigation.navigate('TabOrderDetails', { data: order, fromOrderApproval: true, fromHome: true })
      }
      buttons={
        <View style={styles.buttons}>
          {buttons
            .filter(({ decision }) => decision !== 'defer' || order.allowDefer)
            .map(({ decision, label, picture, color }) => (
              <Pressable
                key={decision}
                role="button"
                aria-label={`${translate(label)}, ${name}`}
                onPress={() => onDecide(decision)}
                style={styles.button}
              >
                <DecorativeImage source={images[picture]} style={[styles.icon, { tintColor: color }]} />
                <Text style={[dashBoardStyles.buttonTextOrder, { color }]}>{translate(label)}</Text>
              </Pressable>
            ))}
        </View>
      }
    >
      <OrderLine>
        {order.accountName?.trim()} - #{order.accountCode}
      </OrderLine>
      <OrderLine>
        {translate('OrderedBy')} {ordererOf(order)}
      </OrderLine>
      <OrderDates
        delivery={`${translate('DeliveryDate')}: ${dayText(deliveryDate)}`}
        ordered={`${translate('Ordered')}: ${dayText(createdDatetimeUTC)}`}
      />
    </OrderCard>
  );
}

/** The day as the service writes it, in whatever time zone. */
const dayText = (text?: string | null) => dayOf(text)?.format('ll') ?? '';

/** "Ann Lee [alee]" names "alee"; a text without brackets is the name. */
const ordererOf = ({ submittedBy }: PendingOrder) => submittedBy?.match(/\[([^\]]*)/)?.[1] ?? submittedBy;

const styles = StyleSheet.create({
  buttons: {
    flexDirection: 'row',
    justifyContent: 'flex-end',
    borderTopWidth: 1,
    borderColor: colors.borderGray,
  },
  button: {
    minHeight: TOUCH_TARGET,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 16,
  },
  icon: { width: normalize(20), height: normalize(20), resizeMode: 'contain' },
});
