import { logConsolesOnCrashlytics, recordError } from '#/foundation/analytics';
import { getItem, storeItemWhile } from '#/foundation/storage';

import { Answer } from './endpoint';
import { captureScope } from './scope';
import { refreshToken } from './signIn';

// The one place that looks at a status. 200, 201 and 205 are successes; a 401 renews the access token once and repeats
// the call once; everything else is a failure.

/**
 * The error body from the service, or an exception when it has not answered: without a connection, or with a web page in
 * place of its reply.
 */
export type FailureBody = Error | string | { message?: string; error?: string; errorCode?: string };

/** The service's own reason. An exception has a message too, but that is no text for users. */
export const messageOf = (body: FailureBody | null): string | null =>
  typeof body === 'object' && !(body instanceof Error) && typeof body?.message === 'string'
    ? body.message
    : null;

export type Outcome<Reply> = (
  | { ok: true; data: Reply; reset: boolean }
  /** `notFound`: the service itself says that what was asked for does not exist. */
  | { ok: false; data: FailureBody | null; reset: false; notFound?: true }
) & {
  /**
   * The sign-in or the unit has changed since the request was sent. The outcome is real, but was not dispatched to the
   * store, and nothing of it may be shown or stored as the present user's or unit's.
   */
  outdated?: true;
};

/** Extra data passed by the caller is returned beside the reply. */
type WithExtra<Reply, Extra> = [Extra] extends [undefined] ? Reply : { res: Reply; extraData: Extra };

export type StoreAction = { type: string; payload?: unknown; extra?: unknown };
export type Dispatch = (action: StoreAction) => unknown;
type Read = { status: number; body: unknown; isOfKind: boolean };

const isSuccess = (status: number) => status === 200 || status === 201 || status === 205;

/**
 * Makes the asynchronous action of one request. It dispatches the progress type, then exactly one of the success and
 * error types (neither for an outdated answer), and resolves with the outcome; it never rejects.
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
    const isCurrent = captureScope();
    const end = (action: StoreAction, outcome: Result): Result => {
      logConsolesOnCrashlytics(action.type); // without address and body, which hold ids and names
      if (!isCurrent()) return { ...outcome, outdated: true };
      dispatch(action);
      return outcome;
    };
    const fail = (body: unknown, notFound = false): Result =>
      end(
        { type: errorType, payload: body, extra },
        { ok: false, data: body as FailureBody | null, reset: false, ...(notFound && { notFound }) },
      );
    const finish = ({ status, body, isOfKind }: Read): Result => {
      if (!isSuccess(status)) return fail(body, status === 404 && !(body instanceof Error));
      const reset = status === 205; // needs no body
      if (!isOfKind && !reset) return fail(new TypeError('The reply is of the wrong kind'));
      const payload = extraData === undefined ? body : { res: body, extraData };
      return end(
        { type: successType, payload, extra: reset ? 'Reset_Content' : extra },
        { ok: true, data: payload as WithExtra<Reply, Extra>, reset },
      );
    };

    dispatch({ type: progressType, extra });
    try {
      const first = read(await endpoint());
      if (first.status !== 401) return finish(first);
      const renewed = await renewAccessToken(isCurrent);
      if (!isCurrent()) return fail(first.body); // a retry would carry the next user's or unit's token
      if (renewed === 'refused') dispatch({ type: 'REFRESH_TOKEN_EXPIRED' });
      return renewed === 'renewed' ? finish(read(await endpoint())) : fail(first.body);
    } catch (exception) {
      const failure = fail(exception);
      recordError(exception); // its report ends with the line of this request
      return failure;
    }
  };
}

function read({ status, isJson, text, kind }: Answer<unknown>): Read {
  console.debug('API response', status);
  if (!isJson && isWebPage(text))
    return { status, body: new TypeError('The reply is a web page'), isOfKind: false };
  const body: unknown = isJson && text ? JSON.parse(text) : text; // an accepted change may have nothing to say
  return { status, body, isOfKind: !kind || kind === kindOf(body) };
}

/** From a guest network, which sends its sign-in page with status 200, or from a gateway. */
const isWebPage = (text: string) => /^\s*</.test(text);

function kindOf(body: unknown) {
  if (Array.isArray(body)) return 'list';
  return typeof body === 'object' && body !== null ? 'record' : 'other';
}

async function renewAccessToken(isCurrent: () => boolean): Promise<'renewed' | 'refused' | 'failed'> {
  const [held, sent] = await Promise.all([getItem('accessToken'), getItem('refreshToken')]);
  if (!held || !isCurrent()) return 'failed';
  const answer = await askForToken();
  // Another tab of a browser can replace the stored tokens too.
  if (!answer || (await getItem('refreshToken')) !== sent) return 'failed';
  const { status, token } = answer;
  if (status === 401) return 'refused';
  if ((status !== 200 && status !== 201) || typeof token !== 'string' || !token) return 'failed';
  return (await storeItemWhile('refreshToken', sent, 'accessToken', token)) ? 'renewed' : 'failed';
}

/** null without a readable answer: only the service itself may sign the user out, never a bad connection. */
async function askForToken(): Promise<{ status: number; token?: unknown } | null> {
  try {
    const { status, text } = await refreshToken();
    return status === 401 ? { status } : { status, token: JSON.parse(text)?.token };
  } catch {
    return null;
  }
}
