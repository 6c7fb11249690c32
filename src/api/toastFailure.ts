import { toast } from '#/foundation/messages';
import { translate } from '#/texts';

import { FailureBody, messageOf } from './pipeline';

/** Says that a request has failed: with the service's reason, if the caller hands on a refusal that has one. */
export const toastFailure = (refusal: FailureBody | null = null) =>
  toast.error(messageOf(refusal) || translate('somethingWentWrong'));
