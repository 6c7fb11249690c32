/*
 * Loads one pending order into a draft that the approver can edit, and carries out what is decided
 * about it. The service's lines pass through `fromDetails` into the draft, `act` changes single
 * lines there, and `decide` reads them back to work out the substitutions that go with an
 * approval. Notes are written apart from the draft, so they are committed before a line changes or
 * the screen is left, and flushed before a decision goes out. The differences between phone and
 * tablet sit in `forms`.
 */
import { useEffect, useEffectEvent, useState } from 'react';

import type { PendingOrder, WorkflowOrderDetails } from '#/api/approvals';
import type { ProductFilter } from '#/api/products';
import { toastFailure } from '#/api/toastFailure';
import { navigation, ReplacementParams } from '#/components/navigation';
import { Decision, decisionsUnderWay, useOrderDecision } from '#/components/orders/useOrderDecision';
import { useGoBack } from '#/components/useGoBack';
import { useLoad } from '#/components/useLoad';
import { useAtom, useStableCallback } from '#/foundation/atom';
import { Form, form } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import {
  canRemove,
  createDraft,
  DraftLine,
  fromDetails,
  hasQuantity,
  openDraft,
  productIdsOf,
  remove,
  substitutions,
  switchBack,
} from '#/ordering/draft';
import { refreshCart } from '#/session/cart';
import { registerPendingWrites } from '#/session/pendingWrites';
import { whenOnline } from '#/store/online';
import { fetchWorkflowDetails } from '#/store/orderApprovalActions';
import { translate } from '#/texts';

import { createNotes } from './notes';

type Rules = {
  loadsCart: boolean;
  /** Whether Remove and Replace check for a connection. */
  actionsTestConnection: boolean;
  /**
   * The screen stays until a decision has been accepted. Otherwise it closes at once, and the screen below shows the
   * outcome.
   */
  awaitsAnswer: boolean;
  openReplacement: (line: DraftLine, params: ReplacementParams) => void;
};

const forms: Record<Form, Rules> = {
  phone: {
    loadsCart: true,
    actionsTestConnection: false,
    awaitsAnswer: true,
    // Both forms spread `unitId` and `productIds` flat into the route's parameters, but the line
    // itself is `data` here and `productForReplacement` on the tablet.
    openReplacement: (data, params) => navigation.navigate('OaReplaceHome', { data, ...params }),
  },
  tablet: {
    loadsCart: false,
    actionsTestConnection: true,
    awaitsAnswer: false,
    openReplacement: (productForReplacement, params) =>
      navigation.navigate('TabProductReplace', { productForReplacement, ...params }),
  },
};

export type LineAction = 'addNote' | 'remove' | 'replace' | 'switchBack';

/** Always in the unit that has ordered, which need not be the selected one. */
export const fetchLines = (order: PendingOrder, filterData?: ProductFilter) =>
  fetchWorkflowDetails(order.organizationId, {
    selectedAccountIds: order.orderDetails ? [order.orderDetails.accountId] : [],
    orderId: order.orderId,
    ...filterData,
  });

/** A pending order with the approver's changes. Once it has arrived it is never loaded again: that would drop them. */
export function useApproval(order: PendingOrder) {
  const rules = forms[form];
  const details = useLoad<WorkflowOrderDetails>();
  const goBack = useGoBack();
  const ask = useOrderDecision();
  // Draft and notes are created once and kept in state, so later renders and the effects below
  // work on the same two objects.
  const [draft] = useState(createDraft);
  const [notes] = useState(() => createNotes(order, draft));
  const listed = useAtom(draft.listed);
  const isDeciding = useAtom(decisionsUnderWay).includes(order.worktableApproverId);
  /** Without the removed ones. Their quantities and notes are read by `useDraftLine`. */
  const lines = listed.filter(({ isDeleted }) => !isDeleted);

  async function load() {
    const loaded = await details.load(fetchLines(order));
    const allowsNotes = Boolean(order.orderDetails?.orderItemNotesEnable);
    // A load without a result leaves the draft untouched, while a result without a product list is
    // taken as an empty one.
    if (loaded) draft.change(() => fromDetails(loaded.productInfoBaseList ?? [], allowsNotes));
  }
  // As an effect event it can stay out of the dependencies, so a new `order` object in a later
  // render does not start a second load.
  const start = useEffectEvent(() => {
    if (rules.loadsCart) void refreshCart();
    void load();
  });
  useEffect(() => start(), []);
  useEffect(() => openDraft(draft), [draft]);
  useEffect(() => registerPendingWrites(notes), [notes]);

  function leave() {
    notes.commit();
    goBack();
  }

  function act(action: LineAction, index: number) {
    notes.commit();
    const lines = draft.lines.get();
    // The index is a position in `draft.lines`, not in the `lines` the hook returns, where removed
    // ones are filtered out and the later ones move up.
    const line = lines[index];
    if (!line) return;
    const guarded = (change: () => unknown) => (rules.actionsTestConnection ? whenOnline(change) : change)();
    if (action === 'addNote') notes.add(index);
    if (action === 'remove') guarded(() => draft.change((now) => remove(now, line.productId)));
    if (action === 'replace')
      guarded(() =>
        rules.openReplacement(line, { unitId: order.organizationId, productIds: productIdsOf(lines) }),
      );
    // A falsy result from `draft.change` means that the switch was refused, and the toast gives
    // the reason.
    if (action === 'switchBack' && !draft.change((now) => switchBack(now, index)))
      toast.error(translate('productAlreadyExistsInOrder'));
  }

  async function decide(decision: Decision) {
    const notesBefore = notes.flush(); // one of them may fail while the question is open
    // Taken once before the question, so the substitutions that are sent and the quantity check in
    // `check` rest on the same lines.
    const lines = draft.lines.get();
    const substituteProducts = decision === 'approve' ? substitutions(lines) : [];
    const isChanged = substituteProducts.length > 0;
    const { worktableApproverId, orderId } = order;
    const isAccepted = await ask(order, decision, {
      changes: isChanged ? { worktableApproverId, orderId, substituteProducts } : undefined,
      async check() {
        // Only an approval can have substitutions, so a rejection or an unchanged order passes
        // without this check.
        if (isChanged && !hasQuantity(lines)) {
          toast.error(translate('YouCanNotApproveOrderWithZeroQuantity'));
          return false;
        }
        // The second flush takes in what was still unwritten when the question was answered. One
        // false result of the two stops the decision.
        const haveArrived = (await Promise.all([notesBefore, notes.flush()])).every(Boolean);
        if (!haveArrived) toastFailure();
        return haveArrived;
      },
      readsReply: rules.awaitsAnswer,
      onSend: rules.awaitsAnswer ? undefined : leave,
    });
    // On the tablet `onSend` has already left, and leaving here as well would call `goBack` twice.
    if (isAccepted && rules.awaitsAnswer) leave();
  }

  return {
    ...{ draft, notes, listed, lines, leave, decide },
    info: details.data?.previousOrderInfo ?? null,
    mayRemove: canRemove(listed),
    busy: details.loading || isDeciding,
    failed: details.failed,
    retry: () => void load(),
    act: useStableCallback(act),
  };
}
