import { isTablet, locale, os } from '#/foundation/device';
import { BASE_URL } from '#/foundation/settings';
import { getItem } from '#/foundation/storage';

import { API_URL, PathKey } from './paths';

// Turns the description of a call into its endpoint function. Headers, addresses and forms are known here alone.

export type Id = number | string;
type QueryValue = Id | boolean | null | undefined | readonly Id[];
type Query = Readonly<Record<string, QueryValue>>;
type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';
type Token = 'access' | 'refresh' | 'none' | { signOn: string };

type Details = {
  /** Comes behind the path, after a slash. */
  at?: Id;
  /** undefined leaves a parameter out; null and an empty text are sent as "name=". */
  query?: Query;
  body?: object | null;
  /** A multipart form, sent in place of a body. */
  form?: FormData;
  token?: Token;
};

/** What goes out, and in its type what comes back. */
export type Call<Reply> = Details & { method: Method; path: string; reply?: Reply };

declare const reply: unique symbol;
/** The service's unread answer; its type remembers what its body holds. */
export type Answer<Reply> = Response & { readonly [reply]?: Reply };
export type Endpoint<Values extends unknown[], Reply> = (...values: Values) => Promise<Answer<Reply>>;

/** A key of the path table, or a path that stands outside it. */
type Path = PathKey | `/${string}`;

const call =
  (method: Method) =>
  <Reply>(path: Path, details: Details = {}): Call<Reply> => ({
    ...details,
    method,
    path: path in API_URL ? API_URL[path as PathKey] : path,
  });

export const get = <Reply>(path: Path, query?: Query, details?: Details) =>
  call('GET')<Reply>(path, { query, ...details });
export const post = call('POST');
export const put = call('PUT');
export const del = call('DELETE');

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
    const { method, path, at, query, body, form, token = 'access' } = describe(...values);
    const headers = await headersFor(token);
    if (form) delete headers['Content-Type']; // the HTTP client writes it, with the form's boundary
    return request(addressOf(path, at, query), method, headers, form ? null : body, form);
  };

/** Sends one call; neither reads the answer nor looks at its status. Rejects only when there is no answer. */
export async function request(
  url: string,
  method: Method,
  headers: Record<string, string>,
  body?: object | null,
  rawBody?: FormData,
): Promise<Response> {
  headers.languageCode = (await getItem('deviceLanguage')) ?? locale;
  console.debug(method, url);
  return fetch(url, { method, headers, body: body ? JSON.stringify(body) : rawBody });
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
