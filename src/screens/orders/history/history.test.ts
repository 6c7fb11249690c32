/*
 * Checks that timelineOf sorts and labels rows, and that withoutRepeats drops a row that was sent
 * twice.
 */
import type { OrderHistoryRow } from '#/api/orders';

import { timelineOf, withoutRepeats } from './history';

const rows = (...all: Partial<OrderHistoryRow>[]) => all as OrderHistoryRow[];

test('the timeline runs from the newest to the undated, and repeats the day unless two agree to the second', () => {
  const given = rows(
    { poNumber: 'undated' },
    { poNumber: 'early', orderDate: '2026-03-04T09:14:05' },
    { poNumber: 'twin', orderDate: '2026-03-04T09:14:05' },
    { poNumber: 'invoice', invoicedDate: '2026-03-04T13:30:00' },
  );
  // No row has totalRows, so the 4 passed in makes index 3 the last. The invoice has no orderDate
  // and is placed by its invoicedDate.
  expect(timelineOf(given, 4).map(({ row, day, time, isLast }) => [row.poNumber, day, time, isLast])).toEqual(
    [
      ['invoice', '04 Mar', '01:30 PM', false],
      ['early', '04 Mar', '09:14 AM', false],
      ['twin', null, '09:14 AM', false],
      ['undated', null, null, true],
    ],
  );
});

test('a row that a later page repeats is dropped; rows without an order are told apart', () => {
  const order = { trackingNumber: 1, invoiceIds: 0 };
  const others = [{ invoiceIds: 1 }, { invoiceIds: 2 }, { invoiceIds: 0, receiptId: 1 }];
  // The repeated order has the key "1 0 " twice, while the others give " 1 ", " 2 " and " 0 1".
  expect(withoutRepeats(rows(order, ...others, { ...order }))).toEqual([order, ...others]);
});
