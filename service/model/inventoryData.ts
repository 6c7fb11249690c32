import type { CountedRow, InventoryProduct, ProductPlace } from '#/api/inventory';

import { Account, ownAccountOf, Unit } from '../demo';
import { catalogOf, products, sells } from './catalog';
import { presentWeek } from './fiscalWeeks';
import type { Product } from './product';

// A unit's inventory as it starts: the catalog's products, each where a kitchen keeps it. It is always the same, and holds
// what is easily forgotten: missing names, one product in several places, ids that contain other ids.

export type Level = { id: number; name: string; parentId: number | null; sequence: number; isLeaf: boolean };
/** Its counts are those of the start; the present ones stand in `weeks`. */
export type Article = InventoryProduct & { accountId: number };
export type Counts = Pick<CountedRow, 'caseInventoryCount' | 'eachInventoryCount'>;

export type Inventory = {
  unit: Unit;
  levels: Level[];
  articles: Article[];
  /** Counts by the id of the fiscal week, then by `keyOf`. */
  weeks: Map<string, Map<string, Counts>>;
};

export const notCounted: Counts = { caseInventoryCount: null, eachInventoryCount: null };
export const keyOf = ({ productId, classificationId }: ProductPlace) => `${productId}/${classificationId}`;

type Layout = readonly [name: string, inside?: readonly Layout[]];

/** One without an inside has no list of children; one with an empty inside has an empty list. */
const layout: readonly Layout[] = [
  ['Dry storage'],
  [
    'Walk-in cooler',
    [['Dairy', [['Top shelf'], ['Lower shelf']]], ['Produce', [['Crates']]], ['Ready to serve']],
  ],
  ['Freezer', [['Meat and fish', [['Left rack'], ['Right rack']]], ['Bread']]],
  ['Bar', [['Back bar'], ['Cellar', [['Wine'], ['Beer']]]]],
  ['Line', [['Grill'], ['Salads']]],
  ['Bakery'],
  ['Café corner'],
  ['Cleaning'],
  ['Paper goods'],
  ['Terrace', []],
  ['Loading dock'],
];

export function demoInventory(unit: Unit, ownProducts: readonly Product[] = []): Inventory {
  const levels = levelsOf(unit.isEmpty ? [] : layout);
  const byName = new Map(levels.map((level) => [level.name, level]));
  const filled = new Map<string, number>();
  const counts = new Map<string, Counts>();

  const articles = placesOf(unit, ownProducts).map(([product, place], index): Article => {
    const position = (filled.get(place) ?? 0) + 1;
    filled.set(place, position);
    const counted = countsOf(product, place, position);
    // Spreading these into a new object takes several times as long, which 20,000 rows make felt.
    const article = Object.assign(
      articleOf(unit, product),
      placed({ unit, levels }, byName.get(place)!, position),
      counted,
    );
    if (!unit.isNeverClosed && index % 11 !== 10) article.lastClosedCaseInvCount = index % 5;
    if (product.id > 101_000 && product.id % 97 === 0) article.productDescription = null;
    counts.set(keyOf(article), counted);
    return article;
  });
  return { unit, levels, articles, weeks: new Map([[String(presentWeek()), counts]]) };
}

/** Exactly as many as the unit has rows. What is left over at the end is in Unassigned, whose place is "". */
function placesOf(unit: Unit, ownProducts: readonly Product[]): [Product, string][] {
  const rows = unit.inventoryRows;
  const all = [...ownProducts, ...catalogOf(unit)];
  const stocked = all.filter(({ place }) => place);
  // A small unit has something of every shelf: the first of each, then the second, and so on.
  if (rows < 300) stocked.sort((one, other) => (one.id % 20) - (other.id % 20));
  const inThree = new Set(rows >= 20_000 ? stocked.filter(({ isPlain }) => isPlain).slice(0, 60) : []);

  const unassigned = all.filter(({ place }) => place === '');
  const assignedRows = rows - Math.min(70, Math.ceil(rows / 4));
  const places: [Product, string][] = [];
  let inDryStorage = 0;
  for (const product of stocked) {
    if (places.length >= assignedRows) {
      unassigned.push(product);
      continue;
    }
    const more = inThree.has(product) ? ['Bakery', 'Café corner'] : rows >= 120 ? (product.alsoIn ?? []) : [];
    for (const place of [product.place ?? '', ...more]) {
      // Dry storage holds a tenth, so that timings have a location of a known size.
      const isFull = place === 'Dry storage' && ++inDryStorage > Math.max(20, rows / 10);
      places.push([product, isFull ? 'Line' : place]);
    }
  }
  return [...places, ...unassigned.map((product): [Product, string] => [product, ''])].slice(0, rows);
}

/** Counted, counted as none, and not counted side by side. Nobody has begun with the dairy's top shelf. */
function countsOf(product: Product, place: string, position: number): Counts {
  const cases = (caseInventoryCount: number) => ({ ...notCounted, caseInventoryCount });
  if (product === products.salt) return cases([0.5, 2.5, 1][place.length % 3]!);
  if (place === 'Paper goods') return position <= 50 ? cases(1 + (position % 4)) : notCounted;
  const step = place ? position : position - 1;
  if (place === 'Top shelf' || step % 6) return notCounted;
  return {
    caseInventoryCount: (step / 6) % 4,
    eachInventoryCount: step % 12 === 0 && product.splittable ? 2.5 : null,
  };
}

function levelsOf(layouts: readonly Layout[]): Level[] {
  const levels: Level[] = [{ id: 0, name: '', parentId: null, sequence: 1, isLeaf: true }];
  const add = (siblings: readonly Layout[], parentId: number | null) =>
    siblings.forEach(([name, inside], index) => {
      const id = 12 + 10 * (levels.length - 1); // 112 contains 12
      levels.push({ id, name, parentId, sequence: index + (parentId === null ? 2 : 1), isLeaf: !inside });
      add(inside ?? [], id);
    });
  add(layouts, null);
  return levels;
}

/** What a row knows of the level that it stands in. Unassigned has neither a name nor paths. */
export function placed(
  { unit, levels }: Pick<Inventory, 'unit' | 'levels'>,
  level: Level,
  sequenceNumber: number,
) {
  const path: Level[] = [];
  for (let at: Level | undefined = level; at; at = levels.find(({ id }) => id === at?.parentId))
    path.unshift(at);
  const ids = [unit.enterprise.id, unit.id, ...path.map(({ id }) => id)];
  const isAssigned = level.id !== 0;
  return {
    classificationId: level.id,
    classificationName: isAssigned ? level.name : null,
    classificationNameHierarchy: isAssigned ? path.map(({ name }) => name).join('>') : null,
    classificationIdHierarchy: isAssigned ? `/${ids.join('/')}/` : null,
    parentClassificationId: level.parentId,
    sequenceNumber,
  };
}

/** Without pictures and assigned barcodes, which `inventoryRowOf` adds to each answer. */
export function articleOf(
  unit: Unit,
  product: Product,
): Omit<Article, keyof ReturnType<typeof placed> | keyof Counts> {
  const seller: Account | undefined = unit.accounts.find((account) => sells(account, product));
  const { barcode, casePrice, eachPrice, averageWeight } = product;
  return {
    accountId: (seller ?? ownAccountOf(unit)).id,
    productId: product.id,
    sku: product.sku,
    productDescription: product.name,
    gtin: barcode && `0${barcode}`,
    upc: barcode,
    approvedBarCodes: null,
    suggestedBarCodes: product.id % 10 === 3 ? `97${product.sku},96${product.sku}` : null,
    accountProductSku: product.customerNumber ?? (product.id % 5 === 4 ? `A-${product.id}` : null),
    packDescription: product.pack,
    splitPackDescription: product.size,
    unitOfMeasure: product.caseUnit ?? 'CS',
    splitUnitOfMeasure: product.eachUnit ?? 'EA',
    unitsPerCase: product.unitsPerCase,
    catchWeight: averageWeight !== null,
    averageWeight: averageWeight === null ? null : String(averageWeight),
    splittable: product.splittable,
    brandName: product.brand,
    distributorName: seller?.name ?? null,
    distributionCenterName: seller?.center ?? null,
    manufacturerName: product.maker,
    casePrice,
    eachPrice,
    casePriceUnavailable: casePrice === null,
    eachPriceUnavailable: eachPrice === null,
    snapshotCasePrice: null,
    datetimeModified: null,
    lastClosedCaseInvCount: null,
    lastClosedEachInvCount: null,
    imageUrl: null,
    productTypeId: seller ? 1 : 2,
    productAttributeList: null,
  };
}
