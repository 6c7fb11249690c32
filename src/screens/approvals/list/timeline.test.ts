/*
 * Checks how pending orders are sorted and grouped by day, with stamps from both sources, two
 * equal stamps and one order without any.
 */
import dayjs from 'dayjs';

import type { PendingOrder } from '#/api/approvals';

import { sortOrderData } from './timeline';

test('orders stand newest first, and the first of each day names it', () => {
  // The position in this array becomes the order's id, so the equal stamps at 2 and 4 show that
  // ties keep their sequence.
  const stamps = [
    '2026-03-04T23:50:00',
    null,
    '2026-03-05 08:00:00',
    '2026-03-05T14:30:00',
    '2026-03-05 08:00:00',
  ];
  const rows = sortOrderData([
    ...stamps.map(
      (createdDatetimeUTC, orderId) => ({ orderId, orderDetails: { createdDatetimeUTC } }) as PendingOrder,
    ),
    { orderId: 5, orderDatetimeCreated: '2026-03-04T09:00:00' } as PendingOrder,
  ]);
  expect(rows.map(({ order, day }) => [order.orderId, day])).toEqual([
    [3, '05 Mar'],
    [2, null],
    [4, null],
    [0, '04 Mar'],
    [5, null],
    [1, null],
  ]);
  // Built from UTC and formatted in the local zone, as the code under test does.
  expect(rows[0]?.time).toBe(dayjs(Date.UTC(2026, 2, 5, 14, 30)).format('hh:mm A'));
  expect(rows[4]?.time).toBe('09:00 AM');
  expect(rows[5]?.time).toBeNull();
});
