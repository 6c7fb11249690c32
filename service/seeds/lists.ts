import { unitIds } from '../demo';
import { products } from '../model/catalog';
import { addList, ShortLine } from '../model/lists';
import { plainProducts } from '../model/offers';
import type { Seed } from '../model/world';
import { bea, mara } from './people';

export const demoLists: Seed = (site) => {
  const made = { owner: mara, createdAt: new Date('2026-02-11T09:30:00Z') };
  const { eggs, milk, oats, salmon, raspberries, butter, prawns, dishwasherTablets } = products;
  addList(site, { ...made, name: 'Breakfast basics' }, [[eggs, 2], [milk, 0, 6], [oats, 1]]); // prettier-ignore
  addList(site, { ...made, name: 'cold store' }, [[salmon, 1], [raspberries, 2], [butter, 1], [prawns, 1]]); // prettier-ignore
  addList(site, { ...made, name: 'Summer terrace', isPrivate: true });
  addList(site, { ...made, name: 'Weekly cleaning', disabled: true }, [[dishwasherTablets, 1]]);

  if (site.unit.id === unitIds.grill) {
    addList(site, { ...made, name: 'Kitchen staples' }, staples);
    addList(site, { ...made, name: 'Old favourites' }, [[raspberries, 1], [prawns, 2]]); // prettier-ignore
    const edited = { ...made, owner: bea, editedAt: new Date('2026-06-03T14:00:00Z') };
    addList(site, { ...edited, name: 'Wine cellar' }, [[products.merlot, 2], [products.pinotNoir, 1]]); // prettier-ignore
  }
  if (site.unit.id === unitIds.depot) {
    const lines = plainProducts(site, site.unit.accounts[0]!, 300).map((product) => [product, 1] as const);
    addList(site, { ...made, name: 'Full stock' }, lines);
  }
};

/** Every kind of row. */
const staples: readonly ShortLine[] = [
  [products.milk, 2, 1],
  [products.mayonnaise, 1, 2],
  [products.lemons, 1],
  [products.cheddar, 1, 2],
  [products.saffron, 1],
  [products.mozzarella, 2],
  [products.chicken, 1],
  [products.raspberries, 1],
  [products.canolaOil, 1],
  [products.cod, 1],
  [products.potatoSalad, 1],
  [products.salt, 0],
  [products.turkey, 0],
  [products.caviar, 0],
  [products.couscous, 1],
  [products.spinach, 2],
  [products.carrots, 1],
  [products.eggs, 3],
  [products.butter, 1],
  [products.yogurt, 1],
  [products.oats, 1],
  [products.quinoa, 1],
  [products.ketchup, 1],
  [products.oliveOil, 1],
  [products.coffee, 2],
];
