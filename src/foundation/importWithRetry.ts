import { recordError } from './analytics';
import { os } from './device';
import { pause } from './pause';

/**
 * Loads code that is not in the first bundle; a browser without a connection tries again until there is one. A device
 * has all code with it: there a failure is a bug, which is recorded and thrown.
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
      await pause(1000);
    }
  }
}
