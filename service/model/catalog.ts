import { roundTo } from '#/foundation/money';

import type { Account, Unit } from '../demo';
import { goods, Goods, GoodsName, ownGoods } from './goods';
import { ean13, Product } from './product';
import { descriptions, idOf, traits } from './traits';

// The products and their categories. They never change, so all services of a process share them.

const names = Object.keys(goods) as GoodsName[];

const numbersOf = (id: number) => ({ id, sku: String(300_000 + id), barcode: ean13(`200000${id}`) });

function plainProductOf(one: Goods): Product {
  const [name, count, size, price, { split = false, weight = null, picture = one.shelf.picture } = {}] =
    one.row;
  const { number, category, place, brand } = one.shelf;
  const { id, sku, barcode } = numbersOf(idOf(one));
  return {
    id,
    sku,
    barcode,
    name,
    brand,
    maker: `${brand} Inc.`,
    categoryId: 100 + number,
    pack: count === 1 ? size : `${count} x ${size}`,
    size,
    unitsPerCase: count,
    splittable: split,
    casePrice: price,
    eachPrice: weight ? price : roundTo(price / count, 2),
    averageWeight: weight,
    picture,
    place,
    range: category[1] === 'Produce' ? 'produce' : 'groceries',
    isPlain: true,
  };
}

/** The products that are written by hand, by a short name: `products.eggs`. */
export const products = Object.fromEntries(
  names.map((name) => [
    name,
    { ...plainProductOf(goods[name]), ...descriptions[name], ...traits[name], isPlain: !traits[name] },
  ]),
) as Record<GoodsName, Product>;

export const demoOwnProducts = (): Product[] =>
  Object.values(ownGoods).map((one, index) => ({
    ...plainProductOf(one),
    id: 900_001 + index,
    sku: `OWN-${index + 1}`,
    customerNumber: `OWN-${index + 1}`,
    brand: null,
    maker: null,
    barcode: null,
    picture: null,
    range: 'own',
    isPlain: false,
  }));

// prettier-ignore
const moreBrands = [
  'Alder', 'Beacon', 'Crestline', 'Dunmore', 'Evergood', 'Fairway', 'Glenrock', 'Hartwell',
  'Ironwood', 'Juniper', 'Kingsley', 'Larkspur', 'Meridian', 'Norwood', 'Oakhurst', 'Pinecrest',
];

/** The same goods of another brand, without traits. */
function variantOf(name: GoodsName, round: number): Product {
  const plain = plainProductOf(goods[name]);
  const brand = moreBrands[(round - 1) % moreBrands.length]!;
  const series = Math.ceil(round / moreBrands.length);
  const priced = (price: number | null) => price && roundTo(price * (0.9 + (round % 7) * 0.04), 2);
  return Object.assign(plain, numbersOf(plain.id + 1000 * round), {
    name: `${plain.name}, ${brand}${series > 1 ? ` no. ${series}` : ''}`,
    brand,
    maker: `${brand} Inc.`,
    casePrice: priced(plain.casePrice),
    eachPrice: priced(plain.eachPrice),
    attributes: descriptions[name]?.attributes,
  });
}

const made = Object.values(products);
const positions = new Map(made.map(({ id }, position) => [id, position]));
const sizeOf = ({ inventoryRows }: Unit) => Math.max(names.length, inventoryRows);

/** Every product that is written by hand, then as many variants as it takes to fill the unit's inventory. */
export function catalogOf(unit: Unit): Product[] {
  while (made.length < sizeOf(unit)) {
    const variant = variantOf(names[made.length % names.length]!, Math.floor(made.length / names.length));
    positions.set(variant.id, made.length);
    made.push(variant);
  }
  return made.slice(0, sizeOf(unit));
}

export function catalogProduct(unit: Unit, id: number): Product | undefined {
  if (made.length < sizeOf(unit)) catalogOf(unit);
  const position = positions.get(id) ?? Infinity;
  return position < sizeOf(unit) ? made[position] : undefined;
}

export function sells({ range }: Account, product: Product): boolean {
  if (range === 'own' || product.range === 'own') return range === product.range;
  return range === 'everything' || product.range === 'both' || range === product.range;
}

// Categories

export type Category = { id: number; name: string; children: Category[] };

/** Departments, their groups, and in these the categories that products name. */
export const categories: Category[] = [];
const leaves = new Map<number, Category>();

for (const { number, category } of new Set(Object.values(goods).map(({ shelf }) => shelf))) {
  let siblings = categories;
  category.forEach((name, depth) => {
    let node = siblings.find((one) => one.name === name);
    if (!node) siblings.push((node = { id: 300 - 100 * depth + number, name, children: [] }));
    if (depth === 2) leaves.set(node.id, node);
    siblings = node.children;
  });
}

export const categoryNameOf = ({ categoryId }: Product) => leaves.get(categoryId)?.name;

/** Whether the product stands at or below the category. */
export const isIn = (category: Category, product: Product): boolean =>
  category.id === product.categoryId || category.children.some((child) => isIn(child, product));
