import type { PendingOrder } from '#/api/approvals';
import { Loader } from '#/components/layers/Loader';
import { navigation, showHome } from '#/components/navigation';
import { OrderDates, OrderLine } from '#/components/orders/OrderCard';
import {
  accountOf,
  dayText,
  deliveryOf,
  ordererOf,
  PendingOrderCard,
} from '#/components/orders/PendingOrderCard';
import { decisionsUnderWay, useOrderDecision } from '#/components/orders/useOrderDecision';
import { useAtom } from '#/foundation/atom';
import { translate } from '#/texts';

import { Section, Strip } from './Section';

const open = (data: PendingOrder) =>
  navigation.navigate('TabOrderDetails', { data, fromOrderApproval: true, fromHome: true });

/** As the service writes it, while the list of approvals takes the device's zone: both are agreed on. */
const orderedOn = ({ orderDetails, orderDatetimeCreated }: PendingOrder) =>
  dayText(orderDetails?.createdDatetimeUTC ?? orderDatetimeCreated);

/** Orders that wait for the user, who can decide them from here. */
export function OrdersToApprove({ orders }: { orders: readonly PendingOrder[] }) {
  const decide = useOrderDecision();
  const busy = useAtom(decisionsUnderWay).length > 0;
  return (
    <Section
      title={translate('OrderApproval')}
      onLink={() => showHome('OrderApprovals', { fromDashboard: true })}
      count={{ value: orders.length, of: 'ordersToReview' }}
    >
      <Strip
        rows={orders}
        keyOf={(order) => String(order.worktableApproverId)}
        card={(order) => (
          <PendingOrderCard order={order} onOpen={open} onDecide={decide}>
            <OrderLine>{accountOf(order)}</OrderLine>
            <OrderLine>{`${translate('OrderedBy')} ${ordererOf(order)}`}</OrderLine>
            <OrderDates
              delivery={deliveryOf(order)}
              ordered={`${translate('Ordered')}: ${orderedOn(order)}`}
            />
          </PendingOrderCard>
        )}
      />
      {busy && <Loader />}
    </Section>
  );
}
