import type { Outcome } from '#/api/pipeline';
import { toastFailure } from '#/api/toastFailure';
import { ask } from '#/foundation/messages';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { writeCart } from './cartWrites';

/**
 * `writeCart` for what changes the cart by a difference: a list or a past order on top of it, or out of it again. Sent
 * twice it counts twice, so without an answer the user is to look into the cart first. The user is told of each failure.
 */
export async function changeCart<Reply>(
  ...request: Parameters<typeof writeCart<Reply>>
): Promise<Outcome<Reply>> {
  const answer = await writeCart(...request);
  if (answer.ok || answer.outdated) return answer;
  if (answer.data instanceof Error)
    void ask({
      title: translate('Warning'),
      message: a11yLabel('cartMayHaveChanged'),
      buttons: { ok: translate('Ok') },
    });
  else toastFailure();
  return answer;
}
