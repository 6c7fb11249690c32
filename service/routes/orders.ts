import { HTTPException } from 'hono/http-exception';

import type { Id } from '#/api/endpoint';
import type {
  OrderFacets,
  OrderHistoryFilter,
  OrderHistoryPage,
  OrderHistoryRow,
  OrderProduct,
  OrderProductsPage,
  OrderProductsQuery,
} from '#/api/orders';

import { Area, pageOf, visitOf } from '../area';
import { addOrderable } from '../model/cart';
import { formattedDate, stateName } from '../model/format';
import {
  confirmationOf,
  entriesOf,
  Entry,
  entryOfInvoice,
  entryOfOrder,
  entryOfReceipt,
  entryStatusOf,
  historyRowOf,
  ordererOf,
  orderLineOf,
  ownReceiptOf,
  poNumberOf,
  receivedOf,
  summaryOf,
} from '../model/history';
import { AccountIds, accountsNamed } from '../model/offers';
import { orderOf } from '../model/orders';
import type { Product } from '../model/product';
import { receiptOf } from '../model/receipts';
import { matchesText, passesFilter } from '../model/search';
import type { Photo, Site, Visit } from '../model/site';
import { demoOrders } from '../seeds/orders';

// Past orders, and the photographs of what was rejected.

type HistoryBody = {
  unitId: number;
  selectedAccountIds: AccountIds;
  searchText?: string | null;
  filters?: Partial<OrderHistoryFilter> | null;
};

const base = '/order/v1/api/previousOrder';

export const orders: Area = (app, { world }) => {
  world.seed(demoOrders);

  app.post(`${base}/order-invoice`, async (c) => {
    const body = await c.req.json<HistoryBody>();
    const visit = visitOf(c, body.unitId);
    const page = pageOf(c, found(visit.site, body));
    const content = page.content.map((entry) => ({
      ...historyRowOf(visit, entry),
      totalRows: page.totalElements,
    }));
    return c.json<OrderHistoryPage>({ ...page, content });
  });

  app.post(`${base}/orders`, async (c) => {
    const body = await c.req.json<HistoryBody>();
    const visit = visitOf(c, body.unitId);
    const page = pageOf(
      c,
      found(visit.site, body).filter(({ order }) => order),
    );
    return c.json<OrderHistoryPage>({
      ...page,
      content: page.content.map((entry) => recentRowOf(visit, entry)),
    });
  });

  app.get(`${base}/filters`, (c) => {
    const visit = visitOf(c);
    const { site } = visit;
    const entries = entriesOf(site, accountsNamed(site, c.req.query('selectedAccountIds')));
    const namesOf = (name: (entry: Entry) => string | null) => [
      ...new Set(entries.flatMap((one) => name(one) ?? [])),
    ];
    const statuses = [
      ...new Set(entries.map((entry) => entryStatusOf(site, entry))),
      { id: 99, name: 'Error' },
    ];
    return c.json<OrderFacets>({
      accountNames: namesOf(({ account }) => account.name),
      dcNames: namesOf(({ account }) => account.center),
      orderedBy: namesOf(ordererOf),
      orderStatuses: statuses.map(({ id, name }) => ({
        orderStatusId: id,
        filterId: id,
        filterValue: stateName(visit, name),
      })),
    });
  });

  app.get(`${base}/detail-summary`, (c) => {
    const visit = visitOf(c);
    return c.json(summaryOf(visit, entryNamed(visit.site, c.req.query())));
  });

  app.post(`${base}/order-products-details`, async (c) => {
    const query = await c.req.json<OrderProductsQuery>();
    const products = pageOf(c, linesOf(visitOf(c), query)).content;
    return c.json<OrderProductsPage>({ content: products.length ? [{ products }] : [] });
  });

  app.post(`${base}/addordertocart`, async (c) => {
    const visit = visitOf(c);
    const { account, lines } = orderOf(visit.site, (await c.req.json<{ orderId: Id }>()).orderId);
    return c.json(
      addOrderable(
        visit,
        lines.map((line) => ({ ...line, account })),
      ),
    );
  });

  app.get('/order/v1/api/receipts/receiptItemRejectionImage', (c) => {
    const { lines } = receiptOf(visitOf(c).site, c.req.query('receiptId'));
    return c.text(
      base64Of(
        lines.flatMap(({ photos }) => photos),
        c.req.query('imageId'),
      ),
    );
  });

  app.get('/order/v1/api/receipts/receiptRejectionImage', (c) => {
    const { rejection } = receiptOf(visitOf(c).site, c.req.query('receiptId'));
    return c.text(base64Of(rejection?.photos ?? [], c.req.query('imageId')));
  });
};

function found(site: Site, { selectedAccountIds, searchText, filters }: HistoryBody): Entry[] {
  const allows = (wanted: readonly Id[] | undefined, value: Id | null) =>
    !wanted?.length || wanted.map(String).includes(String(value));
  return entriesOf(site, accountsNamed(site, selectedAccountIds)).filter(
    (entry) =>
      matchesText(searchText, poNumberOf(entry), entry.order?.id, entry.account.center, ordererOf(entry)) &&
      allows(filters?.accountNames, entry.account.name) &&
      allows(filters?.dcNames, entry.account.center) &&
      allows(filters?.orderedBy, ordererOf(entry)) &&
      allows(filters?.orderStatusIds, entryStatusOf(site, entry).id),
  );
}

/** The dashboard's rows name neither invoices nor receipt, and have their dates formatted. */
function recentRowOf(visit: Visit, entry: Entry): OrderHistoryRow {
  const row = historyRowOf(visit, entry);
  return {
    ...row,
    invoiceIds: undefined,
    receiptId: undefined,
    accountCode: entry.account.code,
    purchaseOrderCode: row.poNumber,
    createdBy: row.submittedByName,
    formattedDatetimeCreated: formattedDate(entry.createdAt),
    formattedDeliveryDate: formattedDate(entry.deliveryDate),
  };
}

type Named = Partial<Record<'orderId' | 'invoiceId' | 'invoiceIds' | 'receiptId', Id | null>>;

/** Refuses another unit's with 404. */
function entryNamed(site: Site, { orderId, invoiceId, invoiceIds, receiptId }: Named): Entry {
  if (orderId) return entryOfOrder(site, orderOf(site, orderId));
  const invoice = site.invoices.find(({ id }) => id === parseInt(String(invoiceId ?? invoiceIds)));
  if (invoice) return entryOfInvoice(site, invoice);
  if (receiptId) return entryOfReceipt(receiptOf(site, receiptId));
  throw new HTTPException(404, { message: `There is no invoice ${invoiceId ?? invoiceIds}` });
}

function linesOf(visit: Visit, query: OrderProductsQuery): OrderProduct[] {
  const entry = entryNamed(visit.site, query);
  const { account, order } = entry;
  const passes = passesFilter(visit.site, query);
  const narrowed = <Line extends { product: Product }>(lines: readonly Line[] = []) =>
    lines.filter(({ product }) => passes({ account, product }));
  const rowFor = (product: Product) =>
    orderLineOf(
      visit,
      account,
      product,
      order?.lines.find((line) => line.product === product),
    );

  if (query.mode === 'INVOICED') {
    const invoices = entry.invoices.filter(({ id }) => !query.invoiceId || id === Number(query.invoiceId));
    return narrowed(invoices.flatMap(({ lines }) => lines)).map(({ product, cases, eaches }) => ({
      ...rowFor(product),
      invoicedCaseQuantity: cases,
      invoicedEachQuantity: eaches,
    }));
  }
  if (query.mode === 'RECEIPT') {
    const receipt = receiptOf(visit.site, query.receiptId || ownReceiptOf(entry)?.id);
    return narrowed(receipt.lines).map((line) => ({
      ...rowFor(line.product),
      ...receivedOf(visit, receipt, line),
    }));
  }
  return narrowed(order?.lines).map((line) => ({
    ...orderLineOf(visit, account, line.product, line),
    ...(query.mode === 'CONFIRMATION' && confirmationOf(visit, line)),
  }));
}

function base64Of(photos: readonly Photo[], imageId: string | undefined): string {
  const photo = photos.find(({ id }) => id === Number(imageId));
  if (!photo) throw new HTTPException(404, { message: `There is no picture ${imageId}` });
  return Buffer.from(photo.bytes).toString('base64');
}
