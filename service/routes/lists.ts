import { Area, visitOf } from '../area';
import { addOrderable } from '../model/cart';
import { listInfoOf, listOf, listsOf } from '../model/lists';
import { AccountIds, accountsNamed, offersFor } from '../model/offers';
import { demoLists } from '../seeds/lists';

// Shopping lists.

export const lists: Area = (app, { world }) => {
  world.seed(demoLists);

  app.get('/catalog/v1/api/shoppinglist', (c) => c.json(listsOf(visitOf(c)).map(listInfoOf)));

  app.post('/order/v1/api/cart/addShoppingListToCart', async (c) => {
    const visit = visitOf(c);
    const { shoppingListId, shoppingListMultiplyFactor } = c.req.query();
    const { selectedAccountIds } = await c.req.json<{ selectedAccountIds: AccountIds }>();
    const accounts = accountsNamed(visit.site, selectedAccountIds);
    const lines = listOf(visit, shoppingListId).items.flatMap((item) =>
      offersFor(item.product, accounts).map((offer) => ({ ...item, ...offer })),
    );
    return c.json(addOrderable(visit, lines, Number(shoppingListMultiplyFactor)));
  });
};
