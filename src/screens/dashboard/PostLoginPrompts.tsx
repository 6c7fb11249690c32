import { ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';

import type { Id } from '#/api/endpoint';
import { toastFailure } from '#/api/toastFailure';
import { Loader } from '#/components/layers/Loader';
import { toast } from '#/foundation/messages';
import { asksForInventoryReminders } from '#/session/signIn/enterHome';
import {
  fetchFiscalInventoryReminder,
  getContactInfo,
  getRegions,
  invCloseReminderSeen,
  resetForceUserInfoReview,
} from '#/store/dashboardActions';
import { unitIdOf } from '#/store/signedIn';
import { store } from '#/store/store';
import { translate } from '#/texts';

import { FiscalInventoryReminder } from './FiscalInventoryReminder';
import { Review, UpdateUserInfo } from './UpdateUserInfo';

type PostLoginPromptsProps = { first: 'contact' | 'reminders'; onDone: () => void };

/** What the user is asked after a sign-in, one after the other. A failing request ends it. */
export function PostLoginPrompts({ first, onDone }: PostLoginPromptsProps) {
  const [shown, setShown] = useState<ReactNode>(null);

  /** Renders a prompt and waits for what the user does with it. */
  const show = <Answer,>(prompt: (answer: (given: Answer) => void) => ReactNode) =>
    new Promise<Answer>((resolve) => setShown(prompt(resolve)));

  async function reviewContact(unitId: Id): Promise<'failed' | Review> {
    const contact = await store.dispatch(getContactInfo(unitId));
    if (!contact.ok || contact.outdated) return 'failed';
    setShown(<Loader />);
    const regions = await store.dispatch(getRegions(unitId));
    const countries = regions.ok ? regions.data : [];
    const review = await show<Review>((answer) => (
      <UpdateUserInfo unitId={unitId} data={contact.data} countries={countries} onClose={answer} />
    ));
    if (review === 'dismissed') void store.dispatch(resetForceUserInfoReview(unitId));
    if (review === 'updated') toast.success(translate('userInfoUpdatedSuccessfully'));
    if (review === 'failed') toastFailure();
    return review;
  }

  async function remind(unitId: Id): Promise<void> {
    if (!asksForInventoryReminders()) return;
    if (first === 'contact') setShown(<Loader />);
    const answer = await store.dispatch(fetchFiscalInventoryReminder(unitId));
    if (!answer.ok || answer.outdated) return;
    for (const week of answer.data) {
      await show<void>((close) => (
        <FiscalInventoryReminder key={week.fiscalInventoryId} data={week} onPressNo={close} />
      ));
      void store.dispatch(invCloseReminderSeen(unitId, week.fiscalInventoryId));
    }
  }

  const run = useEffectEvent(async () => {
    const unitId = unitIdOf();
    if (unitId === null) return onDone();
    if (first === 'reminders' || (await reviewContact(unitId)) !== 'failed') await remind(unitId);
    onDone();
  });
  const hasBegun = useRef(false); // React may mount twice
  useEffect(() => {
    if (hasBegun.current) return;
    hasBegun.current = true;
    void run();
  }, []);

  return shown;
}
