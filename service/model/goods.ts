// What the distributors sell, shelf by shelf. What makes a product special stands in traits.ts.

/** A case holds `count` times `size`. With `split` an each is sold too; with `weight` (pounds a case) the price is a pound's. */
type Row = [name: string, count: number, size: string, price: number, more?: More];
type More = { split?: true; weight?: number; picture?: string };

export type Shelf = {
  /** Ids are made from it and from a row's position: add rows at the end, 20 at most. */
  number: number;
  category: readonly [department: string, group: string, name: string];
  /** The level of the inventory where a kitchen keeps it. */
  place: string;
  picture: string;
  brand: string;
};
export type Goods = { shelf: Shelf; position: number; row: Row };

const split = { split: true } as const;

function shelf<Key extends string>(
  [number, path, place, picture, brand]: [
    number,
    `${string} > ${string} > ${string}`,
    string,
    string,
    string,
  ],
  rows: Record<Key, Row>,
) {
  const [department = '', group = '', name = ''] = path.split(' > ');
  const common: Shelf = { number, category: [department, group, name], place, picture, brand };
  const entries = Object.entries<Row>(rows).map(([key, row], position) => [
    key,
    { shelf: common, position, row },
  ]);
  return Object.fromEntries(entries) as Record<Key, Goods>;
}

// prettier-ignore
export const goods = {
  ...shelf([1, 'Fresh > Dairy and eggs > Milk and cream', 'Top shelf', 'milk', 'Hollow Creek'], {
    milk: ['Whole milk', 4, '4 L', 20.8, split],
    cream: ['Whipping cream 35%', 12, '1 L', 58],
    cremeFraiche: ['CRÈME FRAÎCHE', 6, '500 g', 27, { picture: 'tub' }],
    yogurt: ['Greek yogurt, plain', 2, '5 kg', 39.5, { split: true, picture: 'tub' }],
    buttermilk: ['Buttermilk', 9, '1 L', 21],
    skimMilk: ['Skim milk', 4, '4 L', 19.2, split],
  }),
  ...shelf([2, 'Fresh > Dairy and eggs > Cheese', 'Lower shelf', 'cheese', 'Maison Dufresne'], {
    cheddar: ['Cheddar, aged', 2, '5 lb', 6.4, { split: true, weight: 10 }],
    mozzarella: ['Mozzarella, shredded', 4, '5 lb', 62, split],
    parmesan: ['Parmesan, quarter wheel', 1, '18 lb', 11.9, { weight: 18 }],
    feta: ['Feta in brine', 2, '3 kg', 54, { picture: 'tub' }],
    brie: ['Brie', 2, '1 kg', 36, split],
  }),
  ...shelf([3, 'Fresh > Dairy and eggs > Butter and eggs', 'Dairy', 'eggs', 'Hollow Creek'], {
    eggs: ['Free-range eggs', 15, '1 dozen', 42.5],
    butter: ['Butter, unsalted', 25, '454 g', 118, { split: true, picture: 'butter' }],
    eggWhites: ['Liquid egg whites', 12, '1 kg', 51, { picture: 'milk' }],
    saltedButter: ['Butter, salted', 25, '454 g', 114, { split: true, picture: 'butter' }],
  }),
  ...shelf([4, 'Fresh > Produce > Vegetables', 'Crates', 'carrot', 'Sunfold'], {
    carrots: ['Carrots, jumbo', 1, '50 lb', 28],
    onions: ['Onions, yellow', 1, '50 lb', 24.5, { picture: 'onion' }],
    potatoes: ['Potatoes, russet', 1, '50 lb', 26, { picture: 'potato' }],
    tomatoes: ['Tomatoes, vine', 1, '11 lb', 22, { picture: 'tomato' }],
    jalapenos: ['Jalapeño peppers', 2, '5 lb', 19, { split: true, picture: 'pepper' }],
    garlic: ['Garlic, peeled', 4, '5 lb', 64, { split: true, picture: 'onion' }],
    sweetPotatoes: ['Sweet potatoes', 1, '40 lb', 33, { picture: 'potato' }],
    bellPeppers: ['Bell peppers, green', 1, '25 lb', 31, { picture: 'pepper' }],
    shallots: ['Shallots', 4, '5 lb', 42, { split: true, picture: 'onion' }],
  }),
  ...shelf([5, 'Fresh > Produce > Fruit', 'Produce', 'lemon', 'Sunfold'], {
    lemons: ['Lemons', 115, '1 piece', 41.4, split],
    apples: ['Apples, Gala', 88, '1 piece', 38, { picture: 'apple' }],
    avocados: ['Avocados, ripe', 48, '1 piece', 57.6, { split: true, picture: 'avocado' }],
    oranges: ['Oranges, navel', 72, '1 piece', 44, { picture: 'orange' }],
    strawberries: ['Strawberries', 8, '1 lb', 29, { picture: 'berries' }],
    limes: ['Limes', 110, '1 piece', 36, { picture: 'lime' }],
    grapefruit: ['Grapefruit, pink', 36, '1 piece', 39, { picture: 'orange' }],
  }),
  ...shelf([6, 'Fresh > Produce > Salads and herbs', 'Salads', 'leaf', 'Mill Valley Farms'], {
    romaine: ['Romaine hearts', 12, '3 pieces', 34, split],
    spinach: ['Baby spinach', 4, '2.5 lb', 27.5],
    arugula: ['Arugula', 2, '2 lb', 18],
    basil: ['Basil, fresh', 1, '1 lb', 14],
    kale: ['Kale, green', 24, '1 bunch', 30],
    parsley: ['Parsley, flat leaf', 30, '1 bunch', 21, split],
  }),
  ...shelf([7, 'Fresh > Meat > Beef and pork', 'Grill', 'steak', 'Ridgeway'], {
    striploin: ['Beef striploin, whole', 2, '12 lb', 12.8, { split: true, weight: 24 }],
    groundBeef: ['Ground beef, lean', 4, '5 lb', 92, split],
    porkBelly: ['Pork belly, skin on', 2, '10 lb', 4.6, { weight: 20 }],
    brisket: ['Beef brisket', 3, '14 lb', 5.9, { weight: 42 }],
    bacon: ['Bacon, sliced', 1, '15 lb', 74],
    sausages: ['Breakfast sausages', 1, '10 lb', 46, { picture: 'sausage' }],
  }),
  ...shelf([8, 'Fresh > Meat > Poultry', 'Walk-in cooler', 'poultry', 'Ridgeway'], {
    chicken: ['Chicken breast', 4, '10 lb', 128, split],
    chickenThighs: ['Chicken thighs, boneless', 4, '10 lb', 104],
    wholeChicken: ['Chicken, whole', 12, '3.5 lb', 2.3, { weight: 42 }],
    duck: ['Duck legs', 2, '6 lb', 8.2, { weight: 12 }],
    turkey: ['Turkey breast, roasted', 2, '9 lb', 6.1, { weight: 18 }],
  }),
  ...shelf([9, 'Fresh > Deli > Ready to serve', 'Ready to serve', 'tub', 'Quayside Kitchen'], {
    hummus: ['Hummus', 2, '2 kg', 29, split],
    coleslaw: ['Coleslaw', 2, '4 kg', 32],
    potatoSalad: ['Potato salad', 2, '4 kg', 35],
    guacamole: ['Guacamole', 8, '1 lb', 48],
    caviar: ['Sturgeon caviar', 6, '125 g', 1180, { split: true, picture: 'can' }],
  }),
  ...shelf([10, 'Frozen > Meat and fish > Fish and seafood', 'Left rack', 'fish', 'North Cape'], {
    salmon: ['Salmon fillet, skin on', 1, '5 kg', 96],
    prawns: ['Prawns 16/20', 10, '1 kg', 164, { picture: 'prawn' }],
    cod: ['Cod loins', 1, '10 lb', 88],
    haddock: ['Haddock fillet', 1, '10 lb', 79],
    lobster: ['Lobster tails', 1, '10 lb', 340, { picture: 'prawn' }],
    tuna: ['Tuna steaks', 20, '8 oz', 132, split],
    smokedSalmon: ['Smoked salmon, sliced', 10, '500 g', 189, split],
  }),
  ...shelf([11, 'Frozen > Meat and fish > Burgers and wings', 'Right rack', 'steak', 'Ridgeway'], {
    patties: ['Beef patties', 40, '6 oz', 84],
    wings: ['Chicken wings, split', 4, '10 lb', 112, { picture: 'poultry' }],
    meatballs: ['Meatballs, cooked', 2, '5 lb', 49],
    tenders: ['Chicken tenders, breaded', 2, '5 lb', 47, { picture: 'poultry' }],
  }),
  ...shelf([12, 'Frozen > Meat and fish > Lamb and game', 'Meat and fish', 'steak', 'Ridgeway'], {
    lamb: ['Lamb rack, frenched', 8, '2 lb', 17.5, { split: true, weight: 16 }],
    venison: ['Venison, diced', 4, '2.5 lb', 139],
    merguez: ['Merguez sausages', 2, '5 lb', 68, { picture: 'sausage' }],
  }),
  ...shelf([13, 'Frozen > Sides and desserts > Vegetables and fruit', 'Freezer', 'frozen', 'Sunfold'], {
    fries: ['French fries, straight cut', 6, '5 lb', 37, split],
    raspberries: ['Raspberries, frozen', 1, '2.5 kg', 21.4, { picture: 'berries' }],
    peas: ['Green peas, frozen', 12, '1 kg', 35],
    mixedBerries: ['Mixed berries, frozen', 2, '2.5 kg', 39, { picture: 'berries' }],
    corn: ['Sweet corn, frozen', 12, '1 kg', 33],
    iceCream: ['Vanilla ice cream', 1, '11.4 L', 45, { picture: 'tub' }],
  }),
  ...shelf([14, 'Frozen > Sides and desserts > Bread', 'Bread', 'bread', 'Maison Dufresne'], {
    sourdough: ['Sourdough loaf', 10, '800 g', 42, split],
    buns: ['Brioche buns', 96, '75 g', 52],
    baguettes: ['Baguettes, par-baked', 24, '300 g', 39],
    croissants: ['Butter croissants', 72, '70 g', 61],
    tortillas: ['Flour tortillas', 12, '12 pieces', 34],
  }),
  ...shelf([15, 'Pantry > Dry goods > Pasta, rice and grains', 'Dry storage', 'sack', 'Casa Verdi'], {
    penne: ['Penne rigate', 12, '1 kg', 30, { split: true, picture: 'pasta' }],
    oats: ['Rolled oats', 1, '10 kg', 18.9],
    rice: ['Basmati rice', 4, '5 kg', 56, split],
    spaghetti: ['Spaghetti', 20, '500 g', 28, { split: true, picture: 'pasta' }],
    lentils: ['Red lentils', 1, '10 kg', 27],
    quinoa: ['Quinoa, white', 2, '5 lb', 38],
    arborio: ['Arborio rice', 10, '1 kg', 43],
    couscous: ['Couscous', 4, '2 kg', 31],
    wildRice: ['Wild rice', 6, '1 kg', 66],
  }),
  ...shelf([16, 'Pantry > Dry goods > Cans', 'Dry storage', 'can', 'Casa Verdi'], {
    dicedTomatoes: ['Tomatoes, diced', 6, '2.84 L', 32, split],
    chickpeas: ['Chickpeas', 6, '2.84 L', 29, split],
    coconutMilk: ['Coconut milk', 24, '400 ml', 46],
    tomatoPaste: ['Tomato paste', 24, '369 ml', 41],
    blackBeans: ['Black beans', 6, '2.84 L', 30],
    olives: ['Kalamata olives, pitted', 4, '2 kg', 72, { picture: 'jar' }],
    artichokes: ['Artichoke hearts, quartered, marinated in sunflower oil with garlic, oregano and white wine vinegar', 6, '1.9 L', 83, { picture: 'jar' }],
  }),
  ...shelf([17, 'Pantry > Cooking > Oils and sauces', 'Line', 'oil', 'Casa Verdi'], {
    oliveOil: ['Olive oil, extra virgin', 4, '3 L', 108, split],
    canolaOil: ['Canola oil', 1, '16 L', 44],
    mayonnaise: ['Mayonnaise', 2, '4 L', 38, { split: true, picture: 'jar' }],
    ketchup: ['Ketchup', 12, '750 ml', 42, { picture: 'sauce' }],
    mustard: ['Dijon mustard', 6, '1 kg', 45, { picture: 'jar' }],
    sunflowerOil: ['Sunflower oil', 3, '5 L', 52],
    soySauce: ['Soy sauce', 6, '1.9 L', 48, { picture: 'wine' }],
  }),
  ...shelf([18, 'Pantry > Cooking > Spices', 'Line', 'jar', 'Spice Route'], {
    salt: ['Sea salt, fine', 12, '1 kg', 24, split],
    pepper: ['Black pepper, ground', 6, '500 g', 69, split],
    saffron: ['Saffron threads', 4, '10 g', 156, split],
    paprika: ['Smoked paprika', 6, '450 g', 51],
    cumin: ['Cumin, ground', 6, '400 g', 47],
  }),
  ...shelf([19, 'Pantry > Cooking > Baking', 'Bakery', 'sack', 'Millstone'], {
    flour: ['Flour, all purpose', 1, '20 kg', 23],
    sugar: ['Sugar, granulated', 1, '20 kg', 29],
    chocolate: ['Dark chocolate 70%', 4, '2.5 kg', 148, { split: true, picture: 'chocolate' }],
    yeast: ['Instant yeast', 20, '450 g', 86, split],
    vanilla: ['Vanilla extract', 6, '500 ml', 174, { split: true, picture: 'sauce' }],
    almonds: ['Almonds, sliced', 3, '1 kg', 49],
    mapleSyrup: ['Maple syrup', 12, '1 L', 168, { split: true, picture: 'oil' }],
    honey: ['Wildflower honey', 6, '1 kg', 63, { picture: 'jar' }],
  }),
  ...shelf([20, 'Drinks > Hot and cold drinks > Coffee and tea', 'Café corner', 'coffee', 'Maison Dufresne'], {
    coffee: ['CAFÉ MOULU', 6, '1 kg', 96, split],
    espresso: ['Espresso beans', 6, '1 kg', 114, split],
    tea: ['Earl Grey tea', 6, '100 bags', 48],
    oatDrink: ['Oat drink, barista', 12, '1 L', 37, { picture: 'milk' }],
    cocoa: ['Hot chocolate mix', 6, '900 g', 55],
    greenTea: ['Green tea', 6, '100 bags', 52],
  }),
  ...shelf([21, 'Drinks > Hot and cold drinks > Juice and soda', 'Back bar', 'juice', 'Brightwell'], {
    orangeJuice: ['Orange juice', 12, '1 L', 39, split],
    tonic: ['Tonic water', 24, '200 ml', 26, { picture: 'water' }],
    sparklingWater: ['Sparkling water', 12, '750 ml', 22, { picture: 'water' }],
    cola: ['Cola', 24, '355 ml', 17, { picture: 'can' }],
    appleJuice: ['Apple juice', 12, '1 L', 31],
    gingerBeer: ['Ginger beer', 24, '200 ml', 29, { picture: 'beer' }],
  }),
  ...shelf([22, 'Drinks > Bar > Spirits', 'Bar', 'water', 'Old Harbour'], {
    gin: ['London dry gin', 6, '750 ml', 138, split],
    rum: ['Dark rum', 6, '750 ml', 132, { split: true, picture: 'beer' }],
    vodka: ['Vodka', 6, '750 ml', 120, split],
  }),
  ...shelf([23, 'Drinks > Bar > Cider and vermouth', 'Cellar', 'beer', 'Old Harbour'], {
    cider: ['Dry cider', 24, '330 ml', 49],
    vermouth: ['Vermouth, red', 6, '1 L', 78, { split: true, picture: 'wine' }],
  }),
  ...shelf([24, 'Drinks > Bar > Wine', 'Wine', 'wine', 'Domaine Aubry'], {
    merlot: ['Merlot', 12, '750 ml', 126, split],
    chardonnay: ['Chardonnay', 12, '750 ml', 132, { split: true, picture: 'oil' }],
    pinotNoir: ['Pinot noir', 12, '750 ml', 174, split],
    rose: ['Rosé', 12, '750 ml', 114, split],
  }),
  ...shelf([25, 'Drinks > Bar > Beer', 'Beer', 'beer', 'Old Harbour'], {
    lager: ['Lager', 24, '330 ml', 38],
    paleAle: ['Pale ale', 24, '330 ml', 46],
    stout: ['Oatmeal stout', 24, '440 ml', 58],
    wheatBeer: ['Wheat beer', 20, '500 ml', 52],
  }),
  ...shelf([26, 'Supplies > Housekeeping > Cleaning', 'Cleaning', 'spray', 'Clearway'], {
    dishSoap: ['Dish soap', 4, '4 L', 46, split],
    dishwasherTablets: ['Dishwasher tablets', 1, '100 pieces', 24, { picture: 'box' }],
    sanitizer: ['Surface sanitizer', 6, '1 L', 39, split],
    degreaser: ['Oven degreaser', 4, '2 L', 58],
    binLiners: ['Bin liners', 1, '200 pieces', 36, { picture: 'roll' }],
  }),
  ...shelf([27, 'Supplies > Housekeeping > Disposables', 'Paper goods', 'box', 'Clearway'], {
    napkins: ['Paper napkins', 12, '250 pieces', 44],
    gloves: ['Nitrile gloves, large', 10, '100 pieces', 69, split],
    cups: ['Paper cups 12 oz', 20, '50 pieces', 82, { picture: 'coffee' }],
    towels: ['Paper towels', 6, '1 roll', 41, { picture: 'roll' }],
    foil: ['Aluminium foil', 1, '1 roll', 33, { picture: 'roll' }],
    takeAwayBoxes: ['Take-away boxes', 4, '50 pieces', 57],
  }),
};
export type GoodsName = keyof typeof goods;

/** What a kitchen makes itself or buys at the market. Every unit starts with these as its off-catalog items. */
// prettier-ignore
export const ownGoods = shelf([40, 'Own articles > Own articles > Own articles', 'Ready to serve', '', ''], {
  stock: ['House chicken stock', 4, '2 L', 18, split],
  pickles: ['Pickled red onions', 6, '1 L', 15],
  dressing: ['House vinaigrette', 4, '1 L', 22],
});
