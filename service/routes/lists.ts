import { HTTPException } from 'hono/http-exception';

import type {
  DefaultQuantities,
  ItemPlace,
  ListChange,
  NewList,
  ShoppingListAssignment,
  ShoppingListProduct,
} from '#/api/lists';
import type { CartItem, ProductListRequest } from '#/api/products';

import { Area, visitOf } from '../area';
import { addOrderable, quantitiesOf } from '../model/cart';
import { addList, listInfoOf, listOf, listsOf } from '../model/lists';
import { AccountIds, accountsNamed, offerOf, offersFor, productOf } from '../model/offers';
import { rowOf } from '../model/rows';
import { passesFilter } from '../model/search';
import type { ListItem, ShoppingList, Visit } from '../model/site';
import { demoLists } from '../seeds/lists';

// Shopping lists, their items, and their way into the cart.

const path = '/catalog/v1/api/shoppinglist';

export const lists: Area = (app, { world }) => {
  world.seed(demoLists);

  app.get(path, (c) => {
    const productId = c.req.query('productId');
    return c.json(
      listsOf(visitOf(c)).map((list) => ({
        ...listInfoOf(list),
        selected: productId ? itemOf(list, productId) !== undefined : undefined,
      })),
    );
  });

  app.post(path, async (c) => {
    const visit = visitOf(c);
    const { name, private: isPrivate } = await c.req.json<NewList>();
    refuseNameInUse(visit, name);
    return c.json(listInfoOf(addList(visit.site, { name, isPrivate, owner: visit.user })));
  });

  app.put(path, async (c) => {
    const visit = visitOf(c);
    const { productListId, name, description, private: isPrivate } = await c.req.json<ListChange>();
    const list = listOf(visit, productListId);
    refuseNameInUse(visit, name, list);
    // Only its owner sees a private list: it must not vanish for the one who made it so.
    const owner = isPrivate ? visit.user : list.owner;
    Object.assign(list, { name, description, isPrivate, owner, editedAt: new Date() });
    return c.json(listInfoOf(list));
  });

  app.delete(path, (c) => {
    const visit = visitOf(c);
    const list = listOf(visit, c.req.query('shoppingListId'));
    visit.site.lists = visit.site.lists.filter((other) => other !== list);
    return c.json({});
  });

  app.post(`${path}/duplicateShoppingList`, (c) => {
    const visit = visitOf(c);
    const { name: original, description, isPrivate, items } = listOf(visit, c.req.query('shoppingListId'));
    let name = `${original} copy`;
    for (let number = 2; isInUse(visit, name); number++) name = `${original} copy ${number}`;
    const copy = addList(visit.site, { name, description, isPrivate, owner: visit.user });
    copy.items = items.map((item) => ({ ...item }));
    return c.json(listInfoOf(copy));
  });

  app.post('/catalog/v1/api/productList', async (c) => {
    const visit = visitOf(c);
    const asked = await c.req.json<ProductListRequest>();
    const rows = linesOf(visit, listOf(visit, asked.productListId), asked.selectedAccountIds)
      .filter(passesFilter(visit.site, asked))
      .sort((one, other) => one.product.id - other.product.id) // the app must not count on the sequence
      .map((line): ShoppingListProduct => ({
        ...rowOf(visit, line),
        shoppingListCaseQuantity: line.cases,
        shoppingListEachQuantity: line.eaches,
        sequence: line.sequence,
      }));
    return c.json(rows);
  });

  app.put('/catalog/v1/api/updateSequence', async (c) => {
    changeItems(visitOf(c), await c.req.json<ItemPlace[]>(), ({ sequence }) => ({ sequence }));
    return c.json({});
  });

  app.put(`${path}/updateDefaultQuantities`, async (c) => {
    changeItems(visitOf(c), await c.req.json<DefaultQuantities[]>(), (entry) =>
      quantitiesOf(entry.caseQuantity, entry.eachQuantity),
    );
    return c.json({});
  });

  app.post(`${path}/manageProduct`, async (c) => {
    const body = await c.req.json<ShoppingListAssignment>();
    const visit = visitOf(c, body.unitId);
    const product = productOf(visit.site, body.productId);
    // All are looked up first: a refused request changes nothing.
    const left = body.removedShoppingListIds.map((id) => listOf(visit, id));
    const joined = body.addedShoppingListDetails.map((entry) => ({
      list: listOf(visit, entry.productListId),
      quantities: quantitiesOf(entry.caseQuantity, entry.eachQuantity),
    }));
    for (const list of left) {
      list.items = list.items.filter((item) => item.product.id !== product.id);
      list.editedAt = new Date();
    }
    for (const { list, quantities } of joined) {
      const held = itemOf(list, product.id);
      const sequence = Math.max(0, ...list.items.map((item) => item.sequence)) + 1;
      if (held) Object.assign(held, quantities);
      else list.items.push({ product, ...quantities, sequence });
      list.editedAt = new Date();
    }
    return c.json({});
  });

  app.post('/order/v1/api/cart/addShoppingListToCart', async (c) => {
    const visit = visitOf(c);
    const { shoppingListId, shoppingListMultiplyFactor } = c.req.query();
    const { selectedAccountIds } = await c.req.json<{ selectedAccountIds: AccountIds }>();
    const lines = linesOf(visit, listOf(visit, shoppingListId), selectedAccountIds);
    return c.json(addOrderable(visit, lines, Number(shoppingListMultiplyFactor)));
  });

  app.post('/order/v1/api/cart/addShoppingListItems', async (c) => {
    const visit = visitOf(c);
    const lines = (await c.req.json<CartItem[]>()).map((item) => ({
      ...offerOf(visit.site, item),
      ...quantitiesOf(item.caseQuantity, item.eachQuantity),
    }));
    return c.json(addOrderable(visit, lines));
  });
};

const itemOf = (list: ShoppingList, productId: ItemPlace['productId']) =>
  list.items.find(({ product }) => product.id === Number(productId));

/** An item for each of the accounts that sells its product. */
function linesOf({ site }: Visit, list: ShoppingList, accountIds: AccountIds) {
  const accounts = accountsNamed(site, accountIds);
  return list.items.flatMap((item) =>
    offersFor(item.product, accounts).map((offer) => ({ ...item, ...offer })),
  );
}

function changeItems<Entry extends Omit<ItemPlace, 'sequence'>>(
  visit: Visit,
  entries: readonly Entry[],
  changesOf: (entry: Entry) => Partial<ListItem>,
): void {
  for (const entry of entries) {
    const list = listOf(visit, entry.productListId);
    Object.assign(itemOf(list, entry.productId) ?? {}, changesOf(entry));
    list.editedAt = new Date();
  }
}

const isInUse = (visit: Visit, name: string, but?: ShoppingList) =>
  listsOf(visit).some((list) => list !== but && list.name.toLowerCase() === name.toLowerCase());

function refuseNameInUse(visit: Visit, name: string, but?: ShoppingList): void {
  if (isInUse(visit, name, but))
    throw new HTTPException(400, { message: 'A list of this name exists already.' });
}
