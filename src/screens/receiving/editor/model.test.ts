import { setImmediate as afterAllElse } from 'node:timers';

import * as fc from 'fast-check';

import type { Account } from '#/api/accounts';
import type { ReceiptHeader, ReceiptProduct } from '#/api/receipts';
import type { CloseReceiptBody, ItemChange, ReceiptProductsQuery } from '#/api/receiving';
import { shownToast } from '#/foundation/messages';
import { pause } from '#/foundation/pause';
import { leaveScope } from '#/session/signIn/leaveScope';
import { saveAccounts } from '#/store/dashboardActions';
import { changeUnit } from '#/store/inventoryActions';
import { closeReceipt } from '#/store/receivingActions';
import { store } from '#/store/store';

import { getProductsDataForInventory } from '../closing/closing';
import { beginClose, confirmFigures } from '../closing/figures';
import { Line, lineKey, priceOf } from './lines';
import { operate, sendClose } from './operations';
import { createReceipt, openReceipt } from './receipt';

// Two devices fill in one receipt, over a network that refuses, loses and delays, in random order. Once all has settled,
// the service holds in each field what was entered last by anybody; an entry that has failed is entered anew by each try.
// What was closed is what its closer had on the screen, or has confirmed.

jest.mock('#/foundation/storage', () => jest.requireActual('../../../../test/memoryStorage'));
jest.mock('#/foundation/platform/appIcon', () => ({})); // needs a native module
jest.mock('#/components/navigation', () => ({ navigation: { getRootState: () => undefined } }));

const runs = Number(process.env.RUNS ?? 300);
jest.setTimeout(Math.max(60_000, runs * 100));

const fields = ['cs', 'ea', 'csPrice', 'eaPrice', 'temperature'] as const;
type Field = (typeof fields)[number];
type Stored = Record<Field, number>;

const fates = ['taken', 'refused', 'lost', 'taken, lost', 'never', 'taken, never', 'late', 'taken, late'];
const names = ['Milk', 'Butter', 'Salt'];
const line = fc.nat(names.length - 1);
const field = fc.constantFrom(...fields);

const step = fc.oneof(
  { weight: 6, arbitrary: fc.record({ enters: field, line }) },
  { weight: 4, arbitrary: fc.record({ colleagueEnters: field, line }) },
  { weight: 5, arbitrary: fc.record({ waits: fc.constantFrom(50, 700, 1500, 8000, 70_000) }) },
  { weight: 3, arbitrary: fc.record({ fate: fc.constantFrom(...fates) }) },
  { weight: 1, arbitrary: fc.record({ isOnline: fc.boolean() }) },
  { weight: 1, arbitrary: fc.record({ searches: fc.constantFrom('', 'Milk', 'Butter') }) },
  { weight: 2, arbitrary: fc.record({ closes: fc.constantFrom(0, 2000, 20_000) }) },
  { weight: 1, arbitrary: fc.record({ colleague: fc.constantFrom('charges', 'charges', 'closes') }) },
);
type Step = typeof step extends fc.Arbitrary<infer One> ? One : never;

const closed = 'The order receipt has been closed. It can be found in Order History.';
const closedBefore = 'The receipt had already been closed. Your last change was not saved.';

const receiptId = 5;
const unitId = 7;
const connect = (payload: boolean) => store.dispatch({ type: 'NETWORK_STATE_CHANGE', payload });
const idle = () => new Promise<void>((resolve) => void afterAllElse(resolve));
async function wait(milliseconds: number) {
  await jest.advanceTimersByTimeAsync(milliseconds);
  await idle();
}

/** The figures of a line, as the question before a close names them. */
const figuresOf = ({ cs, ea, csPrice, eaPrice }: Omit<Stored, 'temperature'>) =>
  `${cs} CS ($${csPrice}), ${ea} EA ($${eaPrice})`;
const figuresShown = ({ caseDetail, eachDetail }: Line) =>
  figuresOf({
    ...{ cs: Number(caseDetail?.receivedQuantity), ea: Number(eachDetail?.receivedQuantity) },
    ...{ csPrice: Number(priceOf(caseDetail!)), eaPrice: Number(priceOf(eachDetail!)) },
  });

async function run(steps: readonly Step[]) {
  jest.clearAllTimers();
  leaveScope();
  store.dispatch(changeUnit({ unitId, unitName: 'Unit', unitCode: 'U' }));
  store.dispatch(saveAccounts([{ accountId: 1, displayAccount: true } as Account]));
  connect(true);

  // Nobody enters a value twice, so that the last one can be told from the others.
  let last = 0;
  const nextValue = () => (last += 1);
  const service = {
    lines: names.map(() => Object.fromEntries(fields.map((one) => [one, nextValue()])) as Stored),
    charges: 0,
    closedBy: null as CloseReceiptBody | 'colleague' | null,
  };
  const expected = service.lines.map((stored) => ({ ...stored }));
  /** What was entered here, until the service hears of it. */
  const waiting = names.map((): Partial<Stored> => ({}));
  let fate = 'taken';

  const said: string[] = [];
  const stopHearing = shownToast.subscribe(() => said.push(shownToast.get()?.text ?? ''));

  const receipt = createReceipt(unitId, { receiptId, accountId: 1, orderId: 3 } as never);
  const shown = new Map<string, string>();
  receipt.state.subscribe(() => {
    for (const one of receipt.state.get().lines) shown.set(lineKey(one), figuresShown(one));
  });
  /** What the user has seen or confirmed, while a close is under way. */
  let seen: { lines: string[]; charges: number; confirmed: string } | null = null;

  const productOf = (index: number): ReceiptProduct => {
    const { cs, ea, csPrice, eaPrice, temperature } = service.lines[index]!;
    const detail = (
      unit: number,
      unitOfMeasure: string,
      receivedQuantity: number,
      receivedPrice: number,
    ) => ({
      ...{ receiptItemId: index * 2 + unit, unitOfMeasure, receivedQuantity, receivedPrice },
      ...{ formattedReceivedPrice: `$${receivedPrice}`, deliveryDate: '2026-03-01T00:00:00' },
    });
    return {
      ...{ productId: index, accountId: 1, productName: names[index]!, classificationIdsMapping: [index] },
      ...{ temperatureValue: temperature, temperatureScale: 'Celsius' },
      caseDetail: detail(0, 'CS', cs, csPrice),
      eachDetail: detail(1, 'EA', ea, eaPrice),
    };
  };

  function save(changes: readonly ItemChange[]) {
    for (const change of changes) {
      const stored = service.lines[Math.floor(change.receiptItemId / 2)]!;
      const unit = change.receiptItemId % 2 ? 'ea' : 'cs';
      stored[unit] = Number(change.receivedQuantity);
      if (change.receivedPrice !== undefined) stored[`${unit}Price`] = Number(change.receivedPrice);
      stored.temperature = Number(change.temperatureValue);
    }
  }

  function close(body: CloseReceiptBody) {
    service.closedBy = body;
    service.lines.forEach((stored, index) => {
      const figures = figuresOf(stored);
      const isSeen =
        seen?.lines[index] === figures || seen?.confirmed.includes(`${names[index]}: ${figures}`);
      if (!isSeen)
        throw new Error(`Closed with ${names[index]}: ${figures}, seen was ${JSON.stringify(seen)}`);
      const posted = body.inventoryQuantities.find(({ productId }) => productId === index);
      expect(posted).toMatchObject({ caseInventoryCount: stored.cs, eachInventoryCount: stored.ea });
    });
    const charges = `Additional Charges: $${service.charges}.00`;
    if (seen?.charges !== service.charges && !seen?.confirmed.includes(charges))
      throw new Error(`Closed with ${charges}`);
  }

  const failures: unknown[] = [];
  const work: Record<string, (body: never) => unknown> = {
    'receipt-products': ({ productId, searchText }: ReceiptProductsQuery) => {
      const found = names.flatMap((name, index) =>
        (productId === undefined ? name.includes(searchText) : productId === index) ? productOf(index) : [],
      );
      return { content: found, totalElements: found.length, number: 0, last: true };
    },
    'save-partially': ({ itemsChanged }: { itemsChanged: ItemChange[] }) => save(itemsChanged),
    close,
    'receipt-total-summary': () => ({
      receiptAdjustments: [{ receiptAdjustmentTypeId: 1, receiptAdjustmentAmount: service.charges }],
    }),
    'receipt-header': (): Partial<ReceiptHeader> => ({
      receiptId,
      formattedDatetimeClosedBy: service.closedBy && '03/01/2026 10:00',
    }),
  };

  global.fetch = async (address, options) => {
    const now = fate;
    const name = /receipts\/([\w-]+)/.exec(String(address))?.[1] ?? '';
    const body = JSON.parse(String(options?.body ?? '{}'));
    const delay = now.endsWith('late') ? 15_000 : 100;
    const lose = () => {
      throw new TypeError('Network request failed');
    };
    // Nothing protects what a colleague enters between a reading and what follows from it: here that takes no time.
    const isReadFirst = name !== 'save-partially' && name !== 'close';
    if (isReadFirst && name !== 'receipt-header') await pause(delay);
    if (!store.getState().main.isConnected || now === 'lost') return lose();
    if (now === 'never') return new Promise(() => {});
    if (now === 'refused') return Response.json({ message: 'No' }, { status: 503 });
    if (service.closedBy && (name === 'save-partially' || name === 'close'))
      return Response.json({ message: 'Closed' }, { status: 409 });
    let reply: unknown;
    try {
      reply = work[name]?.(body as never) ?? {};
    } catch (failure) {
      failures.push(failure);
    }
    // An own entry counts from each time that it is written, and waits until the app hears of one.
    const written = name === 'save-partially' ? service.lines.map((stored) => ({ ...stored })) : [];
    const ofOwn = (tell: (index: number, one: Field, value: number) => void) =>
      written.forEach((stored, index) => {
        for (const one of fields) if (waiting[index]![one] === stored[one]) tell(index, one, stored[one]);
      });
    ofOwn((index, one, value) => (expected[index]![one] = value));
    if (!isReadFirst) await pause(delay);
    if (now === 'taken, never') return new Promise(() => {});
    if (now === 'taken, lost') return lose();
    ofOwn((index, one) => delete waiting[index]![one]);
    return Response.json(reply);
  };

  openReceipt(receipt);
  await wait(1000);

  const isCovered = () => !receipt.isOpen() || receipt.state.get().loaders > 0 || seen !== null;

  function enter(one: Field, index: number) {
    const key = lineKey(productOf(index));
    if (isCovered() || !receipt.findLine(key)) return;
    const value = nextValue();
    waiting[index]![one] = value;
    if (one === 'cs' || one === 'ea') return receipt.setQuantity(key, one, value);
    if (one === 'temperature') return receipt.stepTemperature(key, value);
    const unit = one === 'csPrice' ? 'cs' : 'ea';
    receipt.beginTyping(key, unit, '');
    receipt.setTyped(key, unit, String(value));
    receipt.commit(key, unit);
  }

  async function closeIt(thinks: number) {
    if (isCovered()) return;
    const figures = () => ({
      lines: names.map((_, index) => shown.get(lineKey(productOf(index)))!),
      charges: receipt.state.get().totals?.receiptAdjustments?.[0]?.receiptAdjustmentAmount ?? 0,
    });
    const { query, status } = receipt.state.get();
    const hidesSome = query.text !== '' || status === 'failed';
    const now = (seen = { ...figures(), confirmed: '' });
    const clearSearch = () => receipt.searchText('');
    const begun = await operate(receipt, () =>
      beginClose(receipt, { clearSearch, showLine: async () => {} }),
    );
    if (hidesSome) Object.assign(now, figures());
    await pause(thinks);
    const confirm = async ({ message }: { message: string }) => {
      const known = now.lines.find((figures, index) => message.includes(`${names[index]}: ${figures}`));
      if (known && !now.confirmed) failures.push(new Error(`Asked for ${known}, which was seen`));
      now.confirmed += message;
      await pause(thinks);
      return true;
    };
    const confirmed = begun && (await confirmFigures(receipt, begun, confirm));
    if (confirmed) {
      const inventoryQuantities = getProductsDataForInventory(confirmed.lines, new Date());
      const result = { deliveryNote: 'Cold', invoiceNumber: '1', receivedBy: 'Mara', addInInventory: true };
      const body = { unitId, receiptId, orderId: 3, inventoryQuantities, ...result };
      await operate(receipt, () => sendClose(receipt, closeReceipt(body), 'theorderreceipthasbeenclosed'));
    }
    seen = null;
  }

  async function reconnect(isOnline: boolean) {
    const isBack = isOnline && !store.getState().main.isConnected;
    connect(isOnline);
    if (isBack && receipt.isOpen()) await receipt.load();
  }

  const under: Promise<unknown>[] = [];
  for (const one of steps) {
    if ('enters' in one) enter(one.enters, one.line);
    else if ('colleagueEnters' in one) {
      if (service.closedBy) continue;
      const value = nextValue();
      service.lines[one.line]![one.colleagueEnters] = value;
      expected[one.line]![one.colleagueEnters] = value;
    } else if ('waits' in one) await wait(one.waits);
    else if ('fate' in one) fate = one.fate;
    else if ('isOnline' in one) under.push(reconnect(one.isOnline));
    else if ('searches' in one) {
      if (!isCovered()) under.push(receipt.searchText(one.searches));
    } else if ('closes' in one) under.push(closeIt(one.closes));
    else if (service.closedBy) continue;
    else if (one.colleague === 'charges') service.charges = nextValue();
    else {
      service.closedBy = 'colleague';
      // What has not arrived by now never will, and the user must hear of it.
      expected.forEach((entries, index) => {
        for (const one of fields)
          if (entries[one] !== service.lines[index]![one]) waiting[index]![one] ??= entries[one];
        Object.assign(entries, service.lines[index]);
      });
    }
  }
  fate = 'taken';
  under.push(reconnect(true));
  await wait(300_000);
  await Promise.all(under);
  if (receipt.isOpen()) {
    const settled = receipt.flush().then(() => receipt.load());
    await wait(10_000);
    await settled;
  }
  stopHearing();

  if (failures[0]) throw failures[0];
  expect(service.lines).toEqual(expected);
  if (!service.closedBy) {
    const { lines } = receipt.state.get();
    if (lines.length === names.length) expect(lines.map(figuresShown)).toEqual(service.lines.map(figuresOf));
    expect(waiting).toEqual(names.map(() => ({})));
  } else {
    expect(receipt.isOpen()).toBe(false);
    if (service.closedBy !== 'colleague') expect(said).toContain(closed);
    const isUnsaved = waiting.some((entries) => Object.keys(entries).length > 0);
    if (service.closedBy === 'colleague' && isUnsaved) expect(said).toContain(closedBefore);
  }
}

test('the service ends with what anybody has entered last, and a close with what its closer has seen', async () => {
  jest.useFakeTimers();
  console.debug = () => undefined;
  await fc.assert(fc.asyncProperty(fc.array(step, { minLength: 5, maxLength: 40, size: 'max' }), run), {
    numRuns: runs,
    seed: Number(process.env.SEED ?? 1),
  });
});
