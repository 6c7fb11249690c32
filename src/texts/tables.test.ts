import clients from './clients.json';
import enUS from './en-US.json';
import esMX from './es-MX.json';
import frCA from './fr-CA.json';

type Texts = Readonly<Record<string, string>>;

const files: Record<string, Texts> = { 'en-US': enUS, 'fr-CA': frCA, 'es-MX': esMX };
const bases: Texts = clients.bases;
const changes: Record<string, Texts> = clients.tables;
const editions = Object.entries(clients.editions).map(([edition, table]) => ({ edition, table }));

function textsOf(table: string): Texts {
  return { ...files[bases[table] ?? ''], ...changes[table] };
}

const textIn = (edition: string, key: string) =>
  textsOf(editions.find((one) => one.edition === edition)?.table ?? '')[key];

const markers = (text = '') => (text.match(/\{\d\}/g) ?? []).sort();

/** What screens cut off, replace or split at. A text without it shows a stray mark or loses a word. */
const cutByScreens: Record<string, RegExp> = {
  Required: /^\*/,
  PENDING: /^\*/,
  lastClosedInventoryOn: /^\*/,
  ConfirmedDeliveryDate: /: \{0\}$/,
  TakeNextInventoryIn: /\{0\}$/,
  areYouSureYouWantToDelete: /^[^?]+\?$/,
  ShoppingListAreYouSureDelete: /^[^?]+\?$/,
  OrderedBy: /^[^:]+:[^:]*$/,
  'noItemsYet!': /!$/,
  SearchResultsFor: / (for|pour|para)$/,
  partialRejectMessage: /^[^:]+:/,
  Copyright2021: /\S 2021$/,
};

/** The off-catalog item form finds its customer-number field by the label. */
const otherLabelsOfTheItemForm = [
  'itemDescription',
  'UOM',
  'Price',
  'BreakUOM',
  'BreakPrice',
  'AverageWeight',
  'unitsPerCase',
  'PackType',
  'Brand',
  'DistributionName',
  'DistNumber',
  'GTIN',
  'MFG',
  'MFGNumber',
  'UPC',
];

test('there are 28 editions', () => {
  expect(editions).toHaveLength(28);
});

describe.each(editions)('edition $edition', ({ table }) => {
  const texts = textsOf(table);

  test('has a text for every key, in the common order, and for no other', () => {
    expect(Object.keys(texts)).toEqual(Object.keys(enUS));
    expect(Object.keys(texts).filter((key) => !texts[key]?.trim())).toEqual([]);
  });

  test('has the markers of the English text', () => {
    const differing = Object.entries(enUS).filter(
      ([key, english]) => `${markers(texts[key])}` !== `${markers(english)}`,
    );
    // A fixed line in French; no screen fills it.
    expect(differing.map(([key]) => key).filter((key) => key !== 'PropertyOf')).toEqual([]);
  });

  test('keeps what the screens cut or compare', () => {
    expect(Object.keys(cutByScreens).filter((key) => !cutByScreens[key]?.test(texts[key] ?? ''))).toEqual([]);
    expect(otherLabelsOfTheItemForm.map((key) => texts[key])).not.toContain(texts.CustomerNumber);
  });
});

// Agreed wordings that look like slips. They are to stay as they are.
test.each([
  ['en-US', 'CREATE', 'Create'],
  ['en-US', 'BrandName1', 'Brand'],
  ['en-US', 'SelectUnitToLogin', 'Select Unit To Log in'],
  ['en-US', 'ManagerApprovalRequired', 'Manage Approval Required'],
  ['en-US', 'selectItemsYouWantToUnAssign', 'Select items you want to assign'],
  ['en-US', 'ThisActionCannotBeUndone', 'This action can not be undone.'],
  ['en-US', 'ProductsNotAddedtoCartPopupMsg', 'weren’t added to cart'],
  ['en-US', 'switchedToEditCartQtyMode', "You've switched to Edit Cart Quantities mode."],
  [
    'en-US',
    'newDateWillApplyToEachItem',
    'New delivery date will apply to each item in the receipt. \nYou can change it for each item individually',
  ],
  ['fr-CA', 'lastClosedInventoryOn', '* Dernier inventaire cloturé le'],
  ['fr-CA', 'areYouSureYouWantToDelete', 'Etes-vous sûr que vous voulez supprimer?'],
  ['fr-CA', 'OrderedBy', 'Commandé par :'],
  ['fr-CA', 'addupto10Images', "Ajoutez jusqu'à 10 images\u00a0:"],
  ['fr-CA', 'Places', 'Lieus'],
  ['fr-CA', 'lbs', 'Kg'],
  ['es-MX', 'AddToCart', 'añadir a la cesta'],
  ['es-MX', 'areYouSureYouWantToDelete', '¿Estas seguro que quieres borrarlo?'],
  ['es-MX', 'InvCount', 'Inv cuenta'],
  ['VANTORAUS_en-AU', 'TrackingNumber', 'PO Number'],
  ['VANTORAUS_en-NZ', 'PONumber1', 'Cust Ref#'],
  ['KLQ_en-US', 'PONumber1', 'PO Number'],
  ['MARDEL_en-US', 'CustomerNumber', 'Item Number'],
  ['ZIRV_en-US', 'SelectUnitToLogin', 'Select Member Location To Login'],
  ['ZPL_fr-CA', 'AddedToShoppingLists', "Ajouté à {0} Listes d'emplettes"],
  ['VANTOR_fr-CA', 'AddedToShoppingLists', "Ajouté à {0} Listes d'achats"],
])('%s keeps %s', (edition, key, text) => {
  expect(textIn(edition, key)).toBe(text);
});
