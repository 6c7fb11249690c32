import type { OrderHistoryRow } from '#/api/orders';
import { navigation, showHome } from '#/components/navigation';
import { dayOf } from '#/foundation/day';
import { isTablet } from '#/foundation/device';
import { colors } from '#/foundation/theme';
import { TextKey, translate } from '#/texts';

import { OrderCard, OrderDates, OrderLine } from '#/components/orders/OrderCard';
import { Section, Strip } from './Section';

/** What the unit has ordered and the distributor has confirmed. */
export function PlacedOrders({ orders }: { orders: readonly OrderHistoryRow[] }) {
  return (
    <Section
      title={translate('PlacedOrders')}
      onLink={() => showHome('OrderHistory', { fromDashboard: true })}
      count={{ value: orders.length, of: 'confirmedOrders' }}
    >
      <Strip rows={orders} keyOf={(order) => `${order.trackingNumber} ${order.orderId}`} card={placedOrder} />
    </Section>
  );
}

const placedOrder = (order: OrderHistoryRow) => {
  const title = `${translate('PONumber')} ${order.purchaseOrderCode ?? ''}`;
  const open = { data: order, fromHome: true };
  return (
    <OrderCard
      name={title}
      title={title}
      state={{ text: translate('CONFIRMED').toUpperCase(), color: colors.greenText }}
      place={[isTablet ? order.accountName : order.distributionCenterName, order.accountCode]}
      total={order.formattedTotalPrice}
      items={order.itemCount == null ? '' : `${order.itemCount} items`}
      onPress={() => navigation.navigate(isTablet ? 'TabOrderDetails' : 'OrderDetails', open)}
    >
      {isTablet ? (
        <>
          <OrderLine>{order.distributionCenterName}</OrderLine>
          <OrderLine>
            {translate('OrderedBy')} {order.createdBy}
          </OrderLine>
          <OrderDates
            delivery={dated('DeliveryDate', order.formattedDeliveryDate)}
            ordered={dated('Ordered', order.formattedDatetimeCreated)}
          />
        </>
      ) : (
        <>
          <OrderLine>{dated('Ordered', order.formattedDatetimeCreated)}</OrderLine>
          <OrderLine color={colors.greenText} lines={2}>
            {dated('ConfirmedDeliveryDate', order.formattedDeliveryDate)}
          </OrderLine>
        </>
      )}
    </OrderCard>
  );
};

/** The service writes a plain day as "MM/DD/YYYY", followed by a time that is ignored. */
function dated(label: TextKey, text?: string | null): string {
  return `${translate(label).replace(': {0}', '')}: ${dayOf(text)?.format('MMM DD, YYYY') ?? ''}`;
}
