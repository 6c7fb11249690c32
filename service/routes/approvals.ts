/*
 * Lets approvers list, filter, inspect, change and decide the orders that wait for them. `waiting`
 * gathers these orders across the units where the asker is an approver, and the lists, the facets
 * and the decisions all start from it. A decision names the id of the approval, not of the order;
 * `awaited` finds it again among the waiting ones before anything changes. Decisions write
 * straight to the order in its site, mostly by setting its `stage`.
 */
import type { Context } from 'hono';
import { HTTPException } from 'hono/http-exception';

import type {
  ApprovalFacets,
  ApprovedChanges,
  OrderItemNote,
  PendingOrder,
  PendingOrderQuery,
  SubstituteProduct,
  WorkflowOrderDetails,
} from '#/api/approvals';
import type { Id } from '#/api/endpoint';
import type { OrderLinesQuery } from '#/api/orders';

import { approverVisitOf, Area, Env } from '../area';
import type { Unit } from '../demo';
import { quantitiesOf, totalOf } from '../model/cart';
import { formattedDate, isoText, money } from '../model/format';
import { orderLineOf } from '../model/history';
import { offerOf } from '../model/offers';
import { orderOf, waitingFor } from '../model/orders';
import { allows, matchesText, passesFilter } from '../model/search';
import type { Approval, Order, OrderLine, Site } from '../model/site';
import { demoApprovals } from '../seeds/approvals';

// Orders that wait for somebody's approval.

type Waiting = { unit: Unit; order: Order & { approval: Approval } };

const path = '/order/v1/api/orderWorkflow';

export const approvals: Area = (app, { world, units }) => {
  // Has to run before a site is first asked for: `siteOf` runs the seeds once, when it makes the
  // site, and a later seed would miss it.
  world.seed(demoApprovals);

  // Asking for the site of a unit also makes and seeds it, so orders show up even in units that
  // nobody has opened yet.
  function waiting(c: Context<Env>): Waiting[] {
    const { user } = c.var.asker;
    return units
      .filter(({ approvers }) => approvers.includes(user.username))
      .flatMap((unit) => waitingFor(world.siteOf(unit), user).map((order) => ({ unit, order })));
  }

  app.get(`${path}/pendingOrders`, (c) => c.json(waiting(c).map(pendingOrderOf)));

  app.post(`${path}/workflows`, async (c) => {
    const { searchText, accountIds, dcIds, submittedBy } = await c.req.json<PendingOrderQuery>();
    // All four conditions must hold, and an empty one does not narrow. The order's id is searched
    // as text, so "12" also finds order 3120.
    const found = waiting(c).filter(({ unit, order: { id, approval, account, orderedBy } }) => {
      const texts = [approval.workflowName, unit.name, unit.code, account.name, account.code];
      return (
        matchesText(searchText, ...texts, orderedBy.fullName, id) &&
        allows(accountIds, account.id) &&
        allows(dcIds, account.centerId) &&
        allows(submittedBy, orderedBy.fullName)
      );
    });
    return c.json(found.map(pendingOrderOf));
  });

  app.get(`${path}/filters`, (c) => {
    const orders = waiting(c).map(({ order }) => order);
    // The map keeps one row for each id. Where an id comes twice, the later name wins but the
    // earlier place in the list remains.
    const rowsOf = (pairs: [Id, string][]) =>
      [...new Map(pairs)].map(([filterId, filterValue]) => ({ filterId, filterValue }));
    return c.json<ApprovalFacets>({
      accounts: rowsOf(orders.map(({ account }) => [account.id, `${account.name} - #${account.code}`])),
      distributorCenters: rowsOf(orders.map(({ account }) => [account.centerId, account.center])),
      submittedBy: [...new Set(orders.map(({ orderedBy }) => orderedBy.fullName))],
    });
  });

  app.post('/order/v1/api/previousOrder/workflowOrderDetails', async (c) => {
    const visit = approverVisitOf(c);
    const query = await c.req.json<OrderLinesQuery>();
    const order = orderOf(visit.site, query.orderId);
    const { account, lines } = order;
    // Made once for all lines, because with `inventoryProductsOnly` it collects the product ids of
    // the whole inventory.
    const passes = passesFilter(visit.site, query);
    // The filter narrows only the list of lines. `itemCount` and the total still cover the whole
    // order: with 3 of 10 lines passing, the count stays 10.
    return c.json<WorkflowOrderDetails>({
      productInfoBaseList: lines
        .filter(({ product }) => passes({ account, product }))
        .map((line) => ({ ...orderLineOf(visit, account, line.product, line), leadDays: 2 })),
      previousOrderInfo: {
        id: order.id,
        distributorName: account.name,
        distributionCenterName: account.center,
        accountName: account.name,
        accountCode: account.code,
        formattedDatetimeCreated: formattedDate(order.createdAt),
        formattedDeliveryDate: formattedDate(order.deliveryDate).slice(0, 10),
        submittedByName: order.orderedBy.fullName,
        shipToName: visit.site.unit.name,
        deliveryMethodCode: order.deliveryMethod,
        itemCount: lines.length,
        formattedTotalPrice: money(visit, totalOf(lines)),
      },
    });
  });

  app.post(`${path}/itemNote`, async (c) => {
    const { orderId, productId, itemNotes } = await c.req.json<OrderItemNote>();
    lineOf(orderOf(approverVisitOf(c).site, orderId), productId).note = itemNotes;
    return c.json({ success: true });
  });

  // A missing id becomes NaN, which equals nothing, and so ends in the same refusal as an order
  // that is no longer waiting.
  function awaited(c: Context<Env>, row: Id | undefined): Waiting {
    const found = waiting(c).find(({ order }) => order.approval.id === Number(row));
    if (!found) throw refusal('This order no longer waits for your approval.');
    return found;
  }

  // The keys are the last part of each route's path, so renaming one changes the address that the
  // app must call.
  const decisions: Record<string, (order: Waiting['order'], username: string) => void> = {
    approveOrderWorkflow: (order) => (order.stage = 'sent'),
    denyOrderWorkflow: (order) => (order.stage = 'denied'),
    // Leaves the stage as it is and only records who passed the order on. The check comes first,
    // so a refused deferral records nothing.
    deferOrderWorkflow(order, username) {
      if (!order.approval.allowDefer) throw refusal('This order cannot be deferred.');
      order.approval.deferredBy.push(username);
    },
  };
  for (const [name, decide] of Object.entries(decisions))
    app.post(`${path}/${name}`, (c) => {
      decide(awaited(c, c.req.query('workflowApproverRowId')).order, c.var.asker.user.username);
      return c.json({ success: true });
    });

  app.post(`${path}/approveOrderWorkflowSubstitution`, async (c) => {
    const { worktableApproverId, substituteProducts } = await c.req.json<ApprovedChanges>();
    const { unit, order } = awaited(c, worktableApproverId);
    // Works on new lines and leaves the order untouched, so that a refusal below changes nothing.
    const lines = changedLines(world.siteOf(unit), order, substituteProducts);
    const { limit } = order.approval;
    // The limit itself is still allowed: with a limit of 500, a total of 500 passes and 500.01 is
    // refused. Null means no limit.
    if (limit !== null && totalOf(lines) > limit)
      throw refusal(`These changes lift the order above its limit of ${money(c.var.asker, limit)}.`);
    order.lines = lines;
    order.stage = 'sent';
    return c.json({ success: true });
  });
};

/**
 * The app reads the JSON body, which has to be given as `res`; from the message alone Hono would
 * answer in plain text.
 */
const refusal = (message: string) =>
  new HTTPException(409, { message, res: Response.json({ errorCode: 12, message }, { status: 409 }) });

/**
 * Gives the order's own line, not a copy, so that the item note can be written into it. Ids may
 * arrive as text, hence `Number`. If two lines hold the same product, the first is taken.
 */
function lineOf({ lines }: Order, productId: Id): OrderLine {
  const line = lines.find(({ product }) => product.id === Number(productId));
  if (!line) throw new HTTPException(400, { message: `The order holds no product ${productId}` });
  return line;
}

/** Another product takes the line's place and note; 0 and 0 take the line out. */
function changedLines(site: Site, order: Order, changes: readonly SubstituteProduct[]): OrderLine[] {
  // Keyed by the line itself. A change for a product that the order lacks throws here, before any
  // line is built; of two changes to one line, the last counts.
  const byLine = new Map(changes.map((change) => [lineOf(order, change.productId), change]));
  return order.lines.flatMap((line) => {
    const change = byLine.get(line);
    if (!change) return line;
    const { substituteProductId: productId, substituteCaseQtyOrdered, substituteEachQtyOrdered } = change;
    const quantities = quantitiesOf(substituteCaseQtyOrdered, substituteEachQtyOrdered);
    if (!quantities.cases && !quantities.eaches) return [];
    const isReplaced = Number(productId) !== line.product.id;
    // A changed quantity keeps the product that the line already has. Only a different id is
    // looked up, among what the order's account sells.
    const { product } = isReplaced ? offerOf(site, { accountId: order.account.id, productId }) : line;
    // The order of the spreads matters: the new quantities and product replace the old ones, and
    // the note remains. Five cases of one product, changed to 3 and 0 of another, become three
    // cases of the other with the same note.
    return { ...line, ...quantities, product };
  });
}

/**
 * `worktableApproverId` is what the app sends back with a decision, and what `awaited` looks for.
 * `items` counts lines, not cases or eaches.
 */
const pendingOrderOf = ({ unit, order }: Waiting): PendingOrder => ({
  worktableApproverId: order.approval.id,
  orderId: order.id,
  organizationId: unit.id,
  poNumber: order.poNumber,
  workflowName: order.approval.workflowName,
  unitName: unit.name,
  unitNumber: unit.code,
  totalPrice: totalOf(order.lines),
  submittedBy: `${order.orderedBy.username} [${order.orderedBy.fullName}]`,
  orderDatetimeCreated: isoText(order.createdAt),
  allowDefer: order.approval.allowDefer,
  accountName: order.account.name,
  accountCode: order.account.code,
  orderDetails: {
    accountId: order.account.id,
    items: order.lines.length,
    deliveryDate: isoText(order.deliveryDate),
    createdDatetimeUTC: isoText(order.createdAt),
    orderItemNotesEnable: order.approval.allowsNotes,
  },
});
