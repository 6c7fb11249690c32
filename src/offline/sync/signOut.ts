import { ask } from '#/foundation/messages';
import { translate } from '#/texts';

import { isCounted } from '../counts';
import type { Uploads } from './uploads';

/**
 * Asks only when something is unsent, or may be. It stays on the device and is uploaded after the next sign-in. A new place
 * waits for its product's count, and not for the user.
 */
export async function askBeforeSignOut({ unconfirmedRows, order }: Uploads): Promise<boolean> {
  const isSent = async () => !(await unconfirmedRows()).length && !(await order.unsentRows()).some(isCounted);
  if (await isSent().catch(() => false)) return true;
  const answer = await ask({
    title: translate('Alert'),
    message: translate('UnsyncMsgOnLogout'),
    buttons: { cancel: translate('Cancel').toUpperCase(), ok: translate('Ok') },
  });
  return answer === 'ok';
}
