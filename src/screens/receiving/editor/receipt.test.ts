import { AppState } from 'react-native';

import type { CloseReceiptBody } from '#/api/receiving';
import { shownToast } from '#/foundation/messages';
import { pause } from '#/foundation/pause';
import { flushPendingWrites } from '#/session/pendingWrites';
import { continueSignIn } from '#/session/signIn/signIn';
import { leaveScope } from '#/session/signIn/leaveScope';
import { loadAccounts } from '#/store/accounts';
import { closeReceipt, deleteReceipt } from '#/store/receivingActions';

import { unitIds } from '../../../../service/demo';
import { colleagueOn } from '../../../../test/colleague';
import { connect, demoService, failed } from '../../../../test/demoService';
import { beginClose, confirmFigures } from '../closing/figures';
import { readReview } from '../closing/requests';
import { cancelRejection, onItemReject } from '../rejection/requests';
import { Entry, firstEntries } from '../rejection/rejection';
import { chargeRows } from './charges';
import { Line, lineKey } from './lines';
import { operate, send, sendClose } from './operations';
import { createReceipt, openReceipt, Receipt } from './receipt';

jest.mock('#/foundation/platform/appIcon', () => ({})); // needs a native module
jest.mock('#/components/navigation', () => ({ navigation: { getRootState: () => undefined } }));

// An open receipt while answers are lost, and while somebody else changes, closes or deletes it.

const closed = 'The order receipt has been closed. It can be found in Order History.';
const closedBefore = 'The receipt had already been closed. Your last change was not saved.';
const wentWrong = 'Something went wrong. Please try again.';

let service: ReturnType<typeof demoService>;
const unitId = unitIds.grill;
const said = () => shownToast.get()?.text;
const timesAsked = (path: string) => service.asked.filter(({ address }) => address.endsWith(path)).length;

beforeEach(async () => {
  service = demoService();
  connect(true);
  await continueSignIn('password', await service.signIn('manager'));
  await loadAccounts();
});

async function open(poNumber: string) {
  const colleague = await colleagueOn(poNumber);
  const receipt = createReceipt(unitId, colleague.row);
  const leave = openReceipt(receipt);
  await receipt.load();
  const { lines } = receipt.state.get();
  return { receipt, colleague, leave, lines, line: lines[0]! };
}

/** Gives the field the focus, types into it and leaves it. */
function typeTemperature(receipt: Receipt, line: Line, text: string) {
  receipt.beginTyping(lineKey(line), 'temperature', line.temperatureValue ?? '');
  receipt.setTyped(lineKey(line), 'temperature', text);
  receipt.commit(lineKey(line), 'temperature');
}

/** Does something while the request is on its way to the service. */
function whileSending(path: string, act: () => unknown) {
  const answer = global.fetch;
  global.fetch = async (address, options) => {
    if (String(address).endsWith(path)) {
      global.fetch = answer;
      await act();
    }
    return answer(address, options);
  };
}

function close(receipt: Receipt) {
  const { receiptId } = receipt;
  const result = { deliveryNote: 'All cold', invoiceNumber: 'INV-1', receivedBy: 'Mara Lindqvist' };
  const body: CloseReceiptBody = {
    ...{ unitId, receiptId, inventoryQuantities: [], addInInventory: false },
    ...result,
  };
  return operate(receipt, () => sendClose(receipt, closeReceipt(body), 'theorderreceipthasbeenclosed'));
}

test('a close that comes too late ends the editor all the same', async () => {
  const { receipt, colleague } = await open('PO-SIMPLE');
  whileSending('/receipts/close', colleague.close);
  await close(receipt);
  expect(said()).toBe(closed);
  expect(receipt.isOpen()).toBe(false);
});

test.each([
  { name: 'when the connection is back', text: closed, next: (receipt: Receipt) => receipt.load() },
  { name: 'by the next try', text: closed, next: (receipt: Receipt) => close(receipt) },
  {
    name: 'by a count that it does not take any more',
    text: closedBefore,
    async next(receipt: Receipt, line: Line) {
      receipt.setQuantity(lineKey(line), 'cs', 77);
      await receipt.flush();
      await receipt.load();
    },
  },
])('a close that was lost with the connection is found $name, and not sent again', async ({ text, next }) => {
  const { receipt, line } = await open('PO-SIMPLE');
  whileSending('/receipts/close', () => {
    service.faults = { '/receipts/close': 'answer lost', 'receipt-header': 'connection lost' };
  });
  await close(receipt);
  expect(said()).toBe(wentWrong);
  expect(receipt.isOpen()).toBe(true);

  service.faults = {};
  connect(true);
  await next(receipt, line);
  expect(said()).toBe(text);
  expect(receipt.isOpen()).toBe(false);
  expect(timesAsked('/receipts/close')).toBe(1);
});

test('a header that fails keeps no receipt open, and a refused question no own close from being told', async () => {
  const first = await open('PO-SIMPLE');
  service.faults = { 'receipt-header': failed };
  await close(first.receipt);
  expect(said()).toBe(closed);

  const { receipt } = await open('PO-READY');
  service.faults = { 'receipt-header': failed, '/receipts/close': 'answer lost' };
  await close(receipt);
  expect(said()).toBe(wentWrong);
  service.faults = {};
  await operate(receipt, () => readReview(receipt));
  expect(said()).toBe(closed);
  expect(timesAsked('/receipts/close')).toBe(2);
});

test('a line that somebody has set to 0 meanwhile holds the close back, and is named', async () => {
  const { receipt, colleague, line } = await open('PO-SIMPLE');
  const seen = receipt.figures();
  await colleague.receive(line.productName!, 0);
  const confirm = jest.fn();
  expect(await confirmFigures(receipt, seen, confirm)).toBeNull();
  expect(confirm).not.toHaveBeenCalled();
  expect(said()).toContain(`${line.productName}: 0 CS`);
});

test('a price that a field with the focus still shows is what its user has seen', async () => {
  const { receipt, colleague, line } = await open('PO-SIMPLE');
  const { formattedReceivedPrice, receivedQuantity } = line.caseDetail!;
  receipt.beginTyping(lineKey(line), 'cs', formattedReceivedPrice!);
  await colleague.receive(line.productName!, Number(receivedQuantity), 99);
  await receipt.refresh();
  const clearSearch = () => receipt.searchText('');
  const seen = await beginClose(receipt, { clearSearch, showLine: async () => {} });
  const confirm = jest.fn(async () => false);
  await confirmFigures(receipt, seen!, confirm);
  const message = expect.stringMatching(`${line.productName}: .*\\(\\$99.00\\)`);
  expect(confirm).toHaveBeenCalledWith(expect.objectContaining({ message }));
});

test('a count on what somebody has rejected meanwhile is given up, and the user is told', async () => {
  const { receipt, colleague, line } = await open('PO-READY');
  const { receivedQuantity } = line.caseDetail!;
  await colleague.reject(line.productName!);
  receipt.setQuantity(lineKey(line), 'cs', Number(receivedQuantity) + 1);
  receipt.stepTemperature(lineKey(line), 3);
  expect(await receipt.flush()).toBe(true);
  const { caseDetail, temperatureValue } = await colleague.lineOf(line.productName!);
  expect(caseDetail).toMatchObject({ receivedQuantity, rejectedQuantity: receivedQuantity });
  expect(temperatureValue).toBe(3);
  expect(receipt.findLine(lineKey(line))?.caseDetail?.receivedQuantity).toBe(receivedQuantity);
  expect(said()).toContain(`Somebody else has changed this receipt:\n${line.productName}`);
});

test('after a refusal, a save without an answer is not sent again and again', async () => {
  const { receipt, lines } = await open('PO-READY');
  service.faults = { 'save-partially': failed };
  typeTemperature(receipt, lines[0]!, '3');
  await pause(300);
  service.faults = { 'save-partially': 'connection lost' };
  typeTemperature(receipt, lines[1]!, '4');
  await pause(500);
  expect(timesAsked('save-partially')).toBe(2);
});

test.each([
  { name: 'arrives after all', faults: {}, received: 5, tells: false },
  { name: 'is given up when it is refused again', faults: { 'save-partially': failed }, tells: true },
])('a refused count is tried once more when the editor is left, and $name', async (given) => {
  const { receipt, colleague, line, leave } = await open('PO-READY');
  service.faults = { 'save-partially': failed };
  receipt.setQuantity(lineKey(line), 'cs', 5);
  await receipt.flush();
  await receipt.hasLines();
  shownToast.set(null);
  service.faults = given.faults;
  leave();
  await pause(300);
  expect(said()).toBe(given.tells ? wentWrong : undefined);
  const { received = line.caseDetail?.receivedQuantity } = given;
  expect((await colleague.lineOf(line.productName!)).caseDetail?.receivedQuantity).toBe(received);
  expect(receipt.hasUnsaved()).toBe(false);
});

test('a charge goes in one request, and once more after a failure', async () => {
  const { receipt } = await open('PO-READY');
  const tax = chargeRows([], {}).find(({ name }) => name === 'Tax')!;
  service.faults = { createUpdateAdditionalCharges: failed };
  service.asked = [];
  receipt.typeCharge(tax, { amount: '5' });
  expect(await receipt.flush()).toBe(false);
  expect(service.asked[0]!.address).toContain('createUpdateAdditionalCharges');
  service.faults = {};
  expect(await receipt.flush()).toBe(true);
  expect((await receipt.readFigures())?.charges).toBe(5);
});

test.each([
  { name: 'while it waits', delay: 0 },
  { name: 'while its line is read', delay: 1050 },
])('when the app goes to the background $name, a count goes at once, and only once', async (given) => {
  const { receipt, colleague, line } = await open('PO-READY');
  let answerRead = () => {};
  const isRead = new Promise<void>((resolve) => (answerRead = resolve));
  service.asked = [];
  whileSending('receipt-products?sort=SEQUENCENO', () => isRead);
  receipt.setQuantity(lineKey(line), 'cs', 5);
  await pause(given.delay);
  receipt.stepTemperature(lineKey(line), 3);
  AppState.currentState = 'background';
  void flushPendingWrites();
  AppState.currentState = 'active';
  await pause(100);
  const { caseDetail, temperatureValue } = await colleague.lineOf(line.productName!);
  expect([caseDetail?.receivedQuantity, temperatureValue]).toEqual([5, 3]);
  answerRead();
  await receipt.flush();
  expect(timesAsked('save-partially')).toBe(1);
});

test('an app that is covered for a moment keeps what a colleague has counted', async () => {
  const { receipt, colleague, line } = await open('PO-READY');
  await colleague.receive(line.productName!, 9);
  receipt.stepTemperature(lineKey(line), 3);
  AppState.currentState = 'inactive';
  void flushPendingWrites();
  AppState.currentState = 'active';
  await receipt.flush();
  const { caseDetail, temperatureValue } = await colleague.lineOf(line.productName!);
  expect([caseDetail?.receivedQuantity, temperatureValue]).toEqual([9, 3]);
});

test('a field that was only looked at does not undo what somebody else has entered meanwhile', async () => {
  const { receipt, colleague, line } = await open('PO-READY');
  typeTemperature(receipt, line, '3');
  await receipt.flush();
  receipt.beginTyping(lineKey(line), 'temperature', '3');
  await colleague.receive(line.productName!, 9); // without a temperature, which that takes away
  await receipt.reload();
  receipt.commit(lineKey(line), 'temperature');
  await receipt.flush();
  const { caseDetail, temperatureValue } = await colleague.lineOf(line.productName!);
  expect([caseDetail?.receivedQuantity, temperatureValue]).toEqual([9, null]);
});

test.each(['', 'straw', 'beef'])(
  'a count on a line that somebody has deleted is given up, also under a search (%s)',
  async (text) => {
    const { receipt, colleague, line } = await open('MARKET');
    receipt.setQuantity(lineKey(line), 'cs', 5);
    await colleague.deleteLine('Strawberries');
    await receipt.searchText(text);
    expect(said()).toBe('The item has been deleted');
    expect(await receipt.flush()).toBe(true);
    expect(receipt.state.get().lines).toEqual([]);
  },
);

test('a receipt that the service no longer knows is deleted, whoever has done it', async () => {
  const { receipt } = await open('PO-SIMPLE');
  service.faults = { '/receipts/delete': 'answer lost' };
  await send(receipt, deleteReceipt({ unitId, receiptId: receipt.receiptId }));
  expect(said()).toBe('Receipt has been deleted');
  expect(receipt.isOpen()).toBe(false);

  service.faults = {};
  const other = await open('PO-READY');
  await other.colleague.delete();
  other.receipt.setQuantity(lineKey(other.line), 'cs', 5);
  await other.receipt.flush();
  await other.receipt.hasLines();
  expect(said()).toBe('Receipt has been deleted');
});

test('a rejection whose answer was lost can be sent again, and rejects no more', async () => {
  const { receipt, colleague, line } = await open('PO-READY');
  const reason = { rejectionReasonId: 41, rejectionReasonName: 'Damaged' };
  const entries = firstEntries(line, []).map((entry) =>
    entry.unit === 'cs' ? { ...entry, rejected: 1, reason } : entry,
  );
  const result = { entries, notes: ' Torn', images: [], rejectionImagesToBeDeleted: ['gone.png'] };
  const onSaved = jest.fn();
  const reject = () => onItemReject(receipt, 'PARTIAL_REJECTION', line, result, onSaved);
  service.faults = { rejectReceiptItems: 'answer lost' };
  await reject();
  expect(said()).toBe(wentWrong);
  expect(onSaved).not.toHaveBeenCalled();
  service.faults = {};
  await reject();
  expect(onSaved).toHaveBeenCalledTimes(1);
  expect(said()).toBe('The item has been partially rejected');
  const { caseDetail } = await colleague.lineOf(line.productName!);
  const { receivedQuantity } = line.caseDetail!;
  expect(caseDetail).toMatchObject({ receivedQuantity, rejectedQuantity: 1, notes: 'Torn' });
});

test('a rejection keeps what somebody else has counted meanwhile, and comes back where that is too little', async () => {
  const { receipt, colleague, line } = await open('PO-READY');
  const reason = { rejectionReasonId: 41, rejectionReasonName: 'Damaged' };
  const first = firstEntries(line, []).map((entry) => ({ ...entry, rejected: 1, reason }));
  const reject = (entries: readonly Entry[]) => {
    const result = { entries, notes: '', images: [], rejectionImagesToBeDeleted: [] };
    return onItemReject(receipt, 'PARTIAL_REJECTION', line, result, () => {});
  };
  await colleague.receive(line.productName!, 0);
  const entries = await reject(first);
  expect(entries?.[0]).toMatchObject({ received: 0, rejected: 1 });
  expect(said()).toContain(`Somebody else has changed this receipt:\n${line.productName}: 0 CS`);

  await colleague.receive(line.productName!, 9);
  await reject(entries!);
  const { caseDetail } = await colleague.lineOf(line.productName!);
  expect(caseDetail).toMatchObject({ receivedQuantity: 9, rejectedQuantity: 1 });
});

test('locations that are announced and do not come are a failure', async () => {
  const { receipt } = await open('PO-READY');
  service.faults = { 'receipt-products-review': { status: 200, body: { content: null, totalElements: 3 } } };
  expect(await readReview(receipt)).toBeNull();
  expect(said()).toBe(wentWrong);
});

test('what waits for a save asks for nothing in the name of the next user', async () => {
  const { receipt, line } = await open('PO-READY');
  receipt.setQuantity(lineKey(line), 'cs', 5);
  whileSending('save-partially', leaveScope);
  await cancelRejection(receipt, line, 'theitemhasbeencancelled');
  expect(service.asked.at(-1)!.address).toContain('save-partially');
});
