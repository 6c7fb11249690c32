import { HTTPException } from 'hono/http-exception';

import type { ReceiptListPage, ReceiptListRow } from '#/api/receipts';
import type * as api from '#/api/receiving';

import { Area, pageOf, visitOf } from '../area';
import { totalOf } from '../model/cart';
import { isoText, money, stateName } from '../model/format';
import { accountOf, accountsNamed } from '../model/offers';
import { invoiceTotalOf, orderOf } from '../model/orders';
import { addReceipt, dateOf, openReceiptOf, receiptTotalsOf } from '../model/receipts';
import { matchesText } from '../model/search';
import type { Invoice, Order, Receipt, Site, Visit } from '../model/site';
import { demoReceiving } from '../seeds/receiving';

// What a unit has to receive, and the beginning of a receipt.

const base = '/order/v1/api/receipts';

export const receiving: Area = (app, { world }) => {
  world.seed(demoReceiving);

  app.post(`${base}/orders`, async (c) => {
    const visit = visitOf(c);
    const { selectedAccountIds, searchText, statuses, filters } = await c.req.json<api.ReceiptListQuery>();
    const allows = (wanted: readonly unknown[] | undefined, value: unknown) =>
      !wanted?.length || wanted.map(String).includes(String(value));
    const found = deliveriesOf(visit.site, selectedAccountIds).filter(
      ({ account, poNumber, orderedBy }) =>
        matchesText(searchText, poNumber, account.center, account.name, account.code) &&
        allows(filters?.accountIds, account.id) &&
        allows(filters?.distributorNames, account.center) &&
        allows(filters?.orderedBy, orderedBy),
    );
    const page = pageOf(c, withStatus(found, statuses));
    const notStartedCount = withStatus(found, [0]).length;
    return c.json({
      ...page,
      content: page.content.map((delivery) => rowOf(visit, delivery)),
      inProgressCount: found.length - notStartedCount,
      notStartedCount,
    } satisfies ReceiptListPage);
  });

  app.post(`${base}/orders-filter`, async (c) => {
    const { selectedAccountIds, status } = await c.req.json<api.FilterOptionsQuery>();
    const found = withStatus(deliveriesOf(visitOf(c).site, selectedAccountIds), status);
    const accounts = [...new Set(found.map(({ account }) => account))];
    return c.json({
      distributorNames: [...new Set(accounts.map(({ center }) => center))],
      accountNames: accounts.map(({ id, name }) => ({ accountId: id, accountName: name })),
      orderedBy: [...new Set(found.flatMap(({ orderedBy }) => orderedBy || []))],
    } satisfies api.ReceiptFacets);
  });

  app.post(`${base}/create`, async (c) => {
    const { unitId, orderId, invoiceId } = await c.req.json<api.StartReceiptBody>();
    const { site } = visitOf(c, unitId);
    const order = orderId ? orderOf(site, orderId) : null;
    const invoice = site.invoices.find(({ id }) => id === Number(invoiceId));
    const document = order ? { order } : invoice && { invoice };
    if (!document) throw new HTTPException(404, { message: `There is no invoice ${invoiceId}` });
    const begun = site.receipts.find(
      (one) => !one.closed && (order ? one.order === order : one.invoice === invoice),
    );
    return c.json((begun ?? addReceipt(site, document)).id);
  });

  app.post(`${base}/check-duplicate`, async (c) => {
    const { unitId, accountId, deliveryDate, currentReceiptId } =
      await c.req.json<api.DuplicateReceiptCheck>();
    return c.json(
      visitOf(c, unitId).site.receipts.some(
        (one) =>
          one.id !== Number(currentReceiptId) &&
          one.account.id === Number(accountId) &&
          isoText(one.deliveryDate).startsWith(deliveryDate),
      ),
    );
  });

  app.post(`${base}/createWithoutPO`, async (c) => {
    const body = await c.req.json<api.ReceiptWithoutPoBody>();
    const { site } = visitOf(c, body.unitId);
    return c.json(addReceipt(site, fieldsOf(site, body)).id);
  });

  app.put(`${base}/edit-without-po`, async (c) => {
    const body = await c.req.json<api.ReceiptWithoutPoBody>();
    const { site } = visitOf(c, body.unitId);
    const receipt = openReceiptOf(site, body.receiptId);
    const fields = fieldsOf(site, body);
    if (fields.account.id !== receipt.account.id) receipt.lines = [];
    return c.json(Object.assign(receipt, fields).id);
  });
};

const fieldsOf = (site: Site, body: api.ReceiptWithoutPoBody) => ({
  account: accountOf(site, body.accountId),
  orderDate: dateOf(body.dateSubmitted),
  deliveryDate: dateOf(body.dateDelivered),
  poNumber: body.purchaseOrderCode || null,
  invoiceNumber: body.invoiceNumber || null,
  submittedBy: body.submittedByName,
  deliveryNote: body.deliveryNote,
});

type Sources = { order?: Order; invoice?: Invoice; receipt?: Receipt };
type Delivery = ReturnType<typeof deliveryOf>;

function deliveryOf(first: Order | Invoice | Receipt, { order, invoice, receipt }: Sources) {
  return {
    ...{ order, invoice, receipt },
    account: receipt?.account ?? first.account,
    deliveryDate: receipt?.deliveryDate ?? first.deliveryDate,
    orderDate: receipt?.orderDate ?? first.createdAt,
    poNumber: receipt?.poNumber ?? order?.poNumber ?? invoice?.number ?? null,
    orderedBy: receipt?.submittedBy ?? order?.orderedBy.fullName ?? null,
    status: receipt ? 1 : order?.isUnderWay ? 2 : 0,
  };
}

/** Sent orders and invoices without an order that have no closed receipt, and open receipts of neither. */
function deliveriesOf(site: Site, accountIds: api.ReceiptListQuery['selectedAccountIds']): Delivery[] {
  const documentOf = ({ order, invoice }: Receipt) => order ?? invoice;
  const open = site.receipts.filter(({ closed }) => !closed);
  const openOf = new Map(open.map((receipt) => [documentOf(receipt), receipt]));
  const received = new Set(site.receipts.filter(({ closed }) => closed).map(documentOf));
  const isDue = (document: Order | Invoice) => openOf.has(document) || !received.has(document);
  const accounts = accountsNamed(site, accountIds).map(({ id }) => id);
  return [
    ...site.orders
      .filter((order) => (order.stage === 'sent' || order.stage === 'confirmed') && isDue(order))
      .map((order) => deliveryOf(order, { order, receipt: openOf.get(order) })),
    ...site.invoices
      .filter((invoice) => !invoice.order && isDue(invoice))
      .map((invoice) => deliveryOf(invoice, { invoice, receipt: openOf.get(invoice) })),
    ...open.filter((receipt) => !documentOf(receipt)).map((receipt) => deliveryOf(receipt, { receipt })),
  ]
    .filter(({ account }) => accounts.includes(account.id))
    .sort((one, other) => other.deliveryDate.getTime() - one.deliveryDate.getTime());
}

const withStatus = (deliveries: Delivery[], statuses: api.ReceiptStatuses) =>
  deliveries.filter(({ status }) => !statuses || statuses.includes(status));

function rowOf(visit: Visit, { order, invoice, receipt, account, ...delivery }: Delivery): ReceiptListRow {
  const total = receipt
    ? receiptTotalsOf(visit, receipt).totalReceivedPrice
    : invoice && invoiceTotalOf(invoice);
  return {
    receiptId: receipt?.id ?? null,
    orderId: order?.id ?? null,
    invoiceId: invoice?.id ?? null,
    accountId: account.id,
    accountNumber: account.code,
    poNumber: delivery.poNumber,
    receiptStatusId: delivery.status,
    receiptStatusName: stateName(visit, ['Not started', 'In progress', 'Under way'][delivery.status]!),
    distributionCenterName: account.center,
    orderItemCount: order?.lines.length ?? null,
    receiptLineItems: (receipt ?? invoice)?.lines.length ?? null,
    formattedOrderTotal: order ? money(visit, totalOf(order.lines)) : null,
    formattedReceiptTotal: total == null ? null : money(visit, total),
    orderDate: isoText(delivery.orderDate),
    deliveryDate: isoText(delivery.deliveryDate),
    submittedByName: delivery.orderedBy,
  };
}
