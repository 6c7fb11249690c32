import { ask } from '#/foundation/messages';
import { isOnline, onReconnect } from '#/store/online';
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

/** For work that can do without it: a second tab gets it only when the first one is closed. */
export const holdsDatabase = () => isHeld;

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
  }).then(startAgain);

/** Out of the loader, which covers all else. Without a connection nothing else works, and the page could not load. */
function startAgain(): void {
  if (isHeld) return;
  if (isOnline()) location.reload();
  else onReconnect(startAgain);
}
