import { useSyncExternalStore } from 'react';

import type { Id } from '#/api/endpoint';
import type { Outcome } from '#/api/pipeline';
import { captureScope, scopedQueue } from '#/api/scope';
import { usualTimeout } from '#/api/timeout';
import { toastFailure } from '#/api/toastFailure';
import { atom, useAtom } from '#/foundation/atom';
import { ask, toast } from '#/foundation/messages';
import { withTimeout } from '#/foundation/withTimeout';
import { refreshCart } from '#/session/cart';
import { registerPendingWrites } from '#/session/pendingWrites';
import { getAccountIdsWithUdi, getUdiAccount } from '#/store/accounts';
import { isOnline, onReconnect } from '#/store/online';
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
/** After a request without an answer; it doubles from try to try. */
const RETRY_PAUSE = { first: 5000, longest: 60_000 };
/** For how long a request holds up the others: a new one, one that is sent again, and a look into the cart. */
const PATIENCE = 10_000;
const RETRY_PATIENCE = 4000;
const READ_PATIENCE = 20_000;

/** A line of the cart that this device has changed. */
type Line = CartLineKey & {
  productDescription?: string | null;
  /** What the user has entered, until the service has taken or refused it. */
  wanted: CartQuantities | null;
  enteredAt: number;
  /** What the service held at `knownAt`. */
  held: CartQuantities | null;
  knownAt: number;
  /** What it may hold as well, if nobody else has changed it: what the edited row showed, and what got no answer. */
  mayHold: readonly CartQuantities[];
  /** When a request for the line failed, and may have arrived, or could not be sent. */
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
    ...{ wanted: null, enteredAt: 0, held: null, knownAt: 0, mayHold: [], doubtedAt: 0 },
  };
const isWanted = (line: Line): line is Due => line.wanted !== null;
const isDoubtful = ({ knownAt, doubtedAt }: Line) => doubtedAt > knownAt;
/** Sent already, without an answer. */
const isTried = ({ wanted, mayHold }: Due) => mayHold.includes(wanted);
const wantedLines = () => [...lines.get().values()].filter(isWanted);
const newLines = () => wantedLines().filter((line) => !isTried(line));

/** List items and order lines as they were entered: they are sent one after another. */
let turns: readonly Due[] = [];

const inTurn = scopedQueue();
const timers = new Map<string, ReturnType<typeof setTimeout>>();
let lastStamp = 0;
let refusals = 0;
let givenUp = 0;
let retryPause: number = RETRY_PAUSE.first;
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
  const line: Due = {
    ...{ ...before, ...known, wanted: quantities, source, place: loaded?.place ?? 0 },
    mayHold: [...before.mayHold, ownQuantities(row)],
    enteredAt: Date.now(),
    productDescription: row.productDescription,
  };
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

const missed = () => refusals + givenUp;

/** Sends new edits now. False when one was refused, and the user knows; what gets no answer is sent again later. */
export async function sendEdits(): Promise<boolean> {
  const missedBefore = missed();
  await inTurn(sendNew);
  return missed() === missedBefore;
}

/** For what needs the complete cart: sends all edits. False also when a line waits or was given up, and the user knows. */
export async function flushCart(): Promise<boolean> {
  const missedBefore = missed(); // an earlier flush may find a refusal that this one has to report
  const isSent = await inTurn(() => sendAll(true));
  if (isSent === false && isOnline()) toastFailure();
  return isSent === true && missed() === missedBefore;
}

/**
 * Before rows are loaded: sends new edits, and returns the rows' `askedAt`. All loads together wait 10 s at most for a
 * request that hangs; the rows show what is under way.
 */
export async function flushForLoad(): Promise<number> {
  const since = (loadsWaitSince ??= performance.now());
  const isSent = inTurn(sendNew).finally(() => (loadsWaitSince = null));
  await withTimeout(isSent, since + PATIENCE - performance.now());
  return cartStamp();
}

/** Discards the pending edits of these lines; call it before deleting them. */
export const dropEdits = (rows: readonly CartLineKey[]): void =>
  put(rows.map((row) => ({ ...lineOf(row), wanted: null })));

/** After an order of these lines: a request from before it that arrives late may not bring them back. */
export const dropOrdered = (rows: readonly CartLineKey[]): void =>
  settle(
    rows.map((row) => ({ ...lineOf(row), wanted: { caseQuantity: 0, eachQuantity: 0 } })),
    'taken',
  );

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
    if (!(await sendAll(true)) || refusals > refusedBefore) return unsent;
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
const sendDue = () =>
  sendFirst(wantedLines().filter((line) => !timers.has(purposeOf(line)) && !isTried(line)));

async function sendNext(source: 'listItem' | 'orderLine'): Promise<void> {
  const isCurrent = captureScope();
  const line = turns.find((one) => one.source === source);
  if (!line) return;
  const isSettled = await sendFirst([line]);
  if (!isCurrent()) return;
  turns = turns.filter((one) => (isSettled ? one !== line : one.source !== source));
  if (turns.some((one) => one.source === source)) after(source, pauses[source].next, () => sendNext(source));
}

/** When these get no answer, the others go on without them. */
async function sendFirst(due: readonly Line[]): Promise<boolean> {
  const isCurrent = captureScope();
  const isSettled = await send(due);
  if (!isSettled && isCurrent()) await sendAll();
  return isSettled;
}

/** What was not sent before. False when that is impossible now. */
async function sendNew(): Promise<boolean> {
  const isCurrent = captureScope();
  while (newLines().length > 0) {
    // What waited for the connection may have been changed by others.
    if (newLines().some(isDoubtful) && !(await lookUp())) return isCurrent() && tryLater();
    const ofAccounts = newLines().filter(({ accountId }) => accountId != null);
    await send(ofAccounts.length > 0 ? ofAccounts : newLines().slice(0, 1));
    if (!isCurrent() || !isOnline()) return false;
  }
  return true;
}

/**
 * True when nothing is left to send. Lines without an answer go one by one, so that a silent one keeps no other out, and
 * only while the cart can be read. `givesUp` gives up those that the service does not take in the time of one request.
 */
async function sendAll(givesUp = false): Promise<boolean> {
  const isCurrent = captureScope();
  if (!(await sendNew())) return false;
  const patientUntil = performance.now() + (givesUp ? usualTimeout : 0);
  for (const line of wantedLines()) {
    if (!(await lookUp())) return isCurrent() && tryLater();
    await send([lineOf(line)], Math.max(RETRY_PATIENCE, patientUntil - performance.now()));
    if (!isCurrent()) return false;
  }
  if (newLines().length > 0) return sendAll(givesUp);
  if (givesUp && wantedLines().length > 0 && (await lookUp())) giveUp(wantedLines().filter(isTried));
  return isCurrent() && (wantedLines().length === 0 || tryLater());
}

/** What the cart does not take over, the user has to know by name. */
function giveUp(some: readonly Due[]): void {
  if (some.length === 0) return;
  givenUp += some.length;
  put(some.map((line) => ({ ...lineOf(line), wanted: null })));
  const names = some.map(({ productDescription, productId }) => productDescription || productId);
  void ask({
    title: translate('Warning'),
    message: `${translate('ShoppingCartHasNotBeenUpdated')}: ${names.join(', ')}`,
    buttons: { ok: translate('Ok') },
  });
}

/** One request for these lines. True when none of them waits any longer: each has been taken, or refused. */
async function send(some: readonly Line[], patience = PATIENCE): Promise<boolean> {
  const due = some.filter(isWanted).sort((one, other) => one.place - other.place);
  if (due.length === 0) return true;
  const refusedBefore = refusals;
  const isSettled = await request(due, patience);
  if (refusals > refusedBefore) {
    toastFailure();
    void inTurn(lookUp);
  }
  if (isSettled && wantedLines().every(isTried)) void refreshCart();
  return isSettled;
}

async function request(due: readonly Due[], patience: number): Promise<boolean> {
  const changes = due.filter((line) => !isAtHeld(line));
  settle(due.filter(isAtHeld), 'taken');
  if (changes.length === 0) return true;
  if (!isOnline()) {
    settle(changes, 'unsent');
    return tryLater();
  }

  const isCurrent = captureScope();
  const sending = store.dispatch(requestOf(changes));
  const answer = await withTimeout(sending, patience);
  if (!isCurrent()) return false;
  if (!answer) leaveUnderWay(changes, sending);
  // Only the service itself refuses. Without an answer the lines wait: totals can be sent again.
  if (!answer || (!answer.ok && (answer.data instanceof Error || !isOnline()))) {
    settle(changes, 'unanswered');
    return tryLater();
  }
  if (answer.ok || changes.length === 1) settle(changes, answer.ok ? 'taken' : 'refused');
  else for (const line of changes) if (!(await request([line], patience))) return false;
  return true;
}

/** For a request that takes long: the others go on without it. */
function leaveUnderWay(sent: readonly Due[], sending: Promise<Outcome<unknown>>): void {
  const leftAt = cartStamp();
  void sending.then((answer) => {
    if (answer.outdated) return;
    // It may have come after what has been settled meanwhile, and that is to stay.
    const settled = sent.map(lineOf).filter((line) => !isWanted(line) && line.knownAt > leftAt);
    put(settled.map((line) => ({ ...line, wanted: line.held })));
    settle(sent, 'unanswered');
    if (answer.ok) void inTurn(catchUp);
    else tryLater();
  });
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
function settle(sent: readonly Due[], outcome: 'taken' | 'refused' | 'unanswered' | 'unsent'): void {
  const stamp = cartStamp();
  put(
    sent.map((line) => {
      const now = lineOf(line);
      const isAnswered = outcome === 'taken' || outcome === 'refused';
      const isOver = isAnswered && now.wanted === line.wanted;
      const wanted = isOver ? null : now.wanted;
      if (isOver && outcome === 'refused') refusals += 1;
      if (outcome === 'taken') return { ...now, wanted, held: line.wanted, knownAt: stamp, mayHold: [] };
      const mayHold = outcome === 'unsent' ? now.mayHold : [...now.mayHold, line.wanted];
      return { ...now, wanted, doubtedAt: stamp, mayHold };
    }),
  );
}

/**
 * Asks the cart itself what it holds of the lines in doubt. What somebody else has changed meanwhile is left as it is.
 * False without an answer.
 */
async function lookUp(): Promise<boolean> {
  const doubtful = [...lines.get().values()].filter(
    (line) => isDoubtful(line) && (isWanted(line) || line.accountId != null),
  );
  if (doubtful.length === 0) return true;
  if (!isOnline()) return false;
  const askedAt = cartStamp();
  const accountIds = new Set(doubtful.flatMap(({ accountId }) => accountId ?? getAccountIdsWithUdi()));
  const reading = store.dispatch(fetchCartInfo(unitIdOf()!, [...accountIds].join(',')));
  const answer = await withTimeout(reading, READ_PATIENCE);
  if (!answer || answer.outdated) return false;
  if (!answer.ok) {
    tryLater();
    return !(answer.data instanceof Error);
  }
  const inCart = (answer.data.accountCartProductInfo ?? []).flatMap((group) => group.cartProductInfos ?? []);
  const lost: Due[] = [];
  put(
    doubtful.flatMap((line) => {
      if (line.accountId == null) return [];
      const now = lineOf(line);
      const found = inCart.find((one) => rowKey(one) === rowKey(line));
      const held = found ? ownQuantities(found) : { caseQuantity: 0, eachQuantity: 0 };
      const known = { ...now, held, knownAt: askedAt };
      const isOwn = [now.held, ...now.mayHold].some((one) => one && sameQuantities(one, held));
      const isRestored = now.wanted === now.held; // by `leaveUnderWay`
      const hasWaited = isRestored || Date.now() - now.enteredAt > PATIENCE;
      const isLost = isWanted(now) && !isOwn && hasWaited;
      if (isLost && !isRestored) lost.push(now);
      const isOver = !isWanted(now) || isLost || sameQuantities(held, now.wanted);
      return isOver ? { ...known, wanted: null, mayHold: [] } : known;
    }),
  );
  giveUp(lost);
  if (doubtful.some((line) => isWanted(line) && !isWanted(lineOf(line)))) void refreshCart();
  return true;
}

async function catchUp(): Promise<void> {
  if (!(await sendAll())) return;
  retryPause = RETRY_PAUSE.first;
  await lookUp();
}

/** In a while, or once the connection is back. */
function tryLater(): false {
  if (isOnline()) {
    after('again', retryPause, () => {
      retryPause = Math.min(2 * retryPause, RETRY_PAUSE.longest);
      return catchUp();
    });
    return false;
  }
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
  retryPause = RETRY_PAUSE.first;
  isToldOffline = false;
  loadsWaitSince = null;
}

registerPendingWrites({ flush: () => inTurn(() => sendAll()), drop: forget });

onReconnect(() => {
  isToldOffline = false;
  retryPause = RETRY_PAUSE.first;
  void inTurn(catchUp);
});
