import type { ReceiptPage } from '#/api/receipts';
import type { ReceiptSort } from '#/api/receiving';
import { captureScope } from '#/api/scope';
import { toastFailure } from '#/api/toastFailure';
import type { ReceiptMainData } from '#/components/navigation';
import { atom } from '#/foundation/atom';
import { toast } from '#/foundation/messages';
import { cleanQuantity, numberOf } from '#/foundation/quantity';
import { skipWhileBusy } from '#/foundation/queue';
import { receiptAccountIds } from '#/ordering/productRequests';
import type { UnitKind } from '#/ordering/productRow';
import { getUdiAccount } from '#/store/accounts';
import { getOpenFiscalDates } from '#/store/inventoryActions';
import { isOnline, whenOnline } from '#/store/online';
import { asList, countsByWeek } from '#/store/read';
import { fetchReceiptHeader, fetchReceiptProducts, fetchReceiptSummary } from '#/store/receivingActions';
import { store, Thunk } from '#/store/store';
import { TextKey, translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { chargeChange, ChargeRow, chargeRows, chargesTotal, ChargeTexts } from './charges';
import { endEditor } from './ending';
import { Edits, isNewPrice, isNewTemperature, itemOf, Line, lineKey, withEdits } from './lines';
import { attachEditor, lineFrom, savesOf } from './receiptSaves';
import { chargesIn, Figures, firstState, Query, ReceiptState, TypedField } from './receiptState';
import { merge, Save } from './saves';

// The open receipt, outside React: routes above the editor find it by its id.

const sorts: Record<number, ReceiptSort> = { 1: 'SEQUENCENO', 2: 'BRAND', 3: 'PRODUCTDESC' };
const delays = { step: 1000, charge: 500, now: 0 };

const openReceipts = new Map<number, Receipt>();

/** The receipt that an editor shows. */
export const findReceipt = (receiptId: number): Receipt | undefined => openReceipts.get(receiptId);

/** Loads the receipt and registers it by its id. Returns the function that closes it; pending saves are still sent. */
export function openReceipt(receipt: Receipt): () => void {
  const { receiptId } = receipt;
  openReceipts.set(receiptId, receipt);
  const detach = attachEditor(receiptId, receipt);
  void receipt.load();
  return () => {
    if (openReceipts.get(receiptId) === receipt) openReceipts.delete(receiptId);
    receipt.commitTyped();
    detach();
  };
}

export type Receipt = ReturnType<typeof createReceipt>;

export function createReceipt(unitId: number, mainData: ReceiptMainData) {
  const { receiptId, orderId = null, invoiceId = null } = mainData;
  const { dispatch, getState } = store;
  const saves = savesOf(unitId, receiptId);
  const state = atom(firstState(mainData.accountId, chargesIn(saves.unsaved())));
  const set = (change: Partial<ReceiptState>) => state.set({ ...state.get(), ...change });
  const findLine = (key: string) => state.get().lines.find((line) => lineKey(line) === key);
  const accountIds = () => receiptAccountIds(state.get().accountId, getUdiAccount());
  const isCurrent = captureScope();
  const isOpen = () => isCurrent() && findReceipt(receiptId)?.state === state;

  let isOperating = false;
  const once = skipWhileBusy((isRunning) => (isOperating = isRunning));
  /** Without an answer it may have arrived all the same. */
  let isCloseSent = false;

  // A response may not include a save that was unconfirmed when it was requested, or that was made since.
  const inFlight: Partial<Record<'lines' | 'header' | 'totals', Map<string, Save>>> = {};
  let reading: Promise<unknown> = Promise.resolve();
  /** What the focus has found in a field. Somebody else may change the value before it leaves. */
  const found = new Map<string, string>();

  /** null offline, when a newer request of the kind has started, and when the receipt is no longer open. */
  async function ask<Answer>(kind: keyof typeof inFlight, request: Thunk<Promise<Answer>>) {
    if (!isOpen()) return null;
    const unsaved = saves.unsaved();
    inFlight[kind] = unsaved;
    const answer = await whenOnline(() => dispatch(request))();
    return answer !== undefined && inFlight[kind] === unsaved && isOpen() ? { answer, unsaved } : null;
  }

  function schedule(key: string, save: Save, delay: number) {
    saves.schedule(key, save, delay);
    for (const unsaved of Object.values(inFlight)) unsaved.set(key, merge(unsaved.get(key) ?? save, save));
  }

  function linesRequest({ text, productId, sortId }: Query) {
    const which =
      productId === undefined
        ? ({ searchText: text, addClassificationsMapping: true } as const)
        : { searchText: '', productId };
    const body = { receiptId, selectedAccountIds: accountIds(), unitId, ...which };
    return fetchReceiptProducts(body, 0, sorts[sortId]);
  }

  function withUnsaved(line: Line, unsaved: Map<string, Save>): Line {
    const save = unsaved.get(lineKey(line));
    return save && 'edits' in save ? withEdits(line, save.edits) : line;
  }

  async function readLines() {
    await saves.flush({ triesRefused: false });
    if (asList(getState().dashBoardReducer.accounts).length === 0) return set({ status: 'loaded' });
    if (!isOnline()) set({ status: 'failed' });
    const { query } = state.get();
    const asked = await ask('lines', linesRequest(query));
    if (!asked) return;
    if (!asked.answer.ok) {
      toastFailure();
      return set({ status: 'failed' });
    }
    const page: ReceiptPage | null = asked.answer.data;
    const lines = (page?.content ?? []).map((product) => withUnsaved(lineFrom(product), asked.unsaved));
    const keys = lines.map(lineKey);
    const totalElements = page?.totalElements ?? lines.length;
    // A line that leaves the list unmounts its field without a blur event.
    const leaving = Object.keys(state.get().typed).filter((key) => !keys.includes(key));
    for (const key of leaving) commitLine(key);
    set({ lines, keys, totalElements, status: 'loaded' });
  }

  /** Discards what is typed or pending: of one line, or of the whole receipt. */
  function drop(key?: string) {
    set({ typed: key === undefined ? {} : { ...state.get().typed, [key]: {} } });
    saves.drop((other) => key === undefined || other === key);
  }

  /** Waits for the pending read, and for any reads that supersede it. */
  async function untilRead() {
    const awaited = reading;
    await awaited;
    if (awaited !== reading) await untilRead();
  }

  /** Before a request that names what the lines hold: reads them again, and returns whether they have arrived. */
  async function hasLines(): Promise<boolean> {
    await reload();
    return state.get().status === 'loaded';
  }

  async function withLoader<Result>(work: () => Promise<Result>): Promise<Result> {
    set({ loaders: state.get().loaders + 1 });
    try {
      return await work();
    } finally {
      set({ loaders: state.get().loaders - 1 });
    }
  }

  /** Returns whether the receipt is known to be open still. When it is closed or deleted, this ends the editor. */
  async function readHeader(): Promise<boolean> {
    const request = fetchReceiptHeader(unitId, state.get().accountId, receiptId, orderId);
    const answer = (await ask('header', request))?.answer;
    if (!answer) return false;
    if (!answer.ok) {
      if (answer.notFound) end('receiptHasBeenDeleted');
      return false;
    }
    const header = answer.data;
    if (header.formattedDatetimeClosedBy) {
      commitTyped();
      const isCutShort = saves.unsaved().size > 0 || (isOperating && !isCloseSent);
      end('theorderreceipthasbeenclosed');
      if (isCutShort) toast.error(a11yLabel('receiptClosedBefore'));
      return false;
    }
    set({ header });
    return true;
  }

  /** For a receipt that is closed or deleted. */
  function end(text: TextKey) {
    drop();
    openReceipts.delete(receiptId);
    endEditor(receiptId, text);
  }

  async function readTotals() {
    const asked = await ask('totals', fetchReceiptSummary(unitId, receiptId));
    if (!asked?.answer.ok) return;
    const totals = asked.answer.data;
    // While the charges tab is open, its fields stay as they were typed.
    const refills = state.get().tab === 'items' && totals?.receiptAdjustments?.length;
    set({ totals, ...(refills ? { typedCharges: chargesIn(asked.unsaved) } : {}) });
  }

  /** Returns `weeks` as it is afterwards. */
  async function readWeeks() {
    if (!countsByWeek(getState())) return null;
    const answer = await dispatch(getOpenFiscalDates(unitId, true));
    if (answer.ok) set({ weeks: answer.data ?? [] });
    return state.get().weeks;
  }

  /** Sends pending saves, then reloads the lines with the current query, behind the loader. */
  function reload({ totals = false } = {}): Promise<void> {
    reading = readLines();
    if (totals) void readTotals();
    return withLoader(untilRead);
  }

  /** Reloads lines and totals without the loader: the user may be typing. */
  function refresh(): Promise<void> {
    reading = readLines();
    void readTotals();
    return untilRead();
  }

  function search(change: Partial<Query>): Promise<void> {
    set({ query: { ...state.get().query, ...change } });
    return reload();
  }

  /** Shows the edit at once, and queues it for saving. */
  function edit(key: string, edits: Edits, delay = delays.step) {
    const line = findLine(key);
    if (!line) return;
    set({ lines: state.get().lines.map((other) => (other === line ? withEdits(line, edits) : other)) });
    const readsLines = !('cs' in edits || 'ea' in edits);
    schedule(key, { line, accountIds: accountIds(), edits, readsLines }, delay);
  }

  function setTyped(key: string, field: TypedField, text: string | undefined) {
    const { typed } = state.get();
    if (typed[key]?.[field] !== text) set({ typed: { ...typed, [key]: { ...typed[key], [field]: text } } });
  }

  /** Saves what was typed into a field, if that is something new. */
  function commit(key: string, field: TypedField) {
    const text = state.get().typed[key]?.[field];
    const line = findLine(key);
    if (text === undefined || !line) return;
    if (text !== found.get(`${key} ${field}`)) saveTyped(line, field, text);
    found.delete(`${key} ${field}`);
    setTyped(key, field, undefined);
  }

  function saveTyped(line: Line, field: TypedField, text: string) {
    if (field === 'temperature') {
      const temperature = numberOf(text);
      if (isNewTemperature(line, temperature)) edit(lineKey(line), { temperature }, delays.now);
    } else {
      const item = itemOf(line, field);
      if (item && isNewPrice(item, text)) edit(lineKey(line), { [`${field}Price`]: text }, delays.now);
    }
  }

  function commitLine(key: string) {
    for (const field of ['cs', 'ea', 'temperature'] as const) commit(key, field);
  }

  const commitTyped = () => Object.keys(state.get().typed).forEach(commitLine);

  return {
    ...{
      unitId,
      receiptId,
      orderId,
      invoiceId,
      state,
      accountIds,
      findLine,
      withLoader,
      isOpen,
      end,
      drop,
      hasLines,
    },
    ...{ reload, refresh, readHeader, readTotals, readWeeks, setTyped, commit, commitLine, commitTyped },

    /** With the account as it is now. */
    mainData: (): ReceiptMainData => ({ ...mainData, accountId: state.get().accountId }),

    /** At the opening, and when the connection is back. */
    async load() {
      await Promise.all([reload(), readHeader(), readTotals(), readWeeks()]);
    },

    searchText: (text: string) => search({ text, productId: undefined }),
    showProduct: (code: string, productId: number) => search({ text: code, productId }),
    sort: (sortId: number) => search({ sortId }),
    setClosing: (closing: ReceiptState['closing']) => set({ closing }),

    /** The stored charges come with the totals. Without them the empty fields would be typed over unknowingly. */
    async selectTab(tab: ReceiptState['tab']) {
      set({ tab });
      if (tab !== 'charges' || state.get().totals) return;
      await withLoader(readTotals);
      if (!state.get().totals) toastFailure();
    },

    /**
     * Saves what is typed or pending, and returns whether the service has all of it. A failure has already been shown.
     */
    flush(): Promise<boolean> {
      commitTyped();
      return saves.flush();
    },
    hasUnsaved: () => saves.unsaved().size > 0,

    /** Runs under the loader, unless another operation is at work. */
    operate: <Result>(work: () => Promise<Result>) => once(() => withLoader(work)),

    /** Before a close is sent: after a former one that has failed, the service must still have the receipt open. */
    async mayClose(): Promise<boolean> {
      const isKnownOpen = !isCloseSent || (await readHeader());
      isCloseSent = true;
      return isKnownOpen;
    },

    /** As the service has them now. Gives null after a failure, which has been shown, and when the receipt is closed. */
    async readFigures(): Promise<Figures | null> {
      const totals = dispatch(fetchReceiptSummary(unitId, receiptId));
      const [answer] = await Promise.all([totals, reload(), readHeader()]);
      const { lines, totalElements, status } = state.get();
      if (!isOpen() || status !== 'loaded') return null;
      if (!answer.ok) {
        toastFailure();
        return null;
      }
      set({ totals: answer.data });
      const charges = chargesTotal(chargeRows(answer.data?.receiptAdjustments ?? [], {}));
      return { lines, totalElements, charges };
    },

    /** As they stand on the screen. A price field with the focus may show an older one. */
    figures(): Figures {
      const { lines, totalElements, typed, totals, typedCharges } = state.get();
      const priceIn = (text: string | undefined) => text && cleanQuantity(text, { shown: text });
      const shown = lines.map((line) => {
        const { cs, ea } = typed[lineKey(line)] ?? {};
        return withEdits(line, { csPrice: priceIn(cs), eaPrice: priceIn(ea) });
      });
      const charges = totals && chargesTotal(chargeRows(totals.receiptAdjustments ?? [], typedCharges));
      return { lines: shown, totalElements, charges };
    },

    /** The field has got the focus: from now on no answer of the service replaces its text. */
    beginTyping(key: string, field: TypedField, text: string) {
      found.set(`${key} ${field}`, text);
      // The first digit after plus or minus comes before the focus.
      if (state.get().typed[key]?.[field] === undefined) setTyped(key, field, text);
    },

    setQuantity: (key: string, unit: UnitKind, quantity: number | string) => edit(key, { [unit]: quantity }),

    stepTemperature(key: string, temperature: number) {
      const line = findLine(key);
      if (line && isNewTemperature(line, temperature)) edit(key, { temperature });
      setTyped(key, 'temperature', undefined);
    },

    /** A new scale or date: the loader stays until the lines are back, or the save has failed. */
    saveNow: (key: string, edits: Edits) =>
      withLoader(async () => {
        commitLine(key);
        edit(key, edits, delays.now);
        await saves.flush();
        await untilRead();
      }),

    /** `save` is false for a change of looks alone, such as a name that is trimmed. */
    typeCharge(row: ChargeRow, texts: ChargeTexts, save = true) {
      const { typedCharges, totals } = state.get();
      const typed = { ...typedCharges, [row.key]: { ...typedCharges[row.key], ...texts } };
      set({ typedCharges: typed });
      const rows = chargeRows(totals?.receiptAdjustments ?? [], typed);
      const changed = rows.find(({ key }) => key === row.key);
      if (save && changed) schedule(row.key, { charge: chargeChange(changed) }, delays.charge);
    },

    /** After the edit form. */
    async takeEdit(accountId: number) {
      set({ header: null }); // the form must never open with the former one, and save that again
      if (accountId !== state.get().accountId) {
        // The service deletes the lines of a receipt that gets another account.
        saves.drop((_, save) => 'edits' in save);
        set({ accountId, typed: {}, lines: [], keys: [], totalElements: 0 });
      }
      await Promise.all([readHeader(), reload({ totals: true })]);
    },

    onRead(line: Line) {
      const { lines } = state.get();
      const old = findLine(lineKey(line));
      const now = {
        ...withUnsaved(line, saves.unsaved()),
        classificationIdsMapping: old?.classificationIdsMapping,
      };
      set({ lines: lines.map((other) => (other === old ? now : other)) });
    },

    onSaved(save: Save) {
      if ('edits' in save && save.readsLines) void refresh();
      else void readTotals();
      if ('edits' in save && save.edits.day) toast.success(translate('deliveryDateHasBeenChanged'));
    },

    onRefused() {
      void readHeader();
      void refresh();
    },
  };
}
