import type { Account, Unit, User } from '../demo';
import type { Inventory } from './inventoryData';
import type { Product } from './product';

// Everything that one unit has. The functions that read and change it stand beside this file, by subject.

export type Site = {
  unit: Unit;
  cart: Map<string, CartLine>;
  /** Lines that were taken out of the cart for later. */
  saved: (CartLine & { id: number })[];
  lists: ShoppingList[];
  /** These three stand as they were added, not by date. */
  orders: Order[];
  invoices: Invoice[];
  receipts: Receipt[];
  /** Its off-catalog items. */
  ownProducts: Product[];
  /** The codes that the unit has assigned, by product id. */
  barcodes: Map<number, string[]>;
  /** Made by `inventoryOf` when it is first asked for. */
  inventory?: Inventory;
  lastIds: Map<string, number>;
};

/** One request's view of a site: who asks, and at which address, which the addresses of pictures begin with. */
export type Visit = { site: Site; user: User; origin: string };

/** Counts from the unit's id, so that no id depends on which unit was asked for first. */
export function nextId({ unit, lastIds }: Site, kind: string): number {
  const id = (lastIds.get(kind) ?? unit.id * 10_000) + 1;
  lastIds.set(kind, id);
  return id;
}

export type Person = Pick<User, 'username' | 'fullName'>;
export type Quantities = { cases: number; eaches: number };

/** A product as one account sells it: what names a row everywhere. */
export type Offer = { account: Account; product: Product };

export type CartLine = Offer & Quantities & { note: string | null };

export type ShoppingList = {
  id: number;
  name: string;
  description: string | null;
  /** Only its owner sees it. */
  isPrivate: boolean;
  owner: Person;
  createdAt: Date;
  editedAt: Date | null;
  /** It cannot be put into the cart as a whole. */
  disabled: boolean;
  items: ListItem[];
};
export type ListItem = Quantities & { product: Product; sequence: number };

/** A line of an order or an invoice. A product that no catalog holds has the id 0. */
export type Line = Quantities & { product: Product };
export type OrderLine = Line & {
  note: string | null;
  /** Where the distributor has confirmed something else than was ordered. */
  confirmed?: Quantities & { status: string };
};

export type Order = {
  /** Its tracking number too. */
  id: number;
  account: Account;
  /** As far as the order itself goes; `statusOf` adds what its invoices and receipts say. */
  stage: 'waiting' | 'denied' | 'cancelled' | 'sent' | 'confirmed';
  lines: OrderLine[];
  poNumber: string | null;
  orderedBy: Person;
  createdAt: Date;
  deliveryDate: Date;
  deliveryMethod: string;
  notes: string | null;
  separateInvoices: boolean;
  approval: Approval | null;
  /** The distributor has begun to deliver: it counts as in progress before it has a receipt. */
  isUnderWay?: boolean;
  /** Placed at a checkout. The demo's own orders are part of what the budgets start with. */
  drawsOnBudget?: boolean;
};

export type Approval = {
  /** What a decision names. */
  id: number;
  workflowName: string;
  reason: string | null;
  allowDefer: boolean;
  allowsNotes: boolean;
  /** No change may lift the order above it. */
  limit: number | null;
  /** The user names of those who have passed it on. */
  deferredBy: string[];
};

export type Invoice = {
  id: number;
  number: string;
  account: Account;
  order: Order | null;
  lines: Line[];
  createdAt: Date;
  deliveryDate: Date;
  taxes: { code: string; amount: number }[];
  allowances: number;
  fees: number;
};

export type Receipt = {
  id: number;
  account: Account;
  order: Order | null;
  invoice: Invoice | null;
  lines: ReceiptLine[];
  charges: Charge[];
  poNumber: string | null;
  invoiceNumber: string | null;
  submittedBy: string;
  /** What was entered for one without an order. */
  orderDate?: Date;
  createdAt: Date;
  deliveryDate: Date;
  deliveryNote: string | null;
  /** null while it is in progress. */
  closed: { at: Date; by: Person; receivedBy: string } | null;
  /** Of the whole delivery. */
  rejection: { reason: string | null; note: string | null; photos: Photo[] } | null;
};

export type ReceiptLine = {
  product: Product;
  /** null where the line has no such unit. */
  cases: ReceiptItem | null;
  eaches: ReceiptItem | null;
  temperature: number | null;
  temperatureScale: 'Fahrenheit' | 'Celsius' | null;
  photos: Photo[];
};

export type ReceiptItem = {
  id: number;
  /** What the order or invoice says; null on an item that was added to the receipt. */
  expected: number | null;
  /** null until something is entered. What is rejected is a part of it. */
  received: number | null;
  price: number | null;
  /** Where it is not the receipt's. */
  deliveryDate?: Date;
  rejection: { id: number; quantity: number; reason: string | null; note: string | null } | null;
};

export type Charge = {
  /** 1 tax, 2 freight, 3 discount, 4 a free charge, 5 shipping. */
  typeId: number;
  /** The row of a free charge, from 1; 0 for the others. */
  sequenceNumber: number;
  description: string;
  /** A discount's is positive too. */
  amount: number;
};

export type Photo = { id: number; fileName: string; bytes: Uint8Array };
