import { toast } from '#/foundation/messages';
import { translate } from '#/texts';

import { FailureBody, messageOf, Outcome } from './pipeline';

/** Says that a request has failed: with the service's reason, if the caller hands on a refusal that has one. */
export const toastFailure = (refusal: FailureBody | null = null) =>
  toast.error(messageOf(refusal) || translate('somethingWentWrong'));

/** An answer with which one can go on, else null: the user is told of a failure, and an outdated answer is dropped. */
export function succeeded<Reply>(answer: Outcome<Reply> | null | undefined) {
  if (!answer || answer.outdated) return null;
  if (!answer.ok) toastFailure();
  return answer.ok ? answer : null;
}
