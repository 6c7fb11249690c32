import { ask } from '#/foundation/messages';
import { translate } from '#/texts';

import type { Uploads } from './uploads';

/** Asks only when counts or a new order are unsent, or may be. They stay on the device and are uploaded after the next sign-in. */
export async function askBeforeSignOut({ unconfirmedRows, hasNewOrder }: Uploads): Promise<boolean> {
  const isSent = async () => !(await unconfirmedRows()).length && !(await hasNewOrder());
  if (await isSent().catch(() => false)) return true;
  const answer = await ask({
    title: translate('Alert'),
    message: translate('UnsyncMsgOnLogout'),
    buttons: { cancel: translate('Cancel').toUpperCase(), ok: translate('Ok') },
  });
  return answer === 'ok';
}
