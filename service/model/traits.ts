/*
 * Holds the exceptions among the demo's goods as two tables of partial products, keyed by the name
 * of the goods. `descriptions` has what is merely shown, `traits` mostly what alters prices,
 * ordering, checkout, barcodes or inventory. Both are built while the module loads, so the helpers
 * and shared constants that they use have to stand above them. Links between products are written
 * as names and turned into ids by `ids`.
 */
import { goods, Goods, GoodsName } from './goods';
import { Attribute, ean13, Product, Status } from './product';

// What makes a product special. docs/demo.md tells it to those who try the app.

export const idOf = ({ shelf, position }: Goods) => 100_000 + shelf.number * 20 + position;
/**
 * With `idOf`, shelf 3 and position 5 give 100,000 + 60 + 5 = 100,065. Each shelf has room for 20
 * positions: position 21 on shelf 3 would get 100,081, the id of position 1 on shelf 4.
 */
const ids = (...names: GoodsName[]) => names.map((name) => idOf(goods[name]));

/**
 * `picture` is a name, which `pictureUrl` later turns into an address.
 */
const attribute = (id: number, name: string, picture: string, isActive = true): Attribute => ({
  id,
  name,
  picture,
  isActive,
});
/**
 * Products share these objects. `facetsOf` removes duplicates by identity, so a second object with
 * the same id would appear twice in the filter panel.
 */
const organic = attribute(1, 'Organic', 'organic');
const local = attribute(2, 'Local', 'local');
const glutenFree = attribute(3, 'Gluten free', 'glutenFree');
const vegan = attribute(4, 'Vegan', 'vegan');
/** The produce distributor's own, under the same name. */
const grownLocally = attribute(5, 'Local', 'local');
/**
 * Inactive: a product's row still carries it, but it is neither offered as a filter nor matched by
 * one.
 */
const seasonal = attribute(6, 'Seasonal', 'seasonal', false);

/**
 * A status is only shown in the row. What makes a product not orderable there is its `refusal`,
 * which is why the raspberries have both.
 */
const isNew: Status = { id: 1, name: 'New', picture: 'new' };
const specialOrder: Status = { id: 2, name: 'Special order', picture: 'specialOrder' };
const discontinued: Status = { id: 3, name: 'Discontinued', picture: 'discontinued' };

/**
 * Two wines carry it, so scanning this one code finds both products.
 */
const sharedBarcode = ean13('200000777777');

/**
 * Partial twice: goods without exceptions are left out, and an entry names only the fields that
 * differ.
 */
type Changes = Partial<Record<GoodsName, Partial<Product>>>;

/** These change nothing in how a product is ordered. */
export const descriptions: Changes = {
  wildRice: { place: '' },
  coffee: { place: '' },
  greenTea: { place: '' },
  milk: { attributes: [local] },
  yogurt: { attributes: [organic, glutenFree] },
  eggs: { attributes: [organic, local] },
  carrots: { attributes: [organic, grownLocally, vegan] },
  spinach: { attributes: [organic, grownLocally, vegan, seasonal] },
  quinoa: { attributes: [organic, glutenFree, vegan] },
  hummus: { attributes: [vegan, glutenFree] },
  oatDrink: { attributes: [vegan], status: isNew },
  oats: {
    attributes: [organic, vegan],
    nutrition: {
      serving: '40 g',
      values: [
        ['Calories', '150', ''],
        ['Total fat', '3 g', '4%'],
        ['Sodium', '0 mg', '0%'],
        ['Carbohydrate', '27 g', '10%'],
        ['Fibre', '4 g', '14%'],
        ['Protein', '5 g', '10%'],
      ],
      ingredients: 'Whole grain rolled oats.',
      allergens: ['Oats', 'Traces of wheat'],
      diet: 'Vegan',
      preparation: [
        'Bring two parts of water or milk to the boil.',
        'Stir in one part of oats and simmer for five minutes.',
      ],
    },
  },
  cream: {
    nutrition: {
      serving: '15 ml',
      values: [
        ['Calories', '50', ''],
        ['Total fat', '5 g', '7%'],
        ['Protein', '0.3 g', '1%'],
      ],
      ingredients: 'Cream, milk, carrageenan.',
      allergens: ['Milk'],
    },
  },
};

/**
 * Null and absent differ here, and so do empty and absent: `tomatoPaste` has an empty
 * `replacedBy`, yet `rowOf` marks it as replaced because it only tests for undefined.
 */
export const traits: Changes = {
  // Who sells it, and what is missing
  lemons: { range: 'both' },
  saffron: { casePrice: null, eachPrice: null },
  potatoSalad: { brand: null, maker: null },
  couscous: { picture: null },
  binLiners: { withoutDetails: true, brand: null, maker: null, picture: null },
  caviar: { digits: 2 },

  // Rebates
  mozzarella: {
    rebate: {
      monetaryRebate: 2.5,
      monetaryRebateSplit: 0.6,
      formattedPercentageRebate: '',
      formattedPercentageRebateSplit: '',
    },
  },
  chicken: { rebate: { formattedPercentageRebate: '5%', formattedPercentageRebateSplit: '3%' } },

  // What the cart refuses, and what takes its place
  raspberries: { refusal: 'The distributor has discontinued this item.', status: discontinued },
  prawns: { refusal: 'Not available for this account.' },
  mayonnaise: { eachRefusal: 'This item is sold by the case only.' },
  turkey: { locked: true },
  canolaOil: { replacedBy: ids('sunflowerOil') },
  tomatoPaste: { replacedBy: [] },
  cod: { substitutes: ids('haddock', 'tuna') },

  // The checkout
  patties: { lowStock: { cases: 2, laterCases: 40, inDays: 4 } },
  brisket: { needsNote: true },
  vanilla: { runningOut: true },
  cups: { overBudget: true },
  lobster: { specialOrder: true, status: specialOrder, place: null },

  // Barcodes
  ketchup: { barcode: ean13('040000123456') },
  merlot: { barcode: sharedBarcode },
  pinotNoir: { barcode: sharedBarcode },

  // The inventory
  venison: { place: null },
  butter: { alsoIn: ['Bakery'] },
  cheddar: { alsoIn: ['Grill'] },
  oliveOil: { alsoIn: ['Dry storage', 'Salads'] },
  salt: {
    alsoIn: [
      'Dry storage',
      'Grill',
      'Salads',
      'Bakery',
      'Café corner',
      'Bar',
      'Back bar',
      'Cellar',
      'Walk-in cooler',
      'Ready to serve',
      'Produce',
    ],
  },
};
