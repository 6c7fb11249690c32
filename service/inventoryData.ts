import type { InventoryProduct } from '#/api/inventory';

// A unit's inventory, made by rule from its size and always the same: for the demo, and for measuring the app with many
// rows. It holds what is easily forgotten: missing names, one product in two places, ids that contain other ids.

export type Level = { id: number; name: string; parentId: number | null; sequence: number; isLeaf: boolean };
/** `account` counts the unit's ordering accounts from 0; its own articles have none. */
export type Article = InventoryProduct & { account: number | null };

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
/** Nothing stands here. */
const empty = ['Terrace', 'Loading dock'];

const goods = [
  'Tomatoes, diced', 'CAFÉ MOULU', 'Whole milk', 'Basmati rice', 'CRÈME FRAÎCHE', 'Chicken breast', 'Olive oil',
  'Salmon fillet', 'Cheddar, aged', 'Flour, all purpose', 'Jalapeño peppers', 'Ground beef', 'Orange juice', 'Butter, unsalted',
  'Penne rigate', 'Romaine hearts', 'Paper napkins', 'Dish soap', 'Sourdough loaf', 'Maple syrup',
]; // prettier-ignore
const brands = ['Ridgeway', 'Sunfold', 'Maison Dufresne', 'Hollow Creek', null];
const makers = ['Ridgeway Foods Inc.', 'Sunfold Cooperative', 'Groupe Dufresne'];
const packs = ['6 x 1 kg', '12 x 500 ml', '4 x 5 lb', '24 each'];

export function inventoryOf(rows: number): { levels: Level[]; articles: Article[] } {
  const levels = levelsOf(layout);
  const places = levels.filter(({ name }) => !empty.includes(name));
  const unassigned = Math.min(70, Math.ceil(rows / 4));
  const inFirst = Math.floor(rows / 10); // one location holds many, the others share the rest
  const placeOf = (index: number) => {
    if (index < unassigned) return places[0]!;
    return index < unassigned + inFirst ? places[1]! : places[2 + (index % (places.length - 2))]!;
  };
  const articles: Article[] = [];
  const filled = new Map<number, number>();

  for (let index = 0; index < rows; index++) {
    const level = placeOf(index);
    const position = (filled.get(level.id) ?? 0) + 1;
    filled.set(level.id, position);
    const before = articles[index - 1];
    const isSecondPlace = index % 50 === 49 && before && before.classificationId !== level.id;
    const article = isSecondPlace ? before : articleOf(index);
    articles.push({ ...article, ...placed(levels, level, position), ...countsOf(index) });
  }
  return { levels, articles };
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

/** What a row knows of the level that it stands in. */
export function placed(levels: readonly Level[], level: Level, sequenceNumber: number) {
  const path: Level[] = [];
  for (let at: Level | undefined = level; at; at = levels.find(({ id }) => id === at?.parentId))
    path.unshift(at);
  return {
    classificationId: level.id,
    classificationName: level.name,
    classificationNameHierarchy: path.map(({ name }) => name).join('>'),
    classificationIdHierarchy: path.map(({ id }) => id).join('/'),
    parentClassificationId: level.parentId,
    sequenceNumber,
  };
}

/** Counted, counted as none, and not counted side by side. */
const countsOf = (index: number) => ({
  caseInventoryCount: index % 6 === 0 ? (index / 6) % 4 : null,
  eachInventoryCount: index % 12 === 0 ? 2.5 : null,
});

type Unplaced = Omit<Article, keyof ReturnType<typeof placed> | keyof ReturnType<typeof countsOf>>;

function articleOf(index: number): Unplaced {
  const every = (count: number) => index % count === count - 1;
  const pick = <Value>(values: readonly Value[], step = 1) =>
    values[Math.floor(index / step) % values.length]!;
  const isOwn = every(40);
  const number = 400_000 + index;
  return {
    account: isOwn ? null : index % 2,
    productId: 50_000 + index,
    sku: String(number),
    productDescription: every(97)
      ? null
      : `${index % 500 === 7 ? 'Saffron threads' : pick(goods)} ${1 + Math.floor(index / goods.length)}`,
    gtin: `1007${String(number).padStart(10, '0')}`,
    upc: every(3) ? null : `07${String(number).padStart(10, '0')}`,
    approvedBarCodes: every(4) ? `98${number}` : null,
    suggestedBarCodes: every(10) ? `97${number},96${number}` : null,
    accountProductSku: every(5) ? `A-${index}` : null,
    packDescription: pick(packs),
    splitPackDescription: '1 each',
    unitOfMeasure: 'CS',
    splitUnitOfMeasure: 'EA',
    unitsPerCase: pick([6, 12, 4, 24]),
    catchWeight: every(9),
    averageWeight: every(9) ? '12.5' : null,
    splittable: every(7),
    brandName: pick(brands),
    distributorName: isOwn ? null : pick(['Coastline Foods', 'Greenline Produce']),
    distributionCenterName: isOwn ? null : pick(['Eastport', 'Mill Valley']),
    manufacturerName: pick(makers, 3),
    casePrice: every(25) ? null : 8 + (index % 90) / 2,
    eachPrice: every(25) ? null : 1 + (index % 20) / 4,
    casePriceUnavailable: every(25),
    eachPriceUnavailable: every(25),
    snapshotCasePrice: null,
    datetimeModified: null,
    lastClosedCaseInvCount: every(11) ? null : index % 5,
    lastClosedEachInvCount: null,
    imageUrl: null,
    productTypeId: isOwn ? 2 : 1,
    productAttributeList: null,
  };
}
