import type { Context } from 'hono';
import { HTTPException } from 'hono/http-exception';

import type { ReceiptPage, RejectionReason, ReviewProduct } from '#/api/receipts';
import type * as api from '#/api/receiving';

import { Area, visitOf } from '../area';
import { weeksOf } from '../model/fiscalWeeks';
import { addToCounts, inventoryOf, levelOf, levelsByProduct } from '../model/inventory';
import { itemsOf, openReceiptOf, receiptProductOf } from '../model/receipts';
import { nextId, Photo, Receipt, ReceiptLine, Site } from '../model/site';
import { demoClosing } from '../seeds/closing';

// Rejections, and the ends of a receipt. Every route checks all of a request before it changes anything.

const base = '/order/v1/api/receipts';

const reasons: RejectionReason[] = [
  'Damaged',
  'Wrong temperature',
  'Past its date',
  'Poor quality',
  'Wrong product',
  'Not ordered',
].map((rejectionReasonName, index) => ({ rejectionReasonId: 41 + index, rejectionReasonName }));

export const receiptClosing: Area = (app, { world }) => {
  world.seed(demoClosing);

  app.get(`${base}/rejection-reasons`, (c) => {
    visitOf(c);
    return c.json(reasons);
  });

  app.post(`${base}/rejectReceiptItems`, async (c) => {
    const { params, files } = await formOf<api.ItemRejectionRequest>(c);
    const { site } = visitOf(c, params.unitId);
    const line = lineOf(openReceiptOf(site, params.receiptId), params.productId);
    const withdrawn = (params.deletedRejectionItems ?? []).map((one) => itemOf(line, one.receiptItemId));
    const changes = params.rejectedItems.map((sent) => {
      const item = itemOf(line, sent.receiptItemId);
      const [received, quantity] = [Number(sent.receivedQuantity), Number(sent.rejectedQuantity)];
      if (!(quantity >= 0 && quantity <= received)) refuse('More is rejected than was received');
      if (sent.rejectedQuantity === null) return { item, received, rejection: null };
      const reason = quantity > 0 || sent.rejectionReasonId ? reasonNamed(sent.rejectionReasonId) : null;
      const id = item.rejection?.id ?? nextId(site, 'rejection');
      return { item, received, rejection: { id, quantity, reason, note: sent.rejectionNote || null } };
    });
    // A picture that is sent again, after an answer was lost, takes its own place.
    const gone = [...(params.rejectionImagesToBeDeleted ?? []), ...files.map(({ fileName }) => fileName)];
    const kept = line.photos.filter(({ fileName }) => !gone.includes(fileName));
    line.photos = withPhotos(site, kept, files);
    for (const item of withdrawn) item.rejection = null;
    for (const { item, ...change } of changes) Object.assign(item, change);
    return c.json(true);
  });

  app.post(`${base}/rejectReceiptItem`, async (c) => {
    const body = await c.req.json<api.CancelRejectionBody>();
    const line = lineOf(openReceiptOf(visitOf(c, body.unitId).site, body.receiptId), body.productId);
    const items = body.deletedRejectionItems.map(({ receiptItemId }) => itemOf(line, receiptItemId));
    for (const item of items) item.rejection = null;
    line.photos = [];
    return c.json(true);
  });

  app.post(`${base}/closeReceipt`, async (c) => {
    const { params, files } = await formOf<api.RejectAllRequest>(c);
    const { site, user } = visitOf(c, params.unitId);
    const receipt = openReceiptOf(site, params.receiptId);
    const reason = reasonNamed(params.receiptRejectionReasonId);
    receipt.rejection = { reason, note: params.receiptNotes || null, photos: withPhotos(site, [], files) };
    for (const { item } of itemsOf(receipt.lines)) {
      const quantity = (item.received = item.expected ?? item.received ?? 0);
      item.rejection = quantity ? { id: nextId(site, 'rejection'), quantity, reason, note: null } : null;
    }
    receipt.closed = { at: new Date(), by: user, receivedBy: user.fullName };
    return c.json(true);
  });

  app.post(`${base}/receipt-products-review`, async (c) => {
    const query = await c.req.json<api.ReviewQuery>();
    const visit = visitOf(c, query.unitId);
    const receipt = openReceiptOf(visit.site, query.receiptId);
    const levels = levelsByProduct(visit.site);
    const content = receipt.lines.flatMap((line) => {
      const own = levels.get(line.product.id) ?? [];
      if (own.length < 2) return [];
      const classifications = own.map(({ id, path }) => ({ classificationId: id, hierarchyString: path }));
      return { ...receiptProductOf(visit, receipt, line), classifications };
    });
    const page: ReceiptPage<ReviewProduct> = {
      content,
      totalElements: content.length,
      number: 0,
      last: true,
    };
    return c.json(page);
  });

  app.post(`${base}/close`, async (c) => {
    const body = await c.req.json<api.CloseReceiptBody>();
    const { site, user } = visitOf(c, body.unitId);
    const receipt = openReceiptOf(site, body.receiptId);
    if (body.addInInventory) postToInventory(site, receipt, body);
    receipt.deliveryNote = body.deliveryNote;
    receipt.invoiceNumber = body.invoiceNumber;
    receipt.closed = { at: new Date(), by: user, receivedBy: body.receivedBy };
    return c.json(true);
  });

  app.post(`${base}/delete`, async (c) => {
    const { unitId, receiptId } = await c.req.json<api.ReceiptKey>();
    const { site } = visitOf(c, unitId);
    site.receipts.splice(site.receipts.indexOf(openReceiptOf(site, receiptId)), 1);
    return c.json(true);
  });

  app.delete(`${base}/receipt-items`, async (c) => {
    const body = await c.req.json<api.ReceiptKey & { receiptItemIds: number[] }>();
    const receipt = openReceiptOf(visitOf(c, body.unitId).site, body.receiptId);
    const named = itemsOf(receipt.lines).filter(({ item }) => body.receiptItemIds.includes(item.id));
    if (named.length !== body.receiptItemIds.length)
      throw new HTTPException(404, { message: 'No such item' });
    if (named.some(({ item }) => item.expected !== null)) refuse('An ordered item cannot be deleted');
    for (const { line, unit } of named) line[unit] = null;
    receipt.lines = receipt.lines.filter(({ cases, eaches }) => cases || eaches);
    return c.json(true);
  });
};

function refuse(message: string): never {
  throw new HTTPException(400, { message });
}

const reasonNamed = (id: number) =>
  reasons.find(({ rejectionReasonId }) => rejectionReasonId === id)?.rejectionReasonName ??
  refuse(`There is no reason ${id}`);

const lineOf = ({ lines }: Receipt, productId: unknown) =>
  lines.find(({ product }) => product.id === Number(productId)) ?? refuse(`No line holds ${productId}`);

const itemOf = (line: ReceiptLine, id: number) =>
  itemsOf([line]).find(({ item }) => item.id === id)?.item ?? refuse(`The line has no item ${id}`);

type Upload = Omit<Photo, 'id'>;

async function formOf<Params>(c: Context): Promise<{ params: Params; files: Upload[] }> {
  const form = await c.req.parseBody({ all: true }).catch(() => refuse('This is no form'));
  if (typeof form.params !== 'string') refuse('The form has no "params"');
  const files = await Promise.all(
    [form.rejectionImages ?? []].flat().map(async (part) => {
      if (typeof part === 'string' || !part.type.startsWith('image/')) refuse('A part is no image');
      return { fileName: part.name, bytes: new Uint8Array(await part.arrayBuffer()) };
    }),
  );
  if (files.reduce((size, { bytes }) => size + bytes.length, 0) > 20 * 1024 * 1024) refuse('More than 20 MB');
  return { params: JSON.parse(form.params) as Params, files };
}

function withPhotos(site: Site, kept: readonly Photo[], files: readonly Upload[]): Photo[] {
  if (kept.length + files.length > 10) refuse('More than 10 pictures');
  return [...kept, ...files.map((file) => ({ ...file, id: nextId(site, 'photo') }))];
}

function postToInventory(site: Site, receipt: Receipt, body: api.CloseReceiptBody) {
  const { fiscalInventoryId: weekId } = body;
  if (site.unit.enterprise.hasFiscalPeriods) {
    const week = weeksOf(site.unit).find(({ fiscalInventoryId }) => fiscalInventoryId === Number(weekId));
    if (week?.inventoryStatus !== 'OPEN') refuse(`The week ${weekId} is not open`);
  }
  const entries = body.inventoryQuantities.map((entry) => {
    const { caseInventoryCount: cases, eachInventoryCount: eaches } = entry;
    if (![cases, eaches].every((count) => typeof count === 'number' && count >= 0)) refuse('A count is none');
    const { product } = lineOf(receipt, entry.productId);
    const level = levelOf(inventoryOf(site), entry.classificationId);
    // A receipt counts pieces, also where the inventory holds a catch weight in pounds.
    const weight = site.unit.enterprise.countsByWeight && product.averageWeight;
    return weight
      ? { product, level, cases: cases * weight, eaches: (eaches * weight) / product.unitsPerCase }
      : { product, level, cases, eaches };
  });
  for (const { product, level, ...quantities } of entries)
    addToCounts(site, product, level.id, quantities, weekId);
}
