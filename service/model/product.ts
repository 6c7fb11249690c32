import type { ProductRebate } from '#/api/products';

export type Product = Traits & {
  id: number;
  sku: string;
  name: string;
  brand: string | null;
  maker: string | null;
  /** A leaf of the category tree. */
  categoryId: number;
  pack: string;
  /** What one each holds. */
  size: string;
  unitsPerCase: number;
  /** Eaches are sold too. */
  splittable: boolean;
  /** Of a pound where there is an `averageWeight`. */
  casePrice: number | null;
  eachPrice: number | null;
  /** Pounds a case; only a catch weight has it. */
  averageWeight: number | null;
  /** An EAN-13. */
  barcode: string | null;
  /** The name of a file in service/pictures. */
  picture: string | null;
  /** The level of the inventory where a kitchen keeps it. "" is Unassigned; with null it is not in the inventory. */
  place: string | null;
  /** Which accounts sell it; "own" is an off-catalog item. */
  range: 'groceries' | 'produce' | 'both' | 'own';
  /** It has no trait that the cart, the checkout or a row would show. */
  isPlain: boolean;
};

export type Traits = {
  attributes?: readonly Attribute[];
  status?: Status;
  rebate?: ProductRebate;
  nutrition?: Nutrition;
  /** The details page has nothing to tell. */
  withoutDetails?: true;
  /** It is not orderable, and this is why. */
  refusal?: string;
  /** Cases are taken; this is why eaches are not. */
  eachRefusal?: string;
  /** Orderable, but its quantity in the cart cannot be changed. */
  locked?: true;
  /** Product ids. An empty list: replaced, and nothing is offered. */
  replacedBy?: readonly number[];
  substitutes?: readonly number[];
  /** The distributor has few cases, and more in some days. */
  lowStock?: { cases: number; laterCases: number; inDays: number };
  runningOut?: true;
  needsNote?: true;
  specialOrder?: true;
  /** It is paid from the budget "Disposables", which is overspent. */
  overBudget?: true;
  /** Of a quantity; 3 without it. */
  digits?: number;
  /** More levels of the inventory that hold it. */
  alsoIn?: readonly string[];
  /** The unit's own number of an off-catalog item. */
  customerNumber?: string;
  /** Where they are not "CS" and "EA". */
  caseUnit?: string;
  eachUnit?: string;
};

export type Attribute = { id: number; name: string; picture: string; isActive: boolean };
export type Status = { id: number; name: string; picture: string };

export type Nutrition = {
  serving: string;
  /** Label, amount, share of the daily value. */
  values: readonly (readonly [string, string, string])[];
  ingredients: string;
  allergens: readonly string[];
  diet?: string;
  preparation?: readonly string[];
};

/** Adds the check digit to twelve digits. */
export function ean13(digits: string): string {
  const sum = [...digits].reduce((total, digit, index) => total + Number(digit) * (index % 2 ? 3 : 1), 0);
  return `${digits}${(10 - (sum % 10)) % 10}`;
}
