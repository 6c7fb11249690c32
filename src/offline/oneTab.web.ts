import { ask } from '#/foundation/messages';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

// One tab of a browser can hold the database. A second one waits for it and says so; with an empty inventory it would
// look as if the counts were gone.

let ours: Promise<void> | null = null;
let isHeld = false;
let isExplained = false;

/** Resolves when this tab holds the database, which it keeps until it is closed. */
export const databaseIsOurs = (): Promise<void> =>
  (ours ??= new Promise((resolve) => {
    void navigator.locks.request('UserDatabase.db', () => {
      isHeld = true;
      resolve();
      return new Promise<never>(() => undefined);
    });
  }));

/** Tells the user about the wait. Call it only where they have to wait, too: all else waits in silence. */
export function explainWait(): void {
  if (isExplained) return;
  isExplained = true;
  const waiting = setTimeout(sayWhy, 1000);
  void databaseIsOurs().then(() => clearTimeout(waiting));
}

const sayWhy = () =>
  void ask({
    title: translate('Alert'),
    message: a11yLabel('openElsewhere'),
    buttons: { ok: translate('Ok') },
  }).then(() => isHeld || location.reload()); // out of the loader, which covers the way to all else
