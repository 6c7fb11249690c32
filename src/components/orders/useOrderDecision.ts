import type { ApprovedChanges, PendingOrder } from '#/api/approvals';
import type { Id } from '#/api/endpoint';
import type { FailureBody } from '#/api/pipeline';
import { captureScope } from '#/api/scope';
import { atom } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { dropApproval, postponeDashboard, refreshDashboard } from '#/session/dashboard';
import { fetchOrderApprovals } from '#/store/notificationActions';
import { isOnline, whenOnline } from '#/store/online';
import { processOrderWorkflow } from '#/store/orderApprovalActions';
import { store } from '#/store/store';
import { TextKey, translate } from '#/texts';

import { useCancellableConfirm } from '../layers/Dialog';
import { useConnectionLoss } from '../useConnectionLoss';

const texts = {
  deny: { label: 'DenyConfirmation', message: 'DenyOrder', done: 'OrderDenied' },
  defer: { label: 'DeferConfirmation', message: 'DeferOrder', done: 'OrderDeferred' },
  approve: { label: 'ApproveConfirmation', message: 'ApprovedOrderMessage', done: 'OrderHasBeenApproved' },
  approveWithChanges: {
    label: 'ApproveWithChanges',
    message: 'ApprovedOrderWithChanges',
    done: 'OrderApprovedWithChanges',
  },
} as const satisfies Record<string, Record<'label' | 'message' | 'done', TextKey>>;

/** The three buttons. An approval that carries changes is the fourth decision. */
export type Decision = 'deny' | 'defer' | 'approve';

type Options = {
  /** Makes an approval one with changes. */
  changes?: ApprovedChanges;
  /** Runs between YES and the request. False cancels the decision; the check itself tells the user why. */
  check?: () => Promise<boolean>;
  /** Called just before the request is sent. */
  onSend?: () => void;
  /** An empty reply is a failure, and a refusal is shown in the service's own words. */
  readsReply?: boolean;
};

/** The approver rows of the orders whose decision has been confirmed and not answered yet. */
export const decisionsUnderWay = atom<readonly Id[]>([]);

/** Set again after each decision. One that failed may have arrived all the same, so lists load again after it too. */
export const lastDecision = atom<{ worktableApproverId: Id; isAccepted: boolean } | null>(null);

/**
 * Asks, then sends the decision on a pending order and reloads what it affects; returns whether the service accepted
 * it.
 */
export function useOrderDecision() {
  const { confirm, cancel } = useCancellableConfirm();
  useConnectionLoss(cancel);

  async function decide(order: PendingOrder, decision: Decision, options: Options = {}): Promise<boolean> {
    const kind = decision === 'approve' && options.changes ? 'approveWithChanges' : decision;
    const { label, message } = texts[kind];
    if (!(await confirm({ label: translate(label), message: translate(message) }))) return false;
    return (await whenOnline(sendOnce)(order, kind, options)) ?? false;
  }
  return isTablet ? decide : whenOnline(decide);
}

/** Outlives the screen that asked: the tablet's detail screen closes before the response. */
async function sendOnce(order: PendingOrder, kind: keyof typeof texts, options: Options): Promise<boolean> {
  const id = order.worktableApproverId;
  if (decisionsUnderWay.get().includes(id)) return false;
  decisionsUnderWay.set([...decisionsUnderWay.get(), id]);
  try {
    return await send(order, kind, options);
  } finally {
    decisionsUnderWay.set(decisionsUnderWay.get().filter((other) => other !== id));
  }
}

async function send(order: PendingOrder, kind: keyof typeof texts, options: Options): Promise<boolean> {
  const { worktableApproverId } = order;
  const { changes, check, onSend, readsReply = false } = options;
  const isCurrent = captureScope();
  if ((check && !(await check())) || !isCurrent()) return false;

  onSend?.();
  const [isDeny, isDefer, isApprove] = [kind === 'deny', kind === 'defer', kind === 'approve'];
  const isApproveWithChanges = kind === 'approveWithChanges';
  const body = isApproveWithChanges ? changes : undefined;
  const answer = await store.dispatch(
    processOrderWorkflow(worktableApproverId, isDeny, isDefer, isApprove, isApproveWithChanges, body),
  );
  if (answer.outdated) return false;
  const isAccepted = answer.ok && !(readsReply && (answer.data ?? '') === '');
  if (isAccepted) {
    toast.success(translate(texts[kind].done));
    dropApproval(order);
  } else {
    const refusal = readsReply && !answer.ok ? refusalOf(answer.data) : undefined;
    toast.error(refusal || translate('somethingWentWrong'));
  }
  if (isAccepted || isOnline()) {
    lastDecision.set({ worktableApproverId, isAccepted });
    // The list of pending orders loads them and the cart by itself.
    const isOnDashboard = store.getState().dashBoardReducer.selectedTabState === 'DashBoardScreen';
    void (isOnDashboard ? refreshDashboard('cart', 'approvals') : store.dispatch(fetchOrderApprovals()));
  } else postponeDashboard();
  return isAccepted;
}

/** Code 12 comes with a message that is written for the user. */
const refusalOf = (body: FailureBody | null) =>
  typeof body === 'object' && body !== null && 'errorCode' in body && Number(body.errorCode) === 12
    ? body.message
    : undefined;
