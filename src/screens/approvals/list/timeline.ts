import type { PendingOrder } from '#/api/approvals';
import { timeOf, utcTimeOf } from '#/foundation/day';

type TimelineRow = {
  order: PendingOrder;
  /** Only on the row that opens a day. */
  day: string | null;
  time: string | null;
  isLast: boolean;
};

/** In the device's zone. Of the two stamps the first is the one whose own zone is certain. */
export const createdAt = ({ orderDetails, orderDatetimeCreated }: PendingOrder) =>
  utcTimeOf(orderDetails?.createdDatetimeUTC) ?? timeOf(orderDatetimeCreated);

/** Newest first; equal stamps keep the service's order, and orders without one come last. */
export function sortOrderData(orders: readonly PendingOrder[]): TimelineRow[] {
  const dated = orders
    .map((order) => ({ order, created: createdAt(order) }))
    .sort((one, other) => (other.created?.valueOf() ?? 0) - (one.created?.valueOf() ?? 0));
  return dated.map(({ order, created }, index) => {
    const above = dated[index - 1]?.created;
    const newDate = created !== null && !above?.isSame(created, 'day');
    return {
      order,
      day: newDate ? created.format('DD MMM') : null,
      time: created?.format('hh:mm A') ?? null,
      isLast: index === dated.length - 1,
    };
  });
}
