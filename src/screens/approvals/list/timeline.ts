import type { PendingOrder } from '#/api/approvals';
import { timeOf, utcTimeOf } from '#/foundation/day';

type TimelineRow = {
  order: PendingOrder;
  /** Only on the row that opens a day. */
  day: string | null;
  time: string | null;
  isLast: boolean;
};

/**
 * Newest first; equal stamps keep the service's order, and orders without one come last. The day is taken as it is
 * written, the time of day is read as UTC.
 */
export function sortOrderData(orders: readonly PendingOrder[]): TimelineRow[] {
  const dated = orders
    .map((order) => ({ order, local: timeOf(order.orderDatetimeCreated) }))
    .sort((one, other) => (other.local?.valueOf() ?? 0) - (one.local?.valueOf() ?? 0));
  return dated.map(({ order, local }, index) => {
    const above = dated[index - 1]?.local;
    const newDate = local !== null && !above?.isSame(local, 'day');
    return {
      order,
      day: newDate ? local.format('DD MMM') : null,
      time: utcTimeOf(order.orderDatetimeCreated)?.format('hh:mm A') ?? null,
      isLast: index === dated.length - 1,
    };
  });
}
