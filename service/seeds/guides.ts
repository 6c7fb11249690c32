import { unitIds } from '../demo';
import { setInCart } from '../model/cart';
import { products } from '../model/catalog';
import type { Seed } from '../model/world';

/** No counter can put this line into a cart. It lies at the inn, so that the other carts start empty. */
export const lockedCartLine: Seed = (site) => {
  const [account] = site.unit.accounts;
  if (account && site.unit.id === unitIds.inn)
    setInCart(site, { account, product: products.turkey }, { cases: 2, eaches: 0 });
};
