import type { Account } from '#/api/accounts';
import type { InventoryProduct, LocationNode, ProductPlace, UpsyncRow } from '#/api/inventory';

// A service for tests of the offline work. It holds every request until the test decides what becomes of it: taken or
// not, answered, refused, or never heard of again.

export type Held = {
  kind: 'upload' | 'page' | 'tree' | 'report' | 'accounts' | 'move' | 'delete' | 'close';
  unitId: number;
  /** The rows of an upload or a move; the product of a deletion. */
  rows: UpsyncRow[];
  url: URL;
  /** 0 where the request names none. */
  weekId: number;
  accountIds: number[];
  /** The service does its work; its reply waits to be delivered. */
  take: () => void;
  /** Delivers the reply, and takes the request first if it has not been taken. */
  answer: (how?: Reply) => void;
  refuse: () => void;
  /** The connection is cut, before or after the request was taken. */
  lose: () => void;
  /** The app that asked has ended: no answer reaches anyone. */
  orphan: () => void;
};

/** What an upload's reply leaves out, the service has not stored, unless it had taken the request before. */
export type Reply = 'list' | 'some rows' | 'empty list' | 'no list' | 'reset';

/** Product 4 belongs to the second account, all others to the first. */
export const accountIds = [1, 2];
const accountOf = ({ productId }: ProductPlace) => (productId === 4 ? 2 : 1);

type Stored = ProductPlace &
  Pick<InventoryProduct, 'caseInventoryCount' | 'eachInventoryCount' | 'sequenceNumber'>;

export const keyOf = ({ productId, classificationId }: ProductPlace) => `${productId}/${classificationId}`;

export const isChange = ({ kind }: Held) => kind === 'move' || kind === 'delete' || kind === 'close';

const uncounted = { caseInventoryCount: null, eachInventoryCount: null };
const countColumns = ['caseInventoryCount', 'eachInventoryCount'] as const;

/** A closing empties the first of the weeks. */
export function heldService(
  units: Record<number, readonly ProductPlace[]>,
  rowsOnPage = 2,
  weekIds: readonly number[] = [0],
) {
  const inventories = new Map<string, Map<string, Stored>>();
  const held: Held[] = [];
  /** Stands in the `sku` of every product, so that a test can tell one copy from the next. */
  let edition = 0;

  /** Every fiscal week has counts of its own. */
  function stored(unitId: number, weekId = 0): Map<string, Stored> {
    const rows =
      inventories.get(`${unitId}/${weekId}`) ??
      new Map(
        units[unitId]?.map((place, index): [string, Stored] => [
          keyOf(place),
          { ...place, ...uncounted, sequenceNumber: index + 1 },
        ]),
      );
    inventories.set(`${unitId}/${weekId}`, rows);
    return rows;
  }

  const rowsOf = (request: Held) =>
    [...stored(request.unitId, request.weekId).values()].filter((row) =>
      request.accountIds.includes(accountOf(row)),
    );

  const closings = new Map<number, number>();
  const refusal = { message: 'The item is no longer in this location' };

  /** The source keeps the rest. Other weeks have the same rows, and their counts change only when the source goes. */
  function move({ unitId, weekId, url, rows: [moved] }: Held) {
    const source = moved && stored(unitId, weekId).get(keyOf(moved));
    if (!source) return refusal;
    const target = {
      productId: moved.productId,
      classificationId: Number(url.searchParams.get('targetClassificationId')),
    };
    const isAway = target.classificationId === 0;
    const goes = isAway || countColumns.every((column) => moved[column] >= (source[column] ?? 0));
    service.onChange();
    for (const id of weekIds) {
      const rows = stored(unitId, id);
      const [from, to] = [
        rows.get(keyOf(moved))!,
        rows.get(keyOf(target)) ?? { ...target, ...uncounted, sequenceNumber: 99 },
      ];
      rows.set(keyOf(target), to);
      const coming = id === weekId && !isAway ? moved : goes ? { ...from } : uncounted;
      for (const column of countColumns) {
        const quantity = coming[column];
        if (quantity === null) continue;
        to[column] = (to[column] ?? 0) + quantity;
        from[column] &&= Math.max(0, from[column] - quantity);
      }
      if (goes) rows.delete(keyOf(moved));
    }
    return {};
  }

  const work: Record<Held['kind'], (request: Held) => unknown> = {
    report: () => ({}),
    move,
    delete({ unitId, rows }) {
      service.onChange();
      for (const id of weekIds) rows.forEach((row) => stored(unitId, id).delete(keyOf(row)));
      return {};
    },
    close({ unitId }) {
      service.onChange();
      closings.set(unitId, service.closings(unitId) + 1);
      stored(unitId, weekIds[0]).forEach((row) => Object.assign(row, uncounted));
      return {};
    },
    accounts: () =>
      accountIds.map((accountId): Partial<Account> => ({ accountId, selected: true, displayAccount: true })),
    upload: ({ unitId, weekId, rows }) =>
      rows.flatMap(({ sequence, unixTimestamp: _mark, ...counts }) => {
        const row = stored(unitId, weekId).get(keyOf(counts));
        if (!row) return []; // a product that the service no longer has
        Object.assign(row, counts, { sequenceNumber: sequence });
        return counts;
      }),
    page: (request) => {
      const number = Number(request.url.searchParams.get('page'));
      const rows = rowsOf(request);
      const content = rows
        .slice(number * rowsOnPage, (number + 1) * rowsOnPage)
        .map((row) => ({ ...product(row), sku: String(edition) }));
      const last = service.marksLastPage ? (number + 1) * rowsOnPage >= rows.length : null;
      return { content, number, last };
    },
    tree: (request) => {
      const rows = rowsOf(request);
      return [...new Set(rows.map(({ classificationId }) => classificationId))].map((id) =>
        level(
          id,
          rows.filter(({ classificationId }) => classificationId === id),
        ),
      );
    },
  };

  function fetch(address: string, { body }: { body?: string }): Promise<Response> {
    const url = new URL(address, 'http://service');
    const sent: Record<string, unknown> | UpsyncRow[] = JSON.parse(body ?? '{}');
    const named = (name: string) => (Array.isArray(sent) ? null : sent[name]) ?? url.searchParams.get(name);
    return new Promise((resolve, reject) => {
      let deliver: (answer: Response) => void = resolve;
      let reply: unknown;
      const leave = () => held.splice(held.indexOf(request), held.includes(request) ? 1 : 0);
      const request: Held = {
        kind: kindOf(url),
        unitId: Number(named('unitId')),
        weekId: Number(named('fiscalInventoryId')),
        accountIds: [named('selectedAccountIds')].flat().map(Number),
        rows: Array.isArray(sent) ? sent : 'productId' in sent ? [sent as UpsyncRow] : [],
        url,
        take() {
          // An upload that a newer one has overtaken is lost: the app can't repair a service that takes it after that.
          if (request.kind === 'upload')
            for (const older of held.slice(0, held.indexOf(request)))
              if (older.kind === 'upload' && older.unitId === request.unitId) older.take = () => undefined;
          reply ??= work[request.kind](request);
          request.take = () => undefined;
        },
        answer(how = 'list') {
          const isEmpty = how === 'empty list' && request.kind === 'upload';
          if (how === 'some rows') request.rows = request.rows.slice(1);
          if (!isEmpty && how !== 'no list') request.take();
          leave();
          if (how === 'reset' && request.kind !== 'accounts') deliver(new Response(null, { status: 205 }));
          else if (how === 'no list') deliver(json({ message: 'Try again later' }, 200));
          else deliver(json(isEmpty ? [] : (reply ?? []), reply === refusal ? 400 : 200));
        },
        refuse() {
          leave();
          deliver(json({ message: 'refused' }, 500));
        },
        lose() {
          leave();
          reject(new TypeError('Network request failed'));
        },
        orphan() {
          deliver = () => undefined;
        },
      };
      held.push(request);
    });
  }

  const service = {
    held,
    stored,
    fetch,
    newEdition: () => String(++edition),
    closings: (unitId: number) => closings.get(unitId) ?? 0,
    marksLastPage: true,
    /** Called right before a move, a deletion or a closing is made. */
    onChange: () => {},
  };
  return service;
}

const json = (body: unknown, status: number) =>
  new Response(JSON.stringify(body), { status, headers: { 'Content-Type': 'application/json' } });

const kindOf = ({ pathname }: URL): Held['kind'] => {
  if (pathname.endsWith('updateInventory')) return 'upload';
  if (pathname.endsWith('productsWithAccounts')) return 'page';
  if (pathname.endsWith('moveInventoryItem')) return 'move';
  if (pathname.endsWith('deleteInventoryItem')) return 'delete';
  if (pathname.endsWith('closeInventory')) return 'close';
  if (pathname.endsWith('/accounts')) return 'accounts';
  return pathname.endsWith('offlineInventoryTaken') ? 'report' : 'tree';
};

export const product = (row: Stored): InventoryProduct => ({
  ...row,
  sku: `S${row.productId}`,
  productDescription: `Product ${row.productId}`,
  gtin: null,
  packDescription: null,
  splitPackDescription: null,
  unitOfMeasure: 'Case',
  splitUnitOfMeasure: 'Each',
  unitsPerCase: 6,
  catchWeight: false,
  averageWeight: null,
  brandName: null,
  distributorName: null,
  classificationName: null,
  classificationNameHierarchy: null,
  classificationIdHierarchy: String(row.classificationId),
  parentClassificationId: null,
  casePrice: 10,
  eachPrice: 2,
  snapshotCasePrice: null,
  datetimeModified: null,
  splittable: false,
  lastClosedCaseInvCount: null,
  lastClosedEachInvCount: null,
  imageUrl: null,
  productTypeId: 1,
  distributionCenterName: null,
  manufacturerName: null,
  casePriceUnavailable: false,
  eachPriceUnavailable: false,
  accountProductSku: null,
  productAttributeList: null,
  approvedBarCodes: null,
  upc: null,
  suggestedBarCodes: null,
});

function level(classificationId: number, rows: Stored[]): LocationNode {
  const isCounted = ({ caseInventoryCount, eachInventoryCount }: Stored) =>
    caseInventoryCount !== null || eachInventoryCount !== null;
  const sum = (value: (row: Stored) => number) => rows.reduce((total, row) => total + value(row), 0);
  return {
    ...levelNode(classificationId, null, rows.length),
    itemsCost: sum((row) => (row.caseInventoryCount ?? 0) * 10 + (row.eachInventoryCount ?? 0) * 2),
    itemsCount: sum((row) => (row.caseInventoryCount ?? 0) + (row.eachInventoryCount ?? 0)),
    productProgressCurrent: rows.filter(isCounted).length,
  };
}

/** A level that holds so many products, none of them counted. */
export const levelNode = (
  classificationId: number,
  children: LocationNode[] | null = null,
  productProgressTarget = 1,
): LocationNode => ({
  classificationId,
  classificationName: `Level ${classificationId}`,
  sequence: 1,
  inventoryStatus: 0,
  itemsCost: 0,
  itemsCount: 0,
  productProgressCurrent: 0,
  productProgressTarget,
  childClassificationCount: children?.length ?? 0,
  children,
});
