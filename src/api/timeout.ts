import { withTimeout } from '#/foundation/withTimeout';

// `fetch` on a device has no timeout. This one covers the body too: a transfer can stall after the headers.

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

async function receive(url: string, init: RequestInit): Promise<Received> {
  const answer = await fetch(url, init);
  const isJson = answer.headers.get('Content-Type')?.includes('application/json') ?? false;
  return { status: answer.status, isJson, text: await answer.text() };
}
