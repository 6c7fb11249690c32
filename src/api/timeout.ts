import { os } from '#/foundation/device';
import { withTimeout } from '#/foundation/withTimeout';

// `fetch` on a device has no timeout. This one covers the body too: a transfer can stall after the headers.

/**
 * For what must never come from a device's cache, or stay there: `fetch` ignores `cache` on a device. In a browser the
 * header would need a preflight.
 */
export const uncached: Readonly<Record<string, string>> = os === 'web' ? {} : { 'Cache-Control': 'no-store' };

export const usualTimeout = 60_000;
/** For inventory pages, large uploads and photographs. */
export const longTimeout = 180_000;

/** What has been received, with the whole body. */
export type Received = { status: number; isJson: boolean; text: string };

export async function fetchWithTimeout(
  url: string,
  init?: RequestInit,
  timeout = usualTimeout,
): Promise<Received> {
  const controller = new AbortController();
  const received = await withTimeout(receive(url, { ...init, signal: controller.signal }), timeout);
  if (received) return received;
  controller.abort();
  throw new Error('The request timed out');
}

/** Safari drops what a page that closes or reloads has just sent, unless it is marked. All marked bodies may have 64 kB. */
const isLastEdit = ({ body }: RequestInit) =>
  os === 'web' && document.visibilityState === 'hidden' && typeof body === 'string' && body.length < 10_000;

async function receive(url: string, init: RequestInit): Promise<Received> {
  // A browser would keep what the user has seen, and renewed tokens, on its disk, also after the sign-out.
  const answer = await fetch(url, { ...init, cache: 'no-store', keepalive: isLastEdit(init) });
  const isJson = answer.headers.get('Content-Type')?.includes('application/json') ?? false;
  return { status: answer.status, isJson, text: await answer.text() };
}
