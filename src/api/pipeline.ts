import { recordError } from '#/foundation/analytics';
import { getItem, storeItemWhile } from '#/foundation/storage';

import { Answer } from './endpoint';
import { refreshToken } from './signIn';

// The one place that looks at a status. 200, 201 and 205 are successes; a 401 renews the access token once and repeats
// the call once; everything else is a failure.

/** What the service, or the lack of it, gave in place of a reply. */
export type FailureBody = Error | string | { message?: string; error?: string; errorCode?: string };

export type Outcome<Reply> =
  { ok: true; data: Reply; reset: boolean } | { ok: false; data: FailureBody | null; reset: false };

/** Data that the caller gave along comes back beside the reply. */
type WithExtra<Reply, Extra> = [Extra] extends [undefined] ? Reply : { res: Reply; extraData: Extra };

export type StoreAction = { type: string; payload?: unknown; extra?: unknown };
export type Dispatch = (action: StoreAction) => unknown;
type Read = { status: number; body: unknown };

const isSuccess = (status: number) => status === 200 || status === 201 || status === 205;

/**
 * Makes the asynchronous action of one request. It dispatches the progress type, then exactly one of the success and
 * error types, and answers its caller with the outcome; it never rejects.
 */
export default function dispatchResponseToReducers<Reply, Extra = undefined>(
  endpoint: () => Promise<Answer<Reply>>,
  successType: string,
  errorType: string,
  progressType: string,
  extra: unknown = null,
  extraData?: Extra,
) {
  type Result = Outcome<WithExtra<Reply, Extra>>;

  return async (dispatch: Dispatch): Promise<Result> => {
    const fail = (body: unknown): Result => {
      dispatch({ type: errorType, payload: body, extra });
      return { ok: false, data: body as FailureBody | null, reset: false };
    };
    const finish = ({ status, body }: Read): Result => {
      if (!isSuccess(status)) return fail(body);
      const reset = status === 205;
      const payload = extraData === undefined ? body : { res: body, extraData };
      dispatch({ type: successType, payload, extra: reset ? 'Reset_Content' : extra });
      return { ok: true, data: payload as WithExtra<Reply, Extra>, reset };
    };

    dispatch({ type: progressType, extra });
    try {
      const first = await read(await endpoint());
      if (first.status !== 401) return finish(first);
      const renewed = await renewAccessToken();
      if (renewed === 'refused') dispatch({ type: 'REFRESH_TOKEN_EXPIRED' });
      return renewed === 'renewed' ? finish(await read(await endpoint())) : fail(first.body);
    } catch (exception) {
      recordError(exception);
      return fail(exception);
    }
  };
}

async function read(answer: Response): Promise<Read> {
  const { status } = answer;
  console.debug('API response', status);
  const text = await answer.text();
  const isJson = answer.headers.get('Content-Type')?.includes('application/json');
  if (!isJson || (status === 205 && !text)) return { status, body: text };
  return { status, body: JSON.parse(text) };
}

async function renewAccessToken(): Promise<'renewed' | 'refused' | 'failed'> {
  if (!(await getItem('accessToken'))) return 'failed';
  const sent = await getItem('refreshToken');
  const answer = await askForToken();
  // After a sign-out, a new sign-in or a change of unit, an answer to the old token concerns nobody.
  if ((await getItem('refreshToken')) !== sent) return 'failed';
  if (!answer || answer.status === 401) return 'refused';
  const { status, token } = answer;
  if ((status !== 200 && status !== 201) || typeof token !== 'string' || !token) return 'failed';
  return (await storeItemWhile('refreshToken', sent, 'accessToken', token)) ? 'renewed' : 'failed';
}

/** null without an answer, or with one that can't be read. */
async function askForToken(): Promise<{ status: number; token: unknown } | null> {
  try {
    const answer = await refreshToken();
    const body = (await answer.json()) as { token?: unknown } | null;
    return { status: answer.status, token: body?.token };
  } catch {
    return null;
  }
}
