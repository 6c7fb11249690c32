/*
 * Makes and finds a site's orders and invoices and works out the status that an order shows.
 * `addOrder` and `addInvoice` fill in defaults and store the result on the site; an invoice made
 * from an order takes over its account and, unless given others, its confirmed lines. No status is
 * stored beyond the order's stage: `statusOf` looks first at the receipts, then at the invoices
 * and last at the stage.
 */
import { HTTPException } from 'hono/http-exception';

import type { Id } from '#/api/endpoint';

import type { User } from '../demo';
import { totalOf } from './cart';
import { sum } from './format';
import type { ShortLine } from './lists';
import { Approval, Invoice, Line, nextId, Order, OrderLine, Receipt, Site } from './site';

// Orders, and the invoices that hang on them.

type NewLine = ShortLine | (Line & Partial<OrderLine>);

/**
 * Tells the two forms apart by the key `product`, which a tuple lacks. The long form is copied
 * field by field, so that whatever else a cart line carries stays out of the order.
 */
function lineOf(line: NewLine): OrderLine {
  if (!('product' in line)) return { product: line[0], cases: line[1], eaches: line[2] ?? 0, note: null };
  const { product, cases, eaches, note = null, confirmed } = line;
  return { product, cases, eaches, note, confirmed };
}

type NewOrder = Pick<Order, 'account' | 'orderedBy'> &
  Partial<Omit<Order, 'id' | 'lines' | 'approval'>> & {
    /** Lines of the cart will do. */
    lines: readonly NewLine[];
    /** With it the order waits for the unit's approvers. */
    approval?: Pick<Approval, 'workflowName'> & Partial<Omit<Approval, 'id'>>;
  };

/** Makes every order, from a checkout or for the demo. Unless told otherwise it is sent now and comes in two days. */
export function addOrder(
  site: Site,
  { lines, approval, createdAt = new Date(), ...fields }: NewOrder,
): Order {
  // The id also gives the PO number: 12,345 becomes 100 + 2,345 = 2445. Ids that lie 10,000 apart
  // share a number, so look orders up by id.
  const id = nextId(site, 'order');
  // `fields` may replace the defaults above it, the stage included; what follows it is fixed. The
  // approval is spread in the same way, with its id last.
  const order: Order = {
    stage: approval ? 'waiting' : 'sent',
    poNumber: `PO-${site.unit.code}-${100 + (id % 10_000)}`,
    deliveryDate: new Date(createdAt.getTime() + 2 * 86_400_000),
    deliveryMethod: 'Delivery',
    notes: null,
    separateInvoices: false,
    ...fields,
    id,
    createdAt,
    lines: lines.map(lineOf),
    approval: approval
      ? {
          reason: null,
          allowDefer: true,
          allowsNotes: true,
          limit: null,
          deferredBy: [],
          ...approval,
          id: nextId(site, 'approval'),
        }
      : null,
  };
  site.orders.push(order);
  return order;
}

export function orderOf(site: Site, id: Id | null | undefined): Order {
  const order = site.orders.find((one) => one.id === Number(id));
  if (!order) throw new HTTPException(404, { message: `There is no order ${id}` });
  return order;
}

/**
 * Sorts a copy, since `sort` works in place and would reorder the site's own array. Those made at
 * the same moment keep their order.
 */
export const newestFirst = <Made extends { createdAt: Date }>(all: readonly Made[]) =>
  [...all].sort((one, other) => other.createdAt.getTime() - one.createdAt.getTime());

/** What the distributor will bring. */
export const confirmedLines = ({ lines }: Order): Line[] =>
  lines.map((line) => ({
    product: line.product,
    cases: (line.confirmed ?? line).cases,
    eaches: (line.confirmed ?? line).eaches,
  }));

/** The unit's orders that wait for this user's decision. */
export function waitingFor({ unit, orders }: Site, { username }: User) {
  // Who is no approver of the unit gets nothing, whatever is waiting. An approver who has deferred
  // an order no longer sees it, while the others still do.
  if (!unit.approvers.includes(username)) return [];
  return orders.filter(
    (order): order is Order & { approval: Approval } =>
      order.stage === 'waiting' && order.approval !== null && !order.approval.deferredBy.includes(username),
  );
}

// Invoices

type NewInvoice = Partial<Omit<Invoice, 'id' | 'lines'>> &
  (
    | { order: Order; lines?: readonly NewLine[] }
    | (Pick<Invoice, 'account'> & { order?: null; lines: readonly NewLine[] })
  );

/** Of an order, with all that was confirmed unless `lines` says otherwise; or of an account alone. */
export function addInvoice(site: Site, fields: NewInvoice): Invoice {
  const id = nextId(site, 'invoice');
  // The invoice's own date wins, then the order's, then the day it was made, then now. It also
  // serves as `createdAt` where none is given.
  const deliveryDate = fields.deliveryDate ?? fields.order?.deliveryDate ?? fields.createdAt ?? new Date();
  // The order's account replaces one passed in `fields`. Passing `lines: []` with an order gives
  // an invoice without lines, because only absent lines fall back to the confirmed ones.
  const invoice: Invoice = {
    number: `INV-${4000 + (id % 10_000)}`,
    createdAt: deliveryDate,
    taxes: [],
    allowances: 0,
    fees: 0,
    ...fields,
    id,
    deliveryDate,
    order: fields.order ?? null,
    account: fields.order ? fields.order.account : fields.account,
    lines: fields.order && !fields.lines ? confirmedLines(fields.order) : (fields.lines ?? []).map(lineOf),
  };
  site.invoices.push(invoice);
  return invoice;
}

/**
 * Allowances are stored as positive amounts and taken off here: lines of 100, taxes of 8, fees of
 * 5 and allowances of 10 make 103.
 */
export const invoiceTotalOf = ({ lines, taxes, fees, allowances }: Invoice) =>
  sum([totalOf(lines), ...taxes.map(({ amount }) => amount), fees, -allowances]);

/**
 * Compares the objects themselves, not their ids, so pass the order that the site holds: a copy of
 * it finds nothing.
 */
export const invoicesOf = ({ invoices }: Site, order: Order) => invoices.filter((one) => one.order === order);
export const receiptsOf = ({ receipts }: Site, order: Order) => receipts.filter((one) => one.order === order);

// Statuses

export type OrderStatus = { id: number; name: string };

/** 11 is confirmed with changes, 26 an invoice without an order. */
export const statuses = {
  sent: { id: 7, name: 'Sent' },
  confirmed: { id: 8, name: 'Confirmed' },
  confirmedWithChanges: { id: 11, name: 'Confirmed with changes' },
  cancelled: { id: 9, name: 'Cancelled' },
  invoiced: { id: 10, name: 'Invoiced' },
  invoiceOnly: { id: 26, name: 'Invoice only' },
  denied: { id: 12, name: 'Denied' },
  waiting: { id: 13, name: 'Pending approval' },
  receiving: { id: 20, name: 'Receipt in progress' },
  rejected: { id: 21, name: 'Delivery rejected' },
  received: { id: 22, name: 'Received' },
  partlyReceived: { id: 25, name: 'Partly received' },
} satisfies Record<string, OrderStatus>;

/** Follows from what hangs on the order, so that beginning, closing or deleting a receipt has nothing to set. */
export function statusOf(site: Site, order: Order): OrderStatus {
  const receipts = receiptsOf(site, order);
  // An open receipt tells the status even if others are closed; when all are closed, the one added
  // last does.
  const telling = receipts.find(({ closed }) => !closed) ?? receipts.at(-1);
  if (telling) return receiptStatusOf(telling);
  if (invoicesOf(site, order).length) return statuses.invoiced;
  const isChanged = order.stage === 'confirmed' && order.lines.some(({ confirmed }) => confirmed);
  // The stage serves as the key, so each stage an order can have needs an entry of that name in
  // `statuses`.
  return statuses[isChanged ? 'confirmedWithChanges' : order.stage];
}

export function receiptStatusOf({ closed, rejection, lines }: Receipt): OrderStatus {
  if (!closed) return statuses.receiving;
  if (rejection) return statuses.rejected;
  // Cases and eaches are judged separately, and a surplus of one does not make up for the other.
  // Of 5 expected, 5 received and 1 rejected leave 4, which is short; 6 received and none rejected
  // is not.
  const isShort = lines
    .flatMap(({ cases, eaches }) => [cases, eaches])
    .some((item) => item && (item.received ?? 0) - (item.rejection?.quantity ?? 0) < (item.expected ?? 0));
  return isShort ? statuses.partlyReceived : statuses.received;
}
