import { ask } from '#/foundation/messages';
import { translate } from '#/texts';

import { countsWritten } from '../totals';
import type { Context } from './context';
import type { Uploads } from './uploads';

/** Asks only when counts are unsent, or may be. They stay on the device and go up after the next sign-in. */
export async function askBeforeSignOut({ unitNow }: Context, { countsToSend }: Uploads): Promise<boolean> {
  const unitId = unitNow();
  if (unitId === null) return true;
  await countsWritten();
  if ((await countsToSend(unitId).catch(() => null))?.length === 0) return true;
  const answer = await ask({
    title: translate('Alert'),
    message: translate('UnsyncMsgOnLogout'),
    buttons: { cancel: translate('Cancel').toUpperCase(), ok: translate('Ok') },
  });
  return answer === 'ok';
}
