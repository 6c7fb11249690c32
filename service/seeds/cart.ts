import { unitIds } from '../demo';
import { setInCart } from '../model/cart';
import { plainProducts } from '../model/offers';
import type { Seed } from '../model/world';

export const longCart: Seed = (site) => {
  const [account] = site.unit.accounts;
  if (!account || site.unit.id !== unitIds.depot) return;
  for (const [index, product] of plainProducts(site, account, 300).entries())
    setInCart(site, { account, product }, { cases: 1 + (index % 4), eaches: 0 });
};
