import { useSyncExternalStore } from 'react';

import type { Id } from '#/api/endpoint';
import type { Outcome } from '#/api/pipeline';
import { scopedQueue } from '#/api/scope';
import { toastFailure } from '#/api/toastFailure';
import { atom, useAtom } from '#/foundation/atom';
import { toast } from '#/foundation/messages';
import { withTimeout } from '#/foundation/withTimeout';
import { refreshCart } from '#/session/cart';
import { registerPendingWrites } from '#/session/pendingWrites';
import { getAccountIdsWithUdi, getUdiAccount } from '#/store/accounts';
import { isOnline } from '#/store/online';
import { addUpdateItemsToCart, cartUpdate } from '#/store/orderGuideActions';
import { fetchCartInfo } from '#/store/shoppingCartActions';
import { cartUpdateForSLItems } from '#/store/shoppingListActions';
import { unitIdOf } from '#/store/signedIn';
import { store, Thunk } from '#/store/store';
import { translate } from '#/texts';

import {
  asNumbers,
  CartLineKey,
  CartQuantities,
  CartRow,
  EditSource,
  ownQuantities,
  sameQuantities,
} from './cartEdits';
import { rowKey } from './productRow';

// The only way for a screen to change the cart. Edits outlive their screen and are sent one request at a time, so the
// cart ends with the last quantity that the user entered, or the user is told that it does not.

/** Debounce delays in ms. `next` counts from the previous response. */
const pauses = {
  line: { first: 1000 },
  batch: { first: 1000 },
  listItem: { first: 2000, next: 1000 },
  orderLine: { first: 500, next: 0 },
} as const;
/** After a request without an answer. */
const RETRY_PAUSE = 5000;
const LOAD_PATIENCE = 10_000;

/** A line of the cart that this device has changed. */
type Line = CartLineKey & {
  /** What the user has entered, until the service has taken or refused it. */
  wanted: CartQuantities | null;
  /** What the service held at `knownAt`. */
  held: CartQuantities | null;
  knownAt: number;
  /** When a request for the line failed: it may have arrived. */
  doubtedAt: number;
  source: EditSource;
  /** Its position in a request for several lines. */
  place: number;
};
type Due = Line & { wanted: CartQuantities };

const lines = atom<ReadonlyMap<string, Line>>(new Map());
const lineOf = (row: CartLineKey): Line =>
  lines.get().get(rowKey(row)) ?? {
    ...{ productId: row.productId, accountId: row.accountId, source: 'line', place: 0 },
    ...{ wanted: null, held: null, knownAt: 0, doubtedAt: 0 },
  };
const isWanted = (line: Line): line is Due => line.wanted !== null;
const isDoubtful = ({ knownAt, doubtedAt }: Line) => doubtedAt > knownAt;
const wantedLines = () => [...lines.get().values()].filter(isWanted);

/** List items and order lines as they were entered: they are sent one after another. */
let turns: readonly Due[] = [];

const inTurn = scopedQueue();
const timers = new Map<string, ReturnType<typeof setTimeout>>();
let lastStamp = 0;
let refusals = 0;
let isToldOffline = false;
let loadsWaitSince: number | null = null;

/** The time for `askedAt`: like `Date.now()`, but it never stands still or runs backwards. */
export const cartStamp = () => (lastStamp = Math.max(lastStamp + 1, Date.now()));

function put(changed: readonly Line[]): void {
  if (changed.length === 0) return;
  lines.set(new Map([...lines.get(), ...changed.map((line) => [rowKey(line), line] as const)]));
  turns = turns.filter((line) => isWanted(lineOf(line)));
}

/** For `batch` edits: the row's position among the loaded rows, and when they were requested. */
type Loaded = { place: number; askedAt: number };

/** Takes both totals of a line. False refuses them, so that the counter goes back. */
export function editCart(
  source: EditSource,
  row: CartRow,
  quantities: CartQuantities,
  loaded?: Loaded,
): boolean {
  if (!isOnline()) toast.error(translate('offlineMessage'));
  if (!isOnline() || unitIdOf() === null) return false;

  const before = lineOf(row);
  const isNews = loaded && loaded.askedAt > Math.max(before.knownAt, before.doubtedAt);
  const known = isNews && { held: ownQuantities(row), knownAt: loaded.askedAt };
  const line: Due = { ...before, ...known, wanted: quantities, source, place: loaded?.place ?? 0 };
  put([line]);
  if (source === 'line' || source === 'batch') after(purposeOf(line), pauses[source].first, sendDue);
  else takeTurn(source, line);
  return true;
}

/** The first in turn is sent as it was made. Behind it, a list item replaces its older quantities. */
function takeTurn(source: 'listItem' | 'orderLine', line: Due): void {
  const [first, ...others] = turns.filter((one) => one.source === source);
  const older = source === 'listItem' && others.find((one) => rowKey(one) === rowKey(line));
  turns = older ? turns.map((one) => (one === older ? line : one)) : [...turns, line];
  if (!first) after(source, pauses[source].first, () => sendNext(source));
}

/** What a row loaded at `askedAt` does not include yet. */
function news(row: CartRow, askedAt: number, all = lines.get()): CartQuantities | null {
  const line = all.get(rowKey(row));
  return line?.wanted ?? (line && line.knownAt >= askedAt ? line.held : null);
}

/** The quantities that a row shows. Only the rows of an edited line render again. */
export const useCartQuantities = (row: CartRow, askedAt: number): CartQuantities =>
  useSyncExternalStore(lines.subscribe, () => news(row, askedAt)) ?? ownQuantities(row);

type Edited<Row> = Omit<Row, keyof Omit<CartRow, keyof CartLineKey>> & CartRow;

/** The rows with the quantities that they show. While rendering, use `useWithEdits`. */
export function withEdits<Row extends CartRow>(rows: readonly Row[], askedAt: number, all = lines.get()) {
  return rows.map((row): Edited<Row> => {
    const shown = news(row, askedAt, all);
    return shown
      ? { ...row, cartCaseQuantity: shown.caseQuantity, cartEachQuantity: shown.eachQuantity }
      : row;
  });
}

/** For sums. It renders again at every edit: keep it out of the component that holds the list. */
export const useWithEdits = <Row extends CartRow>(rows: readonly Row[], askedAt: number) =>
  withEdits(rows, askedAt, useAtom(lines));

/** For what needs the complete cart: sends all edits now. False when one was refused or waits, and the user knows. */
export async function flushCart(): Promise<boolean> {
  const refusedBefore = refusals; // an earlier flush may find a refusal that this one has to report
  const isSent = await inTurn(sendAll);
  if (isSent === false && isOnline()) toastFailure();
  return isSent === true && refusals === refusedBefore;
}

/**
 * Before rows are loaded: sends all edits, and returns the rows' `askedAt`. All loads together wait 10 s at most for a
 * request that hangs; the rows show what is under way.
 */
export async function flushForLoad(): Promise<number> {
  const since = (loadsWaitSince ??= Date.now());
  const isSent = inTurn(sendAll).finally(() => (loadsWaitSince = null));
  await withTimeout(isSent, since + LOAD_PATIENCE - Date.now());
  return cartStamp();
}

/** Discards the pending edits of these lines; call it before deleting them. */
export const dropEdits = (rows: readonly CartLineKey[]): void =>
  put(rows.map((row) => ({ ...lineOf(row), wanted: null })));

type CartTotals = readonly (CartLineKey & CartQuantities)[];

const unsent = { ok: false, data: null, reset: false } as const;

/**
 * For every cart request that is not debounced. It is sent only after a successful flush, and only for the sign-in and
 * the unit of the call; the caller shows the toast. `sets` names the lines whose new totals are known: their rows show
 * them without a reload.
 */
export async function writeCart<Reply>(
  action: Thunk<Promise<Outcome<Reply>>>,
  sets: CartTotals | ((reply: Reply) => CartTotals) = [],
): Promise<Outcome<Reply>> {
  const refusedBefore = refusals;
  const answer = await inTurn(async () => {
    if (!(await sendAll()) || refusals > refusedBefore) return unsent;
    const answer = await store.dispatch(action);
    if (answer.outdated) return answer;
    const totals = typeof sets !== 'function' ? sets : answer.ok ? sets(answer.data) : [];
    const set = totals.map(({ caseQuantity, eachQuantity, ...row }) => ({
      ...lineOf(row),
      wanted: { caseQuantity, eachQuantity },
    }));
    settle(set, answer.ok ? 'taken' : 'unanswered');
    if (!answer.ok) void inTurn(lookUp);
    void refreshCart();
    return answer;
  });
  return answer ?? { ...unsent, outdated: true };
}

/** The pause of a `line` is its own. */
const purposeOf = (line: CartLineKey & Pick<Line, 'source'>) =>
  line.source === 'line' ? rowKey(line) : line.source;

/** One timer for each purpose. When it fires, it waits for the pending request. */
function after(purpose: string, pause: number, work: () => Promise<unknown>): void {
  clearTimeout(timers.get(purpose));
  const fallDue = () => {
    timers.delete(purpose);
    void inTurn(work);
  };
  timers.set(purpose, setTimeout(fallDue, pause));
}

/** While a request is slow, the lines that fall due gather for the next one. */
const sendDue = () => send(wantedLines().filter((line) => !timers.has(purposeOf(line))));

async function sendNext(source: 'listItem' | 'orderLine'): Promise<void> {
  const line = turns.find((one) => one.source === source);
  if (!line) return;
  const isSettled = await send([line]);
  turns = turns.filter((one) => (isSettled ? one !== line : one.source !== source));
  if (turns.some((one) => one.source === source)) after(source, pauses[source].next, () => sendNext(source));
}

/** True when nothing is left to send. */
async function sendAll(): Promise<boolean> {
  for (;;) {
    const due = wantedLines();
    const ofAccounts = due.filter(({ accountId }) => accountId != null);
    if (due.length === 0) return true;
    if (!(await send(ofAccounts.length > 0 ? ofAccounts : due.slice(0, 1)))) return false;
  }
}

/** One request for these lines. True when none of them waits any longer: each has been taken, or refused. */
async function send(some: readonly Line[]): Promise<boolean> {
  const due = some.filter(isWanted).sort((one, other) => one.place - other.place);
  if (due.length === 0) return true;
  const refusedBefore = refusals;
  const isSettled = await request(due);
  if (refusals > refusedBefore) {
    toastFailure();
    void inTurn(lookUp);
  }
  if (isSettled && wantedLines().every(isDoubtful)) void refreshCart();
  return isSettled;
}

async function request(due: readonly Due[]): Promise<boolean> {
  const changes = due.filter((line) => !isAtHeld(line));
  settle(due.filter(isAtHeld), 'taken');
  if (changes.length === 0) return true;
  if (!isOnline()) return waitForConnection();

  const answer = await store.dispatch(requestOf(changes));
  if (answer.outdated) return false;
  // Only the service itself refuses. Without an answer the lines wait: totals can be sent again.
  if (!answer.ok && (answer.data instanceof Error || !isOnline())) {
    settle(changes, 'unanswered');
    return isOnline() ? tryLater() : waitForConnection();
  }
  if (answer.ok || changes.length === 1) settle(changes, answer.ok ? 'taken' : 'refused');
  else for (const line of changes) if (!(await request([line]))) return false;
  return true;
}

/** A tablet's product list sends only what differs from the cart. */
const isAtHeld = (line: Due) =>
  line.source === 'batch' &&
  !isDoubtful(line) &&
  line.held !== null &&
  sameQuantities(line.held, line.wanted);

function requestOf(changes: readonly Due[]): Thunk<Promise<Outcome<unknown>>> {
  const unitId = unitIdOf()!;
  const items = changes.map(({ productId, accountId, source, wanted }) => {
    const { caseQuantity = null, eachQuantity = null } = source === 'batch' ? wanted : asNumbers(wanted);
    return { productId, accountId: accountId ?? 0, eachQuantity, caseQuantity };
  });
  const { source, productId, accountId, wanted } = changes[0]!;
  if (source === 'batch' || changes.length > 1) return addUpdateItemsToCart(unitId, items);
  if (source === 'line')
    return cartUpdate(unitId, {
      accountId: accountId ?? 0,
      productId,
      cartEachQuantity: wanted.eachQuantity || 0,
      cartCaseQuantity: wanted.caseQuantity || 0,
    });
  const selectedAccountIds = accountsOf(accountId, source === 'listItem');
  return cartUpdateForSLItems({ unitId, productId, ...asNumbers(wanted), selectedAccountIds });
}

/** The row's own account, with the one that is never shown where it belongs; all chosen ones for a row without any. */
function accountsOf(accountId: CartLineKey['accountId'], withHidden: boolean): Id[] {
  if (accountId == null) return getAccountIdsWithUdi(withHidden);
  const hidden = withHidden ? getUdiAccount() : undefined;
  return hidden === undefined || hidden === accountId ? [accountId] : [accountId, hidden];
}

/** What became of a request's lines. What has been entered since it was sent is still wanted. */
function settle(sent: readonly Due[], outcome: 'taken' | 'refused' | 'unanswered'): void {
  const stamp = cartStamp();
  put(
    sent.map((line) => {
      const now = lineOf(line);
      const isOver = outcome !== 'unanswered' && now.wanted === line.wanted;
      if (isOver && outcome === 'refused') refusals += 1;
      const known = outcome === 'taken' ? { held: line.wanted, knownAt: stamp } : { doubtedAt: stamp };
      return { ...now, ...known, wanted: isOver ? null : now.wanted };
    }),
  );
}

/** Asks the cart itself what it holds of the lines whose request has failed. */
async function lookUp(): Promise<void> {
  const doubtful = [...lines.get().values()].filter(
    (line) => isDoubtful(line) && !isWanted(line) && line.accountId != null,
  );
  if (doubtful.length === 0 || !isOnline()) return;
  const askedAt = cartStamp();
  const accountIds = [...new Set(doubtful.map(({ accountId }) => accountId))].join(',');
  const answer = await store.dispatch(fetchCartInfo(unitIdOf()!, accountIds));
  if (answer.outdated) return;
  if (!answer.ok) return void tryLater();
  const inCart = (answer.data.accountCartProductInfo ?? []).flatMap((group) => group.cartProductInfos ?? []);
  put(
    doubtful.map((line) => {
      const found = inCart.find((one) => rowKey(one) === rowKey(line));
      const held = found ? ownQuantities(found) : { caseQuantity: 0, eachQuantity: 0 };
      return { ...lineOf(line), held, knownAt: askedAt };
    }),
  );
}

async function catchUp(): Promise<void> {
  if (await sendAll()) await lookUp();
}

function tryLater(): false {
  after('again', RETRY_PAUSE, catchUp);
  return false;
}

function waitForConnection(): false {
  if (!isToldOffline) toast.error(translate('offlineMessage'));
  isToldOffline = true;
  return false;
}

/** On a sign-out or a change of unit. */
function forget(): void {
  timers.forEach((timer) => clearTimeout(timer));
  timers.clear();
  if (wantedLines().length > 0) toastFailure();
  lines.set(new Map());
  turns = [];
  isToldOffline = false;
  loadsWaitSince = null;
}

registerPendingWrites({ flush: () => inTurn(sendAll), drop: forget });

let wasOnline = isOnline();
store.subscribe(() => {
  const isBack = isOnline() && !wasOnline;
  wasOnline = isOnline();
  if (!isBack) return;
  isToldOffline = false;
  void inTurn(catchUp);
});
