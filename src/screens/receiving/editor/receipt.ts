import type { FiscalWeek } from '#/api/inventory';
import type { ReceiptHeader, ReceiptPage, ReceiptTotalSummary } from '#/api/receipts';
import type { CloseReceiptBody, ReceiptSort } from '#/api/receiving';
import type { ReceiptMainData } from '#/components/navigation';
import { atom } from '#/foundation/atom';
import { toast } from '#/foundation/messages';
import { numberOf } from '#/foundation/quantity';
import { currentLogin } from '#/offline/currentUnit';
import { receiptAccountIds } from '#/ordering/productRequests';
import { getUdiAccount } from '#/session/accounts';
import { whenOnline } from '#/session/rights';
import { getOpenFiscalDates } from '#/store/inventoryActions';
import { asList, countsByWeek } from '#/store/read';
import { fetchReceiptHeader, fetchReceiptProducts, fetchReceiptSummary } from '#/store/receivingActions';
import { store, Thunk } from '#/store/store';
import { translate } from '#/texts';

import { chargeChange, ChargeRow, chargeRows, ChargeTexts, TypedCharges } from './charges';
import {
  getUserPreferredScale,
  isNewPrice,
  isNewTemperature,
  itemOf,
  itemsChanged,
  Line,
  LineEdit,
  lineKey,
  toLine,
  Unit,
  withChanges,
} from './lines';
import { attachEditor, savesOf } from './receiptSaves';
import { merge, Save } from './saves';

// The open receipt, outside React: routes above the editor find it by its id.

/** The lines that are requested. A scanned product takes the text's place, which is then only shown. */
export type Query = { text: string; productId?: number; sortId: number };

/** The fields of a line that are saved when they are left. */
export type TypedField = Unit | 'temperature';
export type TypedTexts = Partial<Record<TypedField, string>>;

export type ReceiptState = {
  /** Changes when a receipt without an order is edited. */
  accountId: number;
  query: Query;
  lines: readonly Line[];
  /** Of the lines, in their order. It changes with a reload only, so that an edit renders its own card alone. */
  keys: readonly string[];
  totalElements: number;
  /** How the last request for lines ended. */
  status: 'pending' | 'loaded' | 'failed';
  /** The text in the focused field, by line. */
  typed: Readonly<Record<string, TypedTexts>>;
  header: ReceiptHeader | null;
  totals: ReceiptTotalSummary | null;
  typedCharges: TypedCharges;
  /** null where they failed to load, or the enterprise has no fiscal periods. */
  weeks: FiscalWeek[] | null;
  tab: 'items' | 'charges';
  /** The close that was confirmed last, with all lines: for the review, and to fill the dialog again. */
  closing: { apiData: CloseReceiptBody; receiptProducts: readonly Line[] } | null;
  /** How many pending operations keep the loader up. */
  loaders: number;
};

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
  const state = atom<ReceiptState>({
    accountId: mainData.accountId,
    query: { text: '', sortId: 1 },
    lines: [],
    keys: [],
    totalElements: 0,
    status: 'pending',
    typed: {},
    header: null,
    totals: null,
    typedCharges: chargesIn(saves.unsaved()),
    weeks: null,
    tab: 'items',
    closing: null,
    loaders: 0,
  });
  const set = (change: Partial<ReceiptState>) => state.set({ ...state.get(), ...change });
  const findLine = (key: string) => state.get().lines.find((line) => lineKey(line) === key);
  const accountIds = () => receiptAccountIds(state.get().accountId, getUdiAccount());

  // A response may not include a save that was unconfirmed when it was requested, or that was made since.
  const inFlight: Partial<Record<'lines' | 'header' | 'totals', Map<string, Save>>> = {};
  let reading: Promise<unknown> = Promise.resolve();

  /** null offline, and when a newer request of the kind has started. */
  async function ask<Answer>(kind: keyof typeof inFlight, request: Thunk<Promise<Answer>>) {
    const unsaved = saves.unsaved();
    inFlight[kind] = unsaved;
    const answer = await whenOnline(() => dispatch(request))();
    return answer !== undefined && inFlight[kind] === unsaved ? { answer, unsaved } : null;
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

  function toLines(page: ReceiptPage | null, unsaved: Map<string, Save>): Line[] {
    const scale = getUserPreferredScale(currentLogin()?.languageCode);
    return (page?.content ?? []).map((product) => {
      const save = unsaved.get(lineKey(product));
      return withChanges(toLine(product, scale), save && 'items' in save ? save.items : []);
    });
  }

  async function readLines() {
    await saves.flush();
    if (asList(getState().dashBoardReducer.accounts).length === 0) return set({ status: 'loaded' });
    if (!getState().main.isConnected) set({ status: 'failed' });
    const asked = await ask('lines', linesRequest(state.get().query));
    if (!asked) return;
    if (!asked.answer.ok) {
      toast.error(translate('somethingWentWrong'));
      return set({ status: 'failed' });
    }
    const lines = toLines(asked.answer.data, asked.unsaved);
    const keys = lines.map(lineKey);
    const totalElements = asked.answer.data?.totalElements ?? lines.length;
    // A line that leaves the list unmounts its field without a blur event.
    const leaving = Object.keys(state.get().typed).filter((key) => !keys.includes(key));
    for (const key of leaving) commitLine(key);
    set({ lines, keys, totalElements, status: 'loaded' });
  }

  /** Waits for the pending read, and for any reads that supersede it. */
  async function untilRead() {
    const awaited = reading;
    await awaited;
    if (awaited !== reading) await untilRead();
  }

  async function withLoader<Result>(work: () => Promise<Result>): Promise<Result> {
    set({ loaders: state.get().loaders + 1 });
    try {
      return await work();
    } finally {
      set({ loaders: state.get().loaders - 1 });
    }
  }

  async function readHeader() {
    const request = fetchReceiptHeader(unitId, state.get().accountId, receiptId, orderId);
    const asked = await ask('header', request);
    if (asked?.answer.ok) set({ header: asked.answer.data });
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
  function refresh() {
    reading = readLines();
    void readTotals();
  }

  function search(change: Partial<Query>): Promise<void> {
    set({ query: { ...state.get().query, ...change } });
    return reload();
  }

  /** Shows the edit at once, and queues it for saving. */
  function edit(key: string, change: LineEdit, delay = delays.step) {
    const line = findLine(key);
    if (!line) return;
    const items = itemsChanged(line, change);
    set({ lines: state.get().lines.map((other) => (other === line ? withChanges(line, items) : other)) });
    schedule(
      key,
      { items, readsLines: change.kind !== 'quantity', changesDate: change.kind === 'date' },
      delay,
    );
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
    if (field === 'temperature') {
      const temperature = numberOf(text);
      if (isNewTemperature(line, temperature)) edit(key, { kind: 'temperature', temperature }, delays.now);
    } else {
      const item = itemOf(line, field);
      if (item && isNewPrice(item, text)) edit(key, { kind: 'price', unit: field, price: text }, delays.now);
    }
    setTyped(key, field, undefined);
  }

  function commitLine(key: string) {
    for (const field of ['cs', 'ea', 'temperature'] as const) commit(key, field);
  }

  const commitTyped = () => Object.keys(state.get().typed).forEach(commitLine);

  return {
    ...{ unitId, receiptId, orderId, invoiceId, state, accountIds, findLine, withLoader },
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
      if (!state.get().totals) toast.error(translate('somethingWentWrong'));
    },

    /**
     * Saves what is typed or pending, and returns whether the service has all of it. A failure has already been shown.
     */
    flush(): Promise<boolean> {
      commitTyped();
      return saves.flush();
    },
    hasUnsaved: () => saves.unsaved().size > 0,

    /** Discards what is typed or pending: of one line, or of the whole receipt. */
    drop(key?: string) {
      set({ typed: key === undefined ? {} : { ...state.get().typed, [key]: {} } });
      saves.drop((other) => key === undefined || other === key);
    },

    setQuantity: (key: string, unit: Unit, quantity: number | string) =>
      edit(key, { kind: 'quantity', unit, quantity }),

    stepTemperature(key: string, temperature: number) {
      const line = findLine(key);
      if (line && isNewTemperature(line, temperature)) edit(key, { kind: 'temperature', temperature });
      setTyped(key, 'temperature', undefined);
    },

    /** A new scale or date: the loader stays until the lines are back, or the save has failed. */
    saveNow: (key: string, change: LineEdit) =>
      withLoader(async () => {
        commitLine(key);
        edit(key, change, delays.now);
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

    /** After the edit form. The service has deleted the lines of a receipt that has another account now. */
    async takeEdit(accountId: number) {
      set({ header: null }); // the form must never open with the former one, and save that again
      if (accountId !== state.get().accountId) {
        saves.drop((_, save) => 'items' in save);
        set({ accountId, typed: {}, lines: [], keys: [], totalElements: 0 });
      }
      await Promise.all([readHeader(), reload({ totals: true })]);
    },

    onSaved(save: Save) {
      if ('items' in save && save.readsLines) refresh();
      else void readTotals();
      if ('items' in save && save.changesDate) toast.success(translate('deliveryDateHasBeenChanged'));
    },
  };
}

/** The fields of the charges among some saves. */
const chargesIn = (unsaved: Map<string, Save>): TypedCharges =>
  Object.fromEntries(
    [...unsaved].flatMap(([key, save]) =>
      'charge' in save
        ? [
            [
              key,
              { name: save.charge.receiptAdjustmentDescription, amount: save.charge.receiptAdjustmentAmount },
            ],
          ]
        : [],
    ),
  );
