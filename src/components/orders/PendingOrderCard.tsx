import { ReactNode } from 'react';

import type { PendingOrder } from '#/api/approvals';
import { dayOf } from '#/foundation/day';
import { colors } from '#/foundation/theme';
import { currencyFormat } from '#/session/prices';
import { labelOf, translate } from '#/texts';
import { itemsInsideLine } from '#/texts/countText';

import { DecisionButtons } from './DecisionButtons';
import { OrderCard } from './OrderCard';
import type { Decision } from './useOrderDecision';

export type PendingOrderProps = {
  order: PendingOrder;
  onOpen: (order: PendingOrder) => void;
  onDecide: (order: PendingOrder, decision: Decision) => void;
};

type PendingOrderCardProps = PendingOrderProps & {
  fullWidth?: boolean;
  /** Further lines. */
  children: ReactNode;
};

/** An order that waits for the user, who can open it or decide it from here. */
export function PendingOrderCard({ order, onOpen, onDecide, fullWidth, children }: PendingOrderCardProps) {
  const name = [order.workflowName, order.unitName].filter(Boolean).join(', ');
  return (
    <OrderCard
      name={name}
      fullWidth={fullWidth}
      title={order.workflowName}
      state={pendingState()}
      place={[order.unitName, order.unitNumber]}
      total={currencyFormat(order.totalPrice)}
      items={itemsInsideLine(order.orderDetails?.items)}
      onPress={() => onOpen(order)}
      buttons={<DecisionButtons order={order} of={name} onDecide={(decision) => onDecide(order, decision)} />}
    >
      {children}
    </OrderCard>
  );
}

export const pendingState = () => ({
  text: translate('PENDING').replace('*', ''),
  color: colors.warningText,
  dot: colors.yellow,
});

/** "alee [Ann Lee]" names "Ann Lee"; a text without brackets names nobody. */
export const ordererOf = ({ submittedBy }: PendingOrder) => submittedBy?.match(/\[([^[\]]*)/)?.[1] ?? '';

export const accountOf = ({ accountName, accountCode }: PendingOrder) =>
  `${accountName?.trim() ?? ''} - #${accountCode ?? ''}`;

/** The day as the service writes it, in whatever time zone. */
export const dayText = (text: string | null | undefined) => dayOf(text)?.format('ll') ?? '';

export const deliveryOf = ({ orderDetails }: PendingOrder) =>
  `${labelOf('DeliveryDate')} ${dayText(orderDetails?.deliveryDate)}`;
