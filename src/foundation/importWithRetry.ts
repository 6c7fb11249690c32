import { recordError } from './analytics';
import { os } from './device';
import { pause } from './pause';

/**
 * Loads code that is not in the first bundle; a browser without a connection tries again until there is one, and loads
 * the page anew where a new version has taken the code's place. A device has all code with it: there a failure is a bug,
 * which is recorded and thrown.
 */
export async function importWithRetry<Loaded>(load: () => Promise<Loaded>): Promise<Loaded> {
  for (;;) {
    try {
      return await load();
    } catch (error) {
      if (os !== 'web') {
        recordError(error);
        throw error;
      }
      if (await isReplaced()) {
        globalThis.location.reload();
        return new Promise(() => {}); // the page is going; a second call would start the reload over
      }
      await pause(1000);
    }
  }
}

/** Whether a reload would bring other scripts. `no-cache` asks as a reload does: a proxy gives both the same page. */
async function isReplaced(): Promise<boolean> {
  try {
    const patience = AbortSignal.timeout(10_000);
    const answer = await fetch(globalThis.location.href, { cache: 'no-cache', signal: patience });
    const scripts = (await answer.text()).match(/\/_expo\/[^"]+\.js/g) ?? [];
    return scripts.some((script) => !document.querySelector(`script[src$="${script}"]`));
  } catch {
    return false;
  }
}
