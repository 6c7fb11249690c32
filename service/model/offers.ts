import { HTTPException } from 'hono/http-exception';

import type { Id } from '#/api/endpoint';

import { Account, ownAccountOf } from '../demo';
import { catalogOf, catalogProduct, sells } from './catalog';
import type { Product } from './product';
import type { Offer, Site } from './site';

// Which products a unit can get from which of its accounts.

/** Ids come as numbers, as texts, or in one text with commas. */
export type AccountIds = readonly Id[] | string | null | undefined;

/** The unit's accounts that are named, the hidden one included; without a list, all that the user sees. */
export function accountsNamed({ unit }: Site, ids?: AccountIds): Account[] {
  if (ids === undefined || ids === null) return unit.accounts;
  const named = String(ids).split(',').map(Number);
  return [...unit.accounts, ownAccountOf(unit)].filter(({ id }) => named.includes(id));
}

/** Refuses another unit's with 400. */
export function accountOf(site: Site, id: Id): Account {
  const [account] = accountsNamed(site, [id]);
  if (!account) throw new HTTPException(400, { message: `There is no account ${id}` });
  return account;
}

/** Of the catalog, or an off-catalog item. Refuses an unknown one with 400. */
export function productOf(site: Site, id: Id): Product {
  const product =
    catalogProduct(site.unit, Number(id)) ?? site.ownProducts.find((own) => own.id === Number(id));
  if (!product) throw new HTTPException(400, { message: `There is no product ${id}` });
  return product;
}

/** Refuses with 400 what the account does not sell. */
export function offerOf(site: Site, { accountId, productId }: { accountId: Id; productId: Id }): Offer {
  const [account, product] = [accountOf(site, accountId), productOf(site, productId)];
  if (!sells(account, product))
    throw new HTTPException(400, { message: `${account.name} does not sell ${product.name}` });
  return { account, product };
}

/** One offer for each of the accounts that sells the product. */
export const offersFor = (product: Product, accounts: readonly Account[]): Offer[] =>
  accounts.filter((account) => sells(account, product)).map((account) => ({ account, product }));

/** All that the accounts sell. Off-catalog items come only where the hidden account is named. */
export function offersOf(site: Site, ids?: AccountIds): Offer[] {
  const accounts = accountsNamed(site, ids);
  return [...catalogOf(site.unit), ...site.ownProducts].flatMap((product) => offersFor(product, accounts));
}

/** For demo states: so many products of the account that raise nothing anywhere, after the first `skip`. */
export function plainProducts(
  { unit }: Pick<Site, 'unit'>,
  account: Account,
  count: number,
  skip = 0,
): Product[] {
  const found: Product[] = [];
  for (const product of catalogOf(unit)) {
    if (found.length === skip + count) break;
    if (product.isPlain && sells(account, product)) found.push(product);
  }
  return found.slice(skip);
}
