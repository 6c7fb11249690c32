import { addUpdateItemsToCart } from '#/store/orderGuideActions';
import { store } from '#/store/store';

import { unitIds } from '../service/demo';
import { products } from '../service/model/catalog';

/** Puts so many cases of each product into the cart of Harbour Grill, whose user is signed in. */
export async function fillCart(cases: Partial<Record<keyof typeof products, number>>): Promise<void> {
  const lines = Object.entries(cases).map(([name, caseQuantity]) => ({
    accountId: 7001,
    productId: products[name as keyof typeof products].id,
    caseQuantity,
    eachQuantity: 0,
  }));
  await store.dispatch(addUpdateItemsToCart(unitIds.grill, lines));
}
