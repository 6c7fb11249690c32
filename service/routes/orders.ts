import type { OrderHistoryPage, OrderHistoryRow } from '#/api/orders';

import { Area, visitOf } from '../area';
import { totalOf } from '../model/cart';
import { formattedDate, money } from '../model/format';
import { AccountIds, accountsNamed } from '../model/offers';
import { newestFirst, statusOf } from '../model/orders';
import { demoOrders } from '../seeds/orders';

// Past orders.

export const orders: Area = (app, { world }) => {
  world.seed(demoOrders);

  app.post('/order/v1/api/previousOrder/orders', async (c) => {
    const body = await c.req.json<{ unitId: number; selectedAccountIds: AccountIds }>();
    const visit = visitOf(c, body.unitId);
    const accounts = accountsNamed(visit.site, body.selectedAccountIds);
    const found = newestFirst(visit.site.orders).filter(({ account }) => accounts.includes(account));
    const content = found.slice(0, 50).map((order): OrderHistoryRow => {
      const status = statusOf(visit.site, order);
      return {
        trackingNumber: order.id,
        invoiceIds: 0,
        orderId: order.id,
        accountId: order.account.id,
        accountName: order.account.name,
        accountCode: order.account.code,
        purchaseOrderCode: order.poNumber ?? undefined,
        orderStatusId: status.id,
        orderStatusName: status.name,
        distributionCenterName: order.account.center,
        formattedTotalPrice: money(visit, totalOf(order.lines)),
        itemCount: order.lines.length,
        createdBy: order.orderedBy.fullName,
        formattedDatetimeCreated: formattedDate(order.createdAt),
        formattedDeliveryDate: formattedDate(order.deliveryDate),
      };
    });
    return c.json<OrderHistoryPage>({ content, totalElements: found.length, first: true, number: 0 });
  });
};
