import type { Id } from '#/api/endpoint';
import { toast } from '#/foundation/messages';
import { refreshHome } from '#/session/home';
import { whenOnline } from '#/session/rights';
import { processOrderWorkflow } from '#/store/orderApprovalActions';
import { store } from '#/store/store';
import { TextKey, translate } from '#/texts';

import { useConfirm } from '../layers/Dialog';

const decisions = {
  deny: { label: 'DenyConfirmation', message: 'DenyOrder', done: 'OrderDenied', flags: [true] },
  defer: { label: 'DeferConfirmation', message: 'DeferOrder', done: 'OrderDeferred', flags: [false, true] },
  approve: {
    label: 'ApproveConfirmation',
    message: 'ApprovedOrderMessage',
    done: 'OrderHasBeenApproved',
    flags: [false, false, true],
  },
} as const satisfies Record<
  string,
  {
    label: TextKey;
    message: TextKey;
    done: TextKey;
    flags: [deny: boolean, defer?: boolean, approve?: boolean];
  }
>;

export type Decision = keyof typeof decisions;

/** Asks, then sends the decision on a pending order and renews what it changes; answers whether the service took it. */
export function useOrderDecision() {
  const confirm = useConfirm();

  /** `onSend` is called once the question is answered, to show that something is on its way. */
  return async function decide(
    workflowApproverRowId: Id,
    decision: Decision,
    onSend?: () => void,
  ): Promise<boolean> {
    const { label, message, done, flags } = decisions[decision];
    if (!(await confirm({ label: translate(label), message: translate(message) }))) return false;
    const send = whenOnline(() => {
      onSend?.();
      return store.dispatch(processOrderWorkflow(workflowApproverRowId, ...flags));
    });
    const answer = await send();
    if (!answer) return false; // offline: the user has been told
    if (!answer.ok) {
      toast.error(translate('somethingWentWrong'));
      return false;
    }
    toast.success(translate(done));
    void refreshHome('cart', 'lists');
    await refreshHome('approvals');
    return true;
  };
}
