import { withTimeout } from '#/foundation/withTimeout';

// `fetch` on a device has no timeout. This one covers the response and its body together.

export const usualTimeout = 60_000;
/** For inventory pages, large uploads and photographs. */
export const longTimeout = 180_000;

type Limit = { deadline: number; controller: AbortController };
const limits = new WeakMap<Response, Limit>();

/** Read the answer's body through `textOf`. */
export async function fetchWithTimeout(
  url: string,
  init?: RequestInit,
  timeout = usualTimeout,
): Promise<Response> {
  const limit = { deadline: performance.now() + timeout, controller: new AbortController() };
  const answer = await within(limit, fetch(url, { ...init, signal: limit.controller.signal }));
  limits.set(answer, limit);
  return answer;
}

/** Reads the body within what is left of the request's timeout: a transfer can stall after the headers. */
export function textOf(answer: Response): Promise<string> {
  const limit = limits.get(answer);
  return limit ? within(limit, answer.text()) : answer.text();
}

async function within<Result>({ deadline, controller }: Limit, pending: Promise<Result>): Promise<Result> {
  const result = await withTimeout(pending, deadline - performance.now());
  if (result !== null) return result;
  controller.abort();
  throw new Error('The request timed out');
}
