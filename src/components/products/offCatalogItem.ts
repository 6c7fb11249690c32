import type { OffCatalogItemBody } from '#/api/inventory';
import { typedNumber } from '#/foundation/quantity';
import type { TextKey } from '#/texts';

// An item that no catalog has: the fields of its form, and the record that they make.

/** The check boxes. */
export type Switch = 'breakableItem' | 'catchWeight';

type Field = {
  label: TextKey;
  maxLength?: number;
  /** Always, or while that box is ticked. */
  required?: true | Switch;
  /** It can be filled only while that box is ticked. */
  needs?: Switch;
  isNumber?: true;
};

const breakable = { required: 'breakableItem', needs: 'breakableItem' } as const;

/** In the order in which they are shown, and in which the return key goes through them. */
const table = {
  customerNumber: { label: 'CustomerNumber', maxLength: 50, required: true },
  productName: { label: 'itemDescription', maxLength: 100, required: true },
  uom: { label: 'UOM', maxLength: 10, required: true },
  price: { label: 'Price', maxLength: 10, required: true, isNumber: true },
  breakUOM: { label: 'BreakUOM', maxLength: 100, ...breakable },
  breakPrice: { label: 'BreakPrice', maxLength: 100, ...breakable, isNumber: true },
  averageWeight: { label: 'AverageWeight', required: 'catchWeight', needs: 'catchWeight', isNumber: true },
  unitsPerCase: { label: 'unitsPerCase', maxLength: 50, required: 'catchWeight', isNumber: true },
  packType: { label: 'PackType', maxLength: 50 },
  brand: { label: 'Brand', maxLength: 100 },
  distributor: { label: 'DistributionName', maxLength: 100 },
  distributorNumber: { label: 'DistNumber', maxLength: 50 },
  gtin: { label: 'GTIN', maxLength: 50 },
  mfg: { label: 'MFG', maxLength: 50 },
  mfgNumber: { label: 'MFGNumber', maxLength: 50 },
  upc: { label: 'UPC', maxLength: 50 },
} as const satisfies Record<string, Field>;

export type FieldName = keyof typeof table;
export const fields: Readonly<Record<FieldName, Field>> = table;
const names = Object.keys(table) as FieldName[];
export const optionalFields = names.filter((name) => !fields[name].required);

export type Entries = Readonly<Record<FieldName, string> & Record<Switch, boolean>>;

export const firstEntries = (customSKU = ''): Entries => ({
  ...(Object.fromEntries(names.map((name) => [name, ''])) as Record<FieldName, string>),
  customerNumber: customSKU,
  breakableItem: false,
  catchWeight: false,
});

export function isRequired(entries: Entries, name: FieldName): boolean {
  const { required = false } = fields[name];
  return typeof required === 'boolean' ? required : entries[required];
}

export function isEditable(entries: Entries, name: FieldName): boolean {
  const { needs } = fields[name];
  return !needs || entries[needs];
}

/** Where the return key leads; nowhere from the last field. */
export const fieldAfter = (entries: Entries, name: FieldName): FieldName | undefined =>
  names.slice(names.indexOf(name) + 1).find((next) => isEditable(entries, next));

export const withText = (entries: Entries, name: FieldName, typed: string): Entries => ({
  ...entries,
  [name]: fields[name].isNumber ? typedNumber(typed, entries[name]) : typed,
});

/** Unticking a box empties the fields that need it. */
export const toggled = (entries: Entries, box: Switch): Entries => ({
  ...entries,
  ...Object.fromEntries(names.filter((name) => fields[name].needs === box).map((name) => [name, ''])),
  [box]: !entries[box],
});

/** As typed, blanks included. Zero and incomplete numbers count as empty. */
const entryOf = (entries: Entries, name: FieldName): string =>
  fields[name].isNumber && !Number(entries[name]) ? '' : entries[name];

export const isComplete = (entries: Entries): boolean =>
  names.every((name) => !isRequired(entries, name) || entryOf(entries, name) !== '');

/** Without a level: the inventory names its own. The service takes the case price alone as a number. */
export function offCatalogBody(entries: Entries): OffCatalogItemBody {
  const entry = (name: FieldName) => entryOf(entries, name);
  return {
    productId: -1,
    customSKU: entry('customerNumber'),
    productDescription: entry('productName'),
    packDescription: entry('packType'),
    unitOfMeasure: entry('uom'),
    casePrice: Number(entry('price')),
    distributorName: entry('distributor'),
    sku: entry('distributorNumber'),
    gtin: entry('gtin'),
    manufacturerSKU: entry('mfgNumber'),
    manufacturerName: entry('mfg'),
    brandName: entry('brand'),
    upc: entry('upc'),
    catchWeight: entries.catchWeight ? 1 : 0,
    averageWeight: entry('averageWeight') || 0,
    classificationId: null,
    classificationIds: [],
    customClassificationIds: [],
    splitUnitOfMeasure: entry('breakUOM'),
    eachPrice: entry('breakPrice'),
    splitMinimum: entries.breakableItem ? 1 : 0,
    unitsPerCase: entry('unitsPerCase'),
  };
}
