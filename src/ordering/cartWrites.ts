import { useSyncExternalStore } from 'react';

import type { Id } from '#/api/endpoint';
import type { Outcome } from '#/api/pipeline';
import { atom, useAtom } from '#/foundation/atom';
import { toast } from '#/foundation/messages';
import { numberOf } from '#/foundation/quantity';
import { queue } from '#/foundation/queue';
import { getAccountIdsWithUdi } from '#/session/accounts';
import { refreshCart } from '#/session/cart';
import { registerPendingWrites } from '#/session/pendingWrites';
import { isOnline } from '#/session/rights';
import { addUpdateItemsToCart, cartUpdate } from '#/store/orderGuideActions';
import { cartUpdateForSLItems } from '#/store/shoppingListActions';
import { store, Thunk } from '#/store/store';
import { translate } from '#/texts';

import {
  CartEdit,
  CartLineKey,
  CartQuantities,
  CartRow,
  EditSource,
  hides,
  meet,
  newestEdit,
  ownQuantities,
  sameQuantities,
  withoutRows,
} from './cartEdits';

// The only way for a screen to change the cart. Edits outlive their screen and are sent one request at a time, so the
// cart ends with the last quantity that the user entered, or the user is told that it does not.

/** Debounce delays in ms. `next` counts from the previous response. */
const pauses = {
  line: { first: 1000 },
  batch: { first: 1000 },
  listItem: { first: 2000, next: 1000 },
  orderLine: { first: 500, next: 0 },
} as const;

/** Oldest first. Accepted edits stay, for the rows that were loaded before them. */
const edits = atom<readonly CartEdit[]>([]);
const timers = new Map<string, ReturnType<typeof setTimeout>>();
const inTurn = queue();
/** Products of a failed request: it may have reached the service, so nobody knows what the cart holds. */
const unsure = new Set<Id>();
let lastStamp = 0;
let givenUp = 0;
let waitsForConnection = false;

const currentUnitId = () => store.getState().inventoryReducer.selectedUnit?.unitId;
const isUnsent = ({ state }: CartEdit) => state === 'waiting' || state === 'failed';
const isBurst = (source: EditSource) => source === 'listItem' || source === 'orderLine';
const waitingOn = (source: EditSource) =>
  edits
    .get()
    .filter((one) => one.source === source && one.state === 'waiting')
    .sort((one, other) => one.place - other.place);
const remove = (goes: (one: CartEdit) => boolean) => edits.set(edits.get().filter((one) => !goes(one)));

/** The time for `askedAt`: like `Date.now()`, but it never stands still or runs backwards. */
export const cartStamp = () => (lastStamp = Math.max(lastStamp + 1, Date.now()));

/** For `batch` edits: the row's position among the loaded rows, and when they were requested. */
type Loaded = { place: number; askedAt: number };

/** Takes both totals of a line. False refuses them, so that the counter goes back. */
export function edit(source: EditSource, row: CartRow, quantities: CartQuantities, loaded?: Loaded): boolean {
  const unitId = currentUnitId();
  if (!isOnline()) toast.error(translate('offlineMessage'));
  if (!isOnline() || unitId === undefined) return false;

  const isBusy = edits
    .get()
    .some((one) => one.source === source && ['waiting', 'sending'].includes(one.state));
  const made: CartEdit = {
    ...{ source, unitId, quantities },
    productId: row.productId,
    accountIds: isBurst(source) ? getAccountIdsWithUdi(source === 'listItem') : [row.accountId ?? 0],
    inEveryRow: isBurst(source),
    state: 'waiting',
    acceptedAt: 0,
    place: loaded?.place ?? cartStamp(),
    isFirst: isBurst(source) && !isBusy,
    held: loaded && (() => acceptedQuantities(row, loaded.askedAt)),
  };
  const replaced = waitingOn(source).find((one) => source !== 'orderLine' && !one.isFirst && meet(one, made));
  if (replaced && source === 'listItem') made.place = replaced.place;
  const kept = edits.get().filter((one) => one !== replaced && !(one.state === 'failed' && meet(one, made)));
  edits.set([...kept, made]);

  const { first } = pauses[source];
  if (source === 'line') after(`${row.productId} ${row.accountId}`, first, () => sendLine(made));
  else if (source === 'batch') after(source, first, () => sendInOrder(batchOf(edits.get())));
  else if (made.isFirst) after(source, first, () => sendNext(source));
  return true;
}

/** The quantities that a row shows. Only the rows of an edited line render again. */
export function useCartQuantities(row: CartRow, askedAt: number): CartQuantities {
  const edited = () => newestEdit(edits.get(), row, askedAt)?.quantities;
  return useSyncExternalStore(edits.subscribe, edited) ?? ownQuantities(row);
}

type Edited<Row> = Omit<Row, keyof Omit<CartRow, keyof CartLineKey>> & CartRow;

/** The rows with the quantities that they show. While rendering, use `useWithEdits`. */
export function withEdits<Row extends CartRow>(rows: readonly Row[], askedAt: number, all = edits.get()) {
  return rows.map((row): Edited<Row> => {
    const shown = newestEdit(all, row, askedAt)?.quantities;
    return shown
      ? { ...row, cartCaseQuantity: shown.caseQuantity, cartEachQuantity: shown.eachQuantity }
      : row;
  });
}

/** For sums. It renders again at every edit: keep it out of the component that holds the list. */
export const useWithEdits = <Row extends CartRow>(rows: readonly Row[], askedAt: number) =>
  withEdits(rows, askedAt, useAtom(edits));

/**
 * Sends all pending and failed edits without delay; true when all were accepted. An edit that fails here is discarded.
 * Keeping failed edits until now is safe only because the checkout stops on false.
 */
export function flush(): Promise<boolean> {
  const givenUpBefore = givenUp; // an earlier flush may discard edits that this one has to report on
  return inTurn(async () => (await sendAll(true)) && givenUp === givenUpBefore);
}

/** Before rows are loaded: flushes, and returns their `askedAt`. The load goes on whatever became of the edits. */
export async function flushForLoad(): Promise<number> {
  await flush();
  return cartStamp();
}

/** Discards the pending edits of these lines; call it before deleting them. */
export function drop(rows: readonly CartLineKey[]): void {
  const narrowed = edits.get().map((one) => (isUnsent(one) ? withoutRows(one, rows) : one));
  edits.set(narrowed.filter(({ accountIds }) => accountIds.length > 0));
}

export type CartTotals = readonly (CartLineKey & CartQuantities)[];

/**
 * For every cart request that is not debounced. It is sent only after a successful flush; the caller shows the toast.
 * `sets` names the lines whose new totals are known: their rows show them without a reload.
 */
export function write<Reply>(
  action: Thunk<Promise<Outcome<Reply>>>,
  sets: CartTotals | ((reply: Reply) => CartTotals) = [],
): Promise<Outcome<Reply>> {
  const unitId = currentUnitId();
  const givenUpBefore = givenUp;
  return inTurn(async () => {
    const flushed = (await sendAll(true)) && givenUp === givenUpBefore;
    if (!flushed || unitId === undefined || unitId !== currentUnitId())
      return { ok: false, data: null, reset: false };
    const answer = await store.dispatch(action);
    if (unitId !== currentUnitId()) return answer;
    if (answer.ok) keepTotals(unitId, typeof sets === 'function' ? sets(answer.data) : sets);
    void refreshCart();
    return answer;
  });
}

function keepTotals(unitId: Id, totals: CartTotals): void {
  const known = totals.map(({ productId, accountId, caseQuantity, eachQuantity }): CartEdit => ({
    ...{ unitId, productId },
    source: 'line',
    accountIds: [accountId ?? 0],
    inEveryRow: false,
    quantities: { caseQuantity, eachQuantity },
    state: 'accepted',
    acceptedAt: cartStamp(),
    place: 0,
  }));
  const older = edits.get().filter((one) => !isUnsent(one) && !known.some((total) => hides(total, one)));
  // What was entered while the request was pending is sent after it, and so is newer.
  edits.set([...older, ...known, ...edits.get().filter(isUnsent)]);
}

function acceptedQuantities(row: CartRow, askedAt: number): CartQuantities {
  const accepted = edits.get().filter(({ state }) => state === 'accepted');
  return newestEdit(accepted, row, askedAt)?.quantities ?? ownQuantities(row);
}

/** One timer for each purpose. When it fires, it waits for the pending request. */
function after(purpose: string, pause: number, send: () => Promise<unknown>): void {
  clearTimeout(timers.get(purpose));
  const fallDue = () => {
    timers.delete(purpose);
    void inTurn(send);
  };
  timers.set(purpose, setTimeout(fallDue, pause));
}

function cancelTimers(): void {
  timers.forEach((timer) => clearTimeout(timer));
  timers.clear();
}

const batchOf = (all: readonly CartEdit[]) =>
  all.filter((one) => one.source === 'batch' && isUnsent(one)).sort((one, other) => one.place - other.place);

const sendLine = (made: CartEdit) => sendInOrder(waitingOn('line').filter((one) => one === made));

const sendNext = (source: EditSource) => sendInOrder(waitingOn(source).slice(0, 1));

/** `giveUp`: a failure is final. True when nothing is left to send. */
async function sendAll(giveUp: boolean): Promise<boolean> {
  const tried = new Set<CartEdit>();
  for (;;) {
    const oldest = edits.get().find((one) => isUnsent(one) && !tried.has(one));
    if (!oldest) break;
    if (!isOnline()) return waitForConnection();
    const group = oldest.source === 'batch' ? batchOf(edits.get()) : [oldest];
    group.forEach((one) => tried.add(one));
    await sendInOrder(group, giveUp);
  }
  if (edits.get().some(isUnsent)) return false;
  cancelTimers();
  return true;
}

/** Sends the edits in one request, after the older ones for the same product and account. */
async function sendInOrder(group: readonly CartEdit[], giveUp = false): Promise<void> {
  for (const newer of group) {
    const before = edits.get().slice(0, Math.max(0, edits.get().indexOf(newer)));
    for (const older of before)
      if (older.state === 'waiting' && meet(older, newer)) await sendInOrder([older], giveUp);
  }
  const due = group.filter((one) => isUnsent(one) && edits.get().includes(one));
  const changes = due.filter(
    ({ held, productId, quantities }) =>
      !held || unsure.has(productId) || !sameQuantities(held(), quantities),
  );
  if (changes.length > 0 && !isOnline()) return void waitForConnection();
  accept(due.filter((one) => !changes.includes(one)));
  if (changes.length > 0) await send(changes, giveUp);
  else if (due.length > 0) void refreshCart(); // the previous batch left refreshing the summary to this one
}

async function send(group: readonly CartEdit[], giveUp: boolean): Promise<void> {
  const first = group[0]!;
  for (const one of group) one.state = 'sending';
  const answer = await store.dispatch(requestOf(first, group));
  if (!edits.get().includes(first)) return; // the unit has changed
  if (answer.ok) accept(group);
  else fail(group, giveUp);

  const { source } = first;
  if (waitingOn(source).length === 0) void refreshCart();
  else if (source === 'listItem' || source === 'orderLine')
    after(source, pauses[source].next, () => sendNext(source));
}

function requestOf(first: CartEdit, group: readonly CartEdit[]): Thunk<Promise<Outcome<unknown>>> {
  const { source, unitId, productId, accountIds } = first;
  const { caseQuantity, eachQuantity } = first.quantities;
  if (source === 'line')
    return cartUpdate(unitId, {
      accountId: accountIds[0]!,
      productId,
      cartEachQuantity: eachQuantity || 0,
      cartCaseQuantity: caseQuantity || 0,
    });
  if (source === 'batch')
    return addUpdateItemsToCart(
      unitId,
      group.map(({ productId, accountIds, quantities }) => ({
        productId,
        accountId: accountIds[0]!,
        eachQuantity: quantities.eachQuantity ?? null,
        caseQuantity: quantities.caseQuantity ?? null,
      })),
    );
  return cartUpdateForSLItems({
    unitId,
    productId,
    caseQuantity: numberOf(caseQuantity) || 0,
    eachQuantity: numberOf(eachQuantity) || 0,
    selectedAccountIds: accountIds,
  });
}

function accept(group: readonly CartEdit[]): void {
  const before = (one: CartEdit) => edits.get().slice(0, edits.get().indexOf(one));
  const hidden = group.flatMap((one) =>
    before(one).filter((older) => older.state === 'accepted' && hides(one, older)),
  );
  for (const one of group) Object.assign(one, { state: 'accepted', acceptedAt: cartStamp() });
  remove((one) => hidden.includes(one));
}

function fail(group: readonly CartEdit[], giveUp: boolean): void {
  const hasNewer = (one: CartEdit) =>
    edits.get().some((other, index, all) => index > all.indexOf(one) && meet(other, one));
  const isLost = !isOnline();
  for (const one of group) {
    one.state = isLost ? 'waiting' : 'failed';
    unsure.add(one.productId);
  }
  if (isLost) return void waitForConnection();
  toast.error(translate('somethingWentWrong'));
  if (giveUp && !group.every(hasNewer)) givenUp += 1;
  remove((one) => group.includes(one) && (giveUp || hasNewer(one)));
}

function waitForConnection(): false {
  if (!waitsForConnection) toast.error(translate('offlineMessage'));
  waitsForConnection = true;
  return false;
}

function forget(): void {
  cancelTimers();
  edits.set([]);
  unsure.clear();
  waitsForConnection = false;
}

registerPendingWrites({ flush, drop: forget });

let seen = { online: isOnline(), unitId: currentUnitId() };
store.subscribe(() => {
  const before = seen;
  seen = { online: isOnline(), unitId: currentUnitId() };
  if (seen.unitId !== before.unitId) forget();
  if (!seen.online || before.online) return;
  // A request can fail before the device notices that the connection is gone.
  if (waitsForConnection || edits.get().some(({ state }) => state === 'failed'))
    void inTurn(() => sendAll(false));
  waitsForConnection = false;
});
