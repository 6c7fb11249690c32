import type { InventoryProduct, LocationNode, ProductPlace, UpsyncRow } from '#/api/inventory';

// A service for tests of the offline work. It holds every request until the test decides what becomes of it: taken or
// not, answered, refused, or never heard of again.

export type Held = {
  kind: 'upload' | 'page' | 'tree' | 'report';
  unitId: number;
  /** The rows of an upload. */
  rows: UpsyncRow[];
  url: URL;
  /** The service does its work; its reply waits to be delivered. */
  take: () => void;
  /** Delivers the reply, and takes the request first if it has not been taken. */
  answer: (how?: 'list' | 'empty list' | 'reset') => void;
  refuse: () => void;
  /** The app that asked has ended: no answer reaches anyone. */
  orphan: () => void;
};

type Stored = ProductPlace &
  Pick<InventoryProduct, 'caseInventoryCount' | 'eachInventoryCount' | 'sequenceNumber'>;

export const keyOf = ({ productId, classificationId }: ProductPlace) => `${productId}/${classificationId}`;

export function heldService(units: Record<number, readonly ProductPlace[]>, rowsOnPage = 2) {
  const stored = new Map<number, Map<string, Stored>>();
  for (const [unitId, places] of Object.entries(units))
    stored.set(
      Number(unitId),
      new Map(
        places.map((place, index) => [
          keyOf(place),
          { ...place, caseInventoryCount: null, eachInventoryCount: null, sequenceNumber: index + 1 },
        ]),
      ),
    );
  const held: Held[] = [];

  const rowsOf = (unitId: number) => [...(stored.get(unitId)?.values() ?? [])];

  const work: Record<Held['kind'], (request: Held) => unknown> = {
    report: () => ({}),
    upload: ({ unitId, rows }) =>
      rows.flatMap(({ sequence, unixTimestamp: _mark, ...counts }) => {
        const row = stored.get(unitId)?.get(keyOf(counts));
        if (!row) return []; // a product that the service no longer has
        Object.assign(row, counts, { sequenceNumber: sequence });
        return counts;
      }),
    page: ({ unitId, url }) => {
      const number = Number(url.searchParams.get('page'));
      const rows = rowsOf(unitId);
      const content = rows.slice(number * rowsOnPage, (number + 1) * rowsOnPage).map(product);
      return { content, number, last: (number + 1) * rowsOnPage >= rows.length };
    },
    tree: ({ unitId }) => {
      const rows = rowsOf(unitId);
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
    const sent: unknown = body ? JSON.parse(body) : null;
    const named =
      sent && typeof sent === 'object' && 'unitId' in sent ? sent.unitId : url.searchParams.get('unitId');
    return new Promise((resolve) => {
      let deliver: (answer: Response) => void = resolve;
      let reply: unknown;
      const leave = () => held.splice(held.indexOf(request), held.includes(request) ? 1 : 0);
      const request: Held = {
        kind: kindOf(url),
        unitId: Number(named),
        rows: Array.isArray(sent) ? sent : [],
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
          request.take();
          leave();
          if (how === 'reset') deliver(new Response(null, { status: 205 }));
          else deliver(json(how === 'list' ? (reply ?? []) : [], 200));
        },
        refuse() {
          leave();
          deliver(json({ message: 'refused' }, 500));
        },
        orphan() {
          deliver = () => undefined;
        },
      };
      held.push(request);
    });
  }

  return { held, stored, fetch };
}

const json = (body: unknown, status: number) =>
  new Response(JSON.stringify(body), { status, headers: { 'Content-Type': 'application/json' } });

const kindOf = ({ pathname }: URL): Held['kind'] => {
  if (pathname.endsWith('updateInventory')) return 'upload';
  if (pathname.endsWith('productsWithAccounts')) return 'page';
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
    classificationId,
    classificationName: `Level ${classificationId}`,
    sequence: 1,
    inventoryStatus: 0,
    itemsCost: sum((row) => (row.caseInventoryCount ?? 0) * 10 + (row.eachInventoryCount ?? 0) * 2),
    itemsCount: sum((row) => (row.caseInventoryCount ?? 0) + (row.eachInventoryCount ?? 0)),
    productProgressCurrent: rows.filter(isCounted).length,
    productProgressTarget: rows.length,
    childClassificationCount: 0,
    children: null,
  };
}
