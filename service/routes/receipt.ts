import { HTTPException } from 'hono/http-exception';

import type { ReceiptHeader, ReceiptPage } from '#/api/receipts';
import type * as api from '#/api/receiving';

import { Area, visitOf } from '../area';
import { formattedDate } from '../model/format';
import { addOwnProduct, hasCustomerNumber, levelsByProduct } from '../model/inventory';
import { productOf } from '../model/offers';
import type { Product } from '../model/product';
import {
  dateOf,
  itemsOf,
  openReceiptOf,
  receiptLineOf,
  receiptOf,
  receiptProductOf,
  receiptTotalsOf,
} from '../model/receipts';
import { assignBarcode, matchesProduct } from '../model/search';
import type { Receipt, ReceiptLine, Site } from '../model/site';

// One receipt: reading it, and filling it in.

const base = '/order/v1/api/receipts';

export const receipt: Area = (app) => {
  app.get(`${base}/receipt-header`, (c) => {
    const { site } = visitOf(c);
    return c.json(headerOf(site, receiptOf(site, c.req.query('receiptId'))));
  });

  app.get(`${base}/receipt-total-summary`, (c) => {
    const visit = visitOf(c);
    return c.json(receiptTotalsOf(visit, receiptOf(visit.site, c.req.query('receiptId'))));
  });

  app.post(`${base}/receipt-products`, async (c) => {
    const query = await c.req.json<api.ReceiptProductsQuery>();
    const visit = visitOf(c, query.unitId);
    const asked = receiptOf(visit.site, query.receiptId);
    const levels = query.addClassificationsMapping ? levelsByProduct(visit.site) : null;
    const lines = asked.lines.filter(({ product }) =>
      query.productId
        ? product.id === Number(query.productId)
        : matchesProduct(visit.site, product, query.searchText),
    );
    const field = ({ BRAND: 'brand', PRODUCTDESC: 'name' } as const)[c.req.query('sort') as string];
    if (field)
      lines.sort((one, other) => (one.product[field] ?? '').localeCompare(other.product[field] ?? ''));
    const content = lines.map((line) => ({
      ...receiptProductOf(visit, asked, line),
      classificationIdsMapping: levels && (levels.get(line.product.id) ?? []).map(({ id }) => id),
    }));
    return c.json({ content, totalElements: content.length, number: 0, last: true } satisfies ReceiptPage);
  });

  app.post(`${base}/save-partially`, async (c) => {
    const { unitId, receiptId, itemsChanged } = await c.req.json<api.SavePartiallyBody>();
    const items = itemsOf(openReceiptOf(visitOf(c, unitId).site, receiptId).lines);
    // All is checked before anything is changed.
    const changes = itemsChanged.map((change) => {
      const found = items.find(({ item }) => item.id === change.receiptItemId);
      if (!found) throw new HTTPException(404, { message: `There is no item ${change.receiptItemId}` });
      const ofItem = {
        received: amountIn(change.receivedQuantity),
        ...(change.receivedPrice !== undefined && { price: amountIn(change.receivedPrice) }),
        ...(change.deliveryDate && { deliveryDate: dateOf(change.deliveryDate) }),
      };
      const ofLine = {
        temperature: numberIn(change.temperatureValue),
        temperatureScale: change.temperatureScale,
      };
      return { ...found, ofItem, ofLine };
    });
    for (const { line, item, ofItem, ofLine } of changes) {
      Object.assign(item, ofItem);
      Object.assign(line, ofLine);
    }
    return c.json(true);
  });

  app.post(`${base}/createUpdateAdditionalCharges`, async (c) => {
    const body = await c.req.json<api.AdditionalCharge>();
    const { charges } = openReceiptOf(visitOf(c, body.unitId).site, body.receiptId);
    const {
      receiptAdjustmentTypeId: typeId,
      receiptAdjustmentDescription: description,
      sequenceNumber,
    } = body;
    const charge = {
      typeId,
      sequenceNumber,
      description,
      amount: amountIn(body.receiptAdjustmentAmount) ?? 0,
    };
    const known = charges.find((one) => one.typeId === typeId && one.sequenceNumber === sequenceNumber);
    if (known) Object.assign(known, charge);
    else charges.push(charge);
    return c.json(true);
  });

  app.post(`${base}/add-products`, async (c) => {
    const body = await c.req.json<api.AddProductsToReceiptBody>();
    const { site } = visitOf(c, body.unitId);
    const { lines } = openReceiptOf(site, body.receiptId);
    const wanted = body.products.map(({ productId, caseQuantity, eachQuantity }) => ({
      product: productOf(site, productId),
      cases: amountIn(caseQuantity),
      eaches: amountIn(eachQuantity),
    }));
    if (body.offCatalogItem)
      wanted.push({ product: addOwnProduct(site, body.offCatalogItem), cases: 1, eaches: null });

    const productIdError: number[] = [];
    for (const { product, cases, eaches } of wanted) {
      if (lines.some((line) => line.product.id === product.id)) productIdError.push(product.id);
      else lines.push(addedLine(site, product, cases, eaches));
    }
    const code = body.barCodeToMap?.barCode;
    if (code && wanted[0]) assignBarcode(site, wanted[0].product, code);
    return c.json({
      productIdError,
      barCodeAssigned: Boolean(code && wanted[0]),
    } satisfies api.AddProductsResult);
  });

  app.get('/catalog/v1/api/checkDuplicateOffCatalogItem', (c) =>
    c.json(hasCustomerNumber(visitOf(c).site, c.req.query('customSKU') ?? '')),
  );
};

function addedLine(site: Site, product: Product, cases: number | null, eaches: number | null): ReceiptLine {
  const line = receiptLineOf(site, product);
  if (line.cases) line.cases.received = cases;
  if (line.eaches) line.eaches.received = eaches;
  return line;
}

/** An empty text is none; what is no number is refused. */
function numberIn(sent: number | string | null | undefined): number | null {
  if (sent === '' || sent === null || sent === undefined) return null;
  if (!/^-?(\d+\.?\d*|\.\d+)$/.test(String(sent)))
    throw new HTTPException(400, { message: `"${sent}" is no number` });
  return Number(sent);
}

function amountIn(sent: number | string | null | undefined): number | null {
  const amount = numberIn(sent);
  if (amount !== null && amount < 0) throw new HTTPException(400, { message: `${sent} is below zero` });
  return amount;
}

function headerOf(
  { unit }: Site,
  { account, order, invoice, closed, rejection, ...own }: Receipt,
): ReceiptHeader {
  const ordered = own.orderDate ?? order?.createdAt ?? invoice?.createdAt;
  const [firstName, ...lastNames] = closed?.by.fullName.split(' ') ?? [];
  return {
    receiptId: own.id,
    purchaseOrderCode: own.poNumber,
    distributorName: account.name,
    distributionCenterName: account.center,
    accountName: account.name,
    accountNumber: account.code,
    formattedOrderedDate: ordered ? formattedDate(ordered) : null,
    formattedSubmittedDate: order && formattedDate(order.createdAt),
    formattedReceiptedDate: formattedDate(own.createdAt),
    formattedDeliveryDate: formattedDate(own.deliveryDate),
    formattedDatetimeClosedBy: closed && formattedDate(closed.at),
    submittedBy: own.submittedBy,
    trackingNumber: order && String(order.id),
    invoiceId: invoice?.id ?? null,
    invoiceNumbers: own.invoiceNumber,
    shipTo: order && { name: unit.name },
    billTo: order && { name: unit.name },
    deliveryType: order?.deliveryMethod ?? null,
    deliveryNote: own.deliveryNote,
    notes: rejection?.note ?? null,
    receiptSource: order ? 'Order' : invoice ? 'Invoice' : 'Manual',
    receivedBy: closed?.receivedBy ?? null,
    closedByFirstName: firstName ?? null,
    closedByLastName: closed && lastNames.join(' '),
    rejectionReasons: rejection?.reason ?? null,
  };
}
