import { openDatabaseAsync, SQLiteDatabase } from 'expo-sqlite';

// In a browser the database runs in a worker, whose script and engine are fetched by the first opening. expo-sqlite
// creates that worker once and never learns that it failed to load: that opening and every later one would wait for
// ever. So it is given a worker that reports its failure and can be started again.

const timeout = 60_000;
/** Statements that have queued up behind a failed opening fail with it, not each after a wait of its own. */
const pauseAfterFailure = 2000;

const BrowserWorker = globalThis.Worker;
let running: Worker | null = null;
let onFailure = (_failure: Error) => {};
let failedAt = -Infinity;

class RestartableWorker extends EventTarget {
  private readonly script: Promise<string>;

  /**
   * An isolated page gives the address of a blob, which is revoked as soon as the constructor returns. Any other gives
   * the script's own, from which the script finds its engine.
   */
  constructor(address: string | URL) {
    super();
    globalThis.Worker = BrowserWorker;
    const script = String(address);
    this.script = script.startsWith('blob:')
      ? fetch(script).then(async (answer) => URL.createObjectURL(await answer.blob()))
      : Promise.resolve(script);
  }

  postMessage(message: unknown) {
    this.script.then((script) => (running ??= this.start(script)).postMessage(message)).catch(onFailure);
  }

  private start(script: string): Worker {
    const worker = new BrowserWorker(script);
    worker.onmessage = ({ data }) => this.dispatchEvent(new MessageEvent('message', { data }));
    worker.onerror = (event) => {
      event.preventDefault();
      onFailure(new Error(`The database's worker failed: ${event.message}`));
    };
    return worker;
  }
}

let isFirst = true;

export async function openFile(name: string): Promise<SQLiteDatabase> {
  if (performance.now() - failedAt < pauseAfterFailure) throw new Error('The database could not be opened');
  if (isFirst) Object.assign(globalThis, { Worker: RestartableWorker });
  isFirst = false;
  const failure = new Promise<never>((_, reject) => (onFailure = reject));
  const timer = setTimeout(() => onFailure(new Error('The database did not open in time')), timeout);
  try {
    return await Promise.race([openDatabaseAsync(name), failure]);
  } catch (reason) {
    running?.terminate();
    running = null;
    failedAt = performance.now();
    throw reason;
  } finally {
    clearTimeout(timer);
  }
}

/**
 * Without it the browser may delete the database, with counts that were never sent, when the device runs short of space.
 * Some browsers ask the user.
 */
export const keepFile = (): Promise<boolean> => navigator.storage.persist();
