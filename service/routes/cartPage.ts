/*
 * Builds the cart page and handles line notes and the list of products saved for later. Saved
 * entries live in the site next to its cart and carry their account, product and quantities, so
 * they can go back into the cart without a new lookup. Saving moves a line out of the cart, and
 * the way back adds its quantities and drops the entry. Requests that name a cart line go through
 * lineOf, which refuses what is not in the cart.
 */
import { HTTPException } from 'hono/http-exception';

import type { CartItemNote, CartPageInfo, SavedItem, SavedProduct } from '#/api/cart';

import { Area, visitOf } from '../area';
import { addToCart, cartLineOf, cartLines, setInCart, totalOf } from '../model/cart';
import { hasBareForm } from '../model/checkout';
import { accountsNamed, offerOf } from '../model/offers';
import { rowOf } from '../model/rows';
import { nextId, Site } from '../model/site';
import { longCart } from '../seeds/cart';

// The cart's own page: its lines, their notes, and what is saved for later.

export const cartPage: Area = (app, { world }) => {
  world.seed(longCart);

  app.post('/order/v1/api/cart/getcartpageinfo', (c) => {
    const visit = visitOf(c);
    const ids = c.req.query('selectedAccountIds');
    const lines = cartLines(visit.site, ids);
    // The lines are read again for each account, so that every group holds its own. Groups without
    // lines are dropped in the reply.
    const groups = accountsNamed(visit.site, ids).map((account) => ({
      accountId: account.id,
      accountCode: account.code,
      accountName: account.name,
      distributorName: account.name,
      distributionCenterName: account.center,
      showOrderItemNotes: !hasBareForm(account),
      cartProductInfos: cartLines(visit.site, [account.id]).map((line) => ({
        ...rowOf(visit, line),
        lineItemNotes: line.note,
      })),
    }));
    return c.json<CartPageInfo>({
      itemCount: lines.length,
      totalPrice: totalOf(lines),
      accountCartProductInfo: groups.filter(({ cartProductInfos }) => cartProductInfos.length > 0),
    });
  });

  app.post('/order/v1/api/cart/itemNote', async (c) => {
    const note = await c.req.json<CartItemNote>();
    // Written onto the very line that lineOf returns. An empty note is stored as null.
    lineOf(visitOf(c).site, note).note = note.itemNotes || null;
    return c.json({});
  });

  app.get('/order/v1/api/cart/savedProducts', (c) => {
    const visit = visitOf(c);
    const ids = accountsNamed(visit.site, c.req.query('selectedAccountIds')).map(({ id }) => id);
    const items = visit.site.saved.filter(({ account }) => ids.includes(account.id));
    // Spread after the row, so that these nulls win over any cart quantities in it: a saved
    // product is not in the cart.
    const none = { cartCaseQuantity: null, cartEachQuantity: null };
    return c.json<SavedProduct[]>(
      items.map((item) => ({ ...rowOf(visit, item), ...none, savedItemId: item.id })),
    );
  });

  app.post('/order/v1/api/cart/saveProductForLater', (c) => {
    const { site } = visitOf(c);
    const { accountId = '', productId = '' } = c.req.query();
    const line = lineOf(site, { accountId, productId });
    // Leaves out an older entry for the same account and product, so that saving twice replaces it
    // instead of listing the product twice.
    const others = site.saved.filter(
      ({ account, product }) => account.id !== line.account.id || product.id !== line.product.id,
    );
    // The line is copied before the cart is set to zero below, which keeps its quantities for the
    // way back.
    site.saved = [...others, { ...line, id: nextId(site, 'saved') }];
    setInCart(site, line, { cases: 0, eaches: 0 });
    return c.json({});
  });

  // The request names no unit.
  app.delete('/order/v1/api/cart/deleteSavedProduct/:id', (c) => {
    const id = Number(c.req.param('id'));
    // The unit is read from the id itself: 11010003 / 10,000, rounded down, is 1101. Ids of saved
    // entries must therefore keep their unit number in front of the last four digits.
    const { site } = visitOf(c, Math.floor(id / 10_000));
    site.saved = site.saved.filter((item) => item.id !== id);
    return c.json({});
  });

  app.post('/order/v1/api/cart/saveProductToCart', async (c) => {
    const { site } = visitOf(c);
    const ids = (await c.req.json<SavedItem[]>()).map(({ savedItemId }) => Number(savedItemId));
    // A saved item serves both as the offer and as its quantities. This must run before the filter
    // below removes the items; ids that match nothing are passed over.
    for (const item of site.saved) if (ids.includes(item.id)) addToCart(site, item, item);
    site.saved = site.saved.filter(({ id }) => !ids.includes(id));
    return c.json({});
  });
};

/**
 * Finds the cart line for an account and product, or ends the request with a 400, so that callers
 * need not check for a missing line.
 */
function lineOf(site: Site, named: Parameters<typeof offerOf>[1]) {
  const line = cartLineOf(site, offerOf(site, named));
  if (!line) throw new HTTPException(400, { message: 'This product is not in the cart' });
  return line;
}
