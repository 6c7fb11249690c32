import type { PendingOrder } from '../../src/api/accounts';
import type { OrderHistoryPage, OrderHistoryRow } from '../../src/api/orders';

import { Area, unitOf } from '../area';

// Past orders, and those that wait for somebody's approval.

const day = 86_400_000;
const shortDate = (offset: number) => {
  const [year, month, date] = new Date(Date.now() + offset * day).toISOString().slice(0, 10).split('-');
  return `${month}/${date}/${year} 10:15 AM`;
};

/** By the service's numbers: 8 is sent, 11 confirmed, 9 invoiced, 4 cancelled. */
const states = { 8: 'SENT', 11: 'CONFIRMED', 9: 'INVOICED', 4: 'CANCELLED' } as const;

export const orders: Area = (app) => {
  const waiting: PendingOrder[] = [
    pending(901, 'Over budget', 'Pier Kiosk', 'PK-02', 412.8, 14, true),
    pending(902, 'New distributor', 'Harbour Grill', 'HG-01', 1288.4, 1, false),
  ];

  app.post('/order/v1/api/previousOrder/orders', (c) => {
    const unit = unitOf(c);
    const account = unit.accounts[0]!;
    const content = ([11, 8, 9, 11, 4] as const).map((orderStatusId, index): OrderHistoryRow => ({
      trackingNumber: 88_100 + index,
      invoiceIds: 0,
      orderId: 88_100 + index,
      accountId: account.id,
      accountName: account.name,
      accountCode: account.code,
      purchaseOrderCode: `PO-${unit.code}-${240 - index}`,
      orderStatusId,
      orderStatusName: states[orderStatusId],
      distributionCenterName: account.center,
      formattedTotalPrice: ['$684.20', '$1,120.00', '$75.10', '$240.00', '$18.00'][index]!,
      itemCount: [12, 31, 1, 6, 2][index]!,
      createdBy: c.var.asker.user.fullName,
      formattedDatetimeCreated: shortDate(-1 - index * 3),
      formattedDeliveryDate: shortDate(2 - index * 3),
    }));
    return c.json<OrderHistoryPage>({ content, totalElements: content.length, first: true, number: 0 });
  });

  app.get('/order/v1/api/orderWorkflow/pendingOrders', (c) => c.json(waiting));
  app.post('/order/v1/api/orderWorkflow/workflows', (c) => c.json(waiting));
  for (const decision of ['denyOrderWorkflow', 'deferOrderWorkflow', 'approveOrderWorkflow'])
    app.post(`/order/v1/api/orderWorkflow/${decision}`, (c) => {
      const row = c.req.query('workflowApproverRowId');
      const index = waiting.findIndex(({ worktableApproverId }) => String(worktableApproverId) === row);
      if (index < 0) return c.json({ message: `No order waits as ${row}` }, 404);
      // A deferred order goes to the next approver; nobody but this one is asked here.
      waiting.splice(index, 1);
      return c.json({ success: true });
    });
};

function pending(
  id: number,
  workflowName: string,
  unitName: string,
  unitNumber: string,
  totalPrice: number,
  items: number,
  allowDefer: boolean,
): PendingOrder {
  const at = (offset: number) => new Date(Date.now() + offset * day).toISOString().slice(0, 19);
  return {
    worktableApproverId: id,
    orderId: id + 50_000,
    organizationId: 1101,
    workflowName,
    unitName,
    unitNumber,
    totalPrice,
    submittedBy: 'Bea Santos [bsantos]',
    orderDatetimeCreated: at(-1),
    allowDefer,
    accountName: 'Coastline Foods',
    accountCode: 'CF-2211',
    orderDetails: {
      accountId: 7003,
      items,
      deliveryDate: at(3),
      createdDatetimeUTC: at(-1),
      orderItemNotesEnable: true,
    },
  };
}
