import type { PendingOrder } from '#/api/approvals';
import { timeOf } from '#/foundation/day';

type TimelineRow = {
  order: PendingOrder;
  /** Only on the row that opens a day. */
  day: string | null;
  time: string | null;
  isLast: boolean;
};

/** Newest first; equal stamps keep the service's order, and orders without one come last. */
export function sortOrderData(orders: readonly PendingOrder[]): TimelineRow[] {
  const dated = orders
    .map((order) => ({ order, ...readStamp(order.orderDatetimeCreated) }))
    .sort((one, other) => (other.local?.valueOf() ?? 0) - (one.local?.valueOf() ?? 0));
  return dated.map(({ order, local, utc }, index) => {
    const above = dated[index - 1]?.local;
    const newDate = local !== null && !above?.isSame(local, 'day');
    return {
      order,
      day: newDate ? local.format('DD MMM') : null,
      time: utc?.format('hh:mm A') ?? null,
      isLast: index === dated.length - 1,
    };
  });
}

/** The service names no zone. The day is taken as it is written; the time of day is read as UTC. */
function readStamp(stamp: string | null) {
  const lacksZone = stamp !== null && /[T ][\d:.]+$/.test(stamp);
  return { local: timeOf(stamp), utc: timeOf(lacksZone ? `${stamp}Z` : stamp) };
}
