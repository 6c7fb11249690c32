import { isTablet, locale, os } from '#/foundation/device';
import { BASE_URL } from '#/foundation/settings';
import { getItem } from '#/foundation/storage';

import { API_URL, PathKey } from './paths';
import { fetchWithTimeout, longTimeout, Received, uncached } from './timeout';

// Turns the description of a call into its endpoint function. Headers, addresses and forms are known here alone.

export type Id = number | string;
type QueryValue = Id | boolean | null | undefined | readonly Id[];
type Query = Readonly<Record<string, QueryValue>>;
type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';
type Token = 'access' | 'refresh' | 'none' | { signOn: string };

type Details = {
  /** Appended to the path, after a slash. */
  at?: Id;
  /** undefined leaves a parameter out; null and an empty text are sent as "name=". */
  query?: Query;
  body?: object | null;
  /** A multipart form, sent in place of a body. */
  form?: FormData;
  token?: Token;
  /** In milliseconds, where the usual minute is too short. A form always gets the long timeout. */
  timeout?: number;
};

type ReplyKind = 'list' | 'record';

/** A request; its type parameter is the type of the reply. */
export type Call<Reply> = Details & { method: Method; path: string; kind?: ReplyKind; reply?: Reply };

declare const reply: unique symbol;
/** The type parameter describes the body; `kind` tells the pipeline what shape to check for. */
export type Answer<Reply> = Received & { readonly [reply]?: Reply; kind?: ReplyKind };
export type Endpoint<Values extends unknown[], Reply> = (...values: Values) => Promise<Answer<Reply>>;

/** A key of the path table, or a path that stands outside it. */
type Path = PathKey | `/${string}`;

/**
 * `post.list<Row>(…)` and `post.record<Reply>(…)` fail when a reply of another kind comes. The bare `post(…)` is for a
 * reply that is a text, a single value, or not read. A web page is none of them, and always a failure.
 */
function calls<Given extends unknown[]>(method: Method, detailsOf: (...given: Given) => Details) {
  const call = <Reply>(kind: ReplyKind | undefined, path: Path, given: Given): Call<Reply> => ({
    ...detailsOf(...given),
    method,
    path: path in API_URL ? API_URL[path as PathKey] : path,
    kind,
  });
  return Object.assign(<Reply>(path: Path, ...given: Given) => call<Reply>(undefined, path, given), {
    list: <Row>(path: Path, ...given: Given) => call<Row[]>('list', path, given),
    record: <Reply extends object>(path: Path, ...given: Given) => call<Reply>('record', path, given),
  });
}

const asGiven = (details: Details = {}) => details;

export const get = calls('GET', (query?: Query, details?: Details) => ({ query, ...details }));
export const post = calls('POST', asGiven);
export const put = calls('PUT', asGiven);
export const del = calls('DELETE', asGiven);

const json = { 'Content-Type': 'application/json' };
const device = { 'view-port': os, deviceType: isTablet ? 'Tablet' : 'Phone' };

export const apiHeaders: Readonly<Record<string, string>> = Object.freeze({
  ...json,
  'x-requested-with': 'XMLHttpRequest',
  applicationName: 'ZR', // the service's name for this platform
  ...device,
});

export const endpoint =
  <Values extends unknown[], Reply>(describe: (...values: Values) => Call<Reply>): Endpoint<Values, Reply> =>
  async (...values) => {
    const { method, path, at, query, body, form, token = 'access', kind, timeout } = describe(...values);
    const headers = await headersFor(token);
    if (form) delete headers['Content-Type']; // the HTTP client writes it, with the form's boundary
    if (token === 'refresh') Object.assign(headers, uncached); // the reply holds a token
    const answer = await request(
      addressOf(path, at, query),
      method,
      headers,
      form ? null : body,
      form,
      timeout,
    );
    return { ...answer, kind };
  };

/** Sends one call, and looks neither at the status nor into the body. Rejects only without a whole answer in time. */
export async function request(
  url: string,
  method: Method,
  headers: Record<string, string>,
  body?: object | null,
  rawBody?: FormData,
  timeout = rawBody && longTimeout,
): Promise<Received> {
  headers.languageCode = (await getItem('deviceLanguage')) ?? locale;
  console.debug(method, url);
  return fetchWithTimeout(url, { method, headers, body: body ? JSON.stringify(body) : rawBody }, timeout);
}

async function headersFor(token: Token): Promise<Record<string, string>> {
  if (typeof token === 'object') return { ...json, 'X-Authorization': `Bearer ${token.signOn}`, ...device };
  const held = token === 'none' ? null : await getItem(token === 'access' ? 'accessToken' : 'refreshToken');
  return { ...(held && { 'X-Authorization': `Bearer ${held}` }), ...apiHeaders };
}

/** Ids as callers hold them: in a list, or in one text joined by commas. */
export type Ids = string | readonly Id[];
export const idList = (ids: Ids = []): readonly Id[] =>
  typeof ids === 'string' ? ids.split(',').filter(Boolean) : ids;

export function addressOf(path: string, at?: Id, query: Query = {}): string {
  const parameters = Object.entries(query)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => `${name}=${queryText(value)}`);
  const base = `${BASE_URL}${path}${at === undefined ? '' : `/${encodeURIComponent(at)}`}`;
  return parameters.length ? `${base}${path.includes('?') ? '&' : '?'}${parameters.join('&')}` : base;
}

const queryText = (value: QueryValue): string =>
  typeof value === 'object' && value !== null
    ? value.map((element) => encodeURIComponent(element)).join(',')
    : encodeURIComponent(value ?? '');
