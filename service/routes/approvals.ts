import type { PendingOrder } from '#/api/accounts';

import type { Area } from '../area';
import type { Unit, User } from '../demo';
import { totalOf } from '../model/cart';
import { isoText } from '../model/format';
import { waitingFor } from '../model/orders';
import type { Approval, Order } from '../model/site';
import { demoApprovals } from '../seeds/approvals';

// Orders that wait for somebody's approval.

type Waiting = { unit: Unit; order: Order & { approval: Approval } };

export const approvals: Area = (app, { world, units }) => {
  world.seed(demoApprovals);

  const waiting = (user: User): Waiting[] =>
    units
      .filter(({ approvers }) => approvers.includes(user.username))
      .flatMap((unit) => waitingFor(world.siteOf(unit), user).map((order) => ({ unit, order })));

  const path = '/order/v1/api/orderWorkflow';
  app.get(`${path}/pendingOrders`, (c) => c.json(waiting(c.var.asker.user).map(pendingOrderOf)));
  app.post(`${path}/workflows`, (c) => c.json(waiting(c.var.asker.user).map(pendingOrderOf)));

  const decisions: Record<string, (order: Waiting['order'], user: User) => void> = {
    approveOrderWorkflow: (order) => (order.stage = 'sent'),
    denyOrderWorkflow: (order) => (order.stage = 'denied'),
    deferOrderWorkflow: (order, { username }) => order.approval.deferredBy.push(username),
  };
  for (const [name, decide] of Object.entries(decisions))
    app.post(`${path}/${name}`, (c) => {
      const { user } = c.var.asker;
      const row = Number(c.req.query('workflowApproverRowId'));
      const found = waiting(user).find(({ order }) => order.approval.id === row);
      if (!found)
        return c.json({ errorCode: 12, message: 'This order no longer waits for your approval.' }, 409);
      decide(found.order, user);
      return c.json({ success: true });
    });
};

const pendingOrderOf = ({ unit, order }: Waiting): PendingOrder => ({
  worktableApproverId: order.approval.id,
  orderId: order.id,
  organizationId: unit.id,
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
