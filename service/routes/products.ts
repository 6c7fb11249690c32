import type { Context } from 'hono';

import type {
  BarCodeMapping,
  ProductDetail,
  ProductListRequest,
  SubstituteOptionsRequest,
} from '#/api/products';

import { approverVisitOf, Area, Env, pageOf, visitOf } from '../area';
import { ownAccountOf } from '../demo';
import { cartLineOf, totalOf } from '../model/cart';
import { catalogOf } from '../model/catalog';
import { formattedDate, isoText, money, pictureUrl, stateName } from '../model/format';
import { nodeNamed } from '../model/guides';
import { listOf, listsOf } from '../model/lists';
import { accountsNamed, offersFor, offersOf, productOf } from '../model/offers';
import { newestFirst, statusOf } from '../model/orders';
import type { Product } from '../model/product';
import { factsOf, rowOf } from '../model/rows';
import { assignBarcode, facetsOf, hasBarcode, matchesProduct, passesFilter } from '../model/search';
import type { Offer, Visit } from '../model/site';

// Listing, searching and filtering products, their details, and what may be ordered in their place.

export const productLists: Area = (app) => {
  app.post('/catalog/v1/api/productList/paged', async (c) => {
    const visit = approverVisitOf(c);
    const { site } = visit;
    const asked = await c.req.json<ProductListRequest>();
    const page = pageOf(c, offersAsked(visit, asked).filter(passesFilter(site, asked)));
    const receipt = site.receipts.find(({ id }) => id === Number(asked.receiptId));
    const content = page.content.map((offer) => ({
      ...rowOf(visit, offer),
      barCodeSearch: Boolean(asked.searchText) && hasBarcode(site, offer.product, asked.searchText ?? ''),
      inReceipt: receipt?.lines.some(({ product }) => product.id === offer.product.id),
    }));
    return c.json({ ...page, content });
  });

  app.post('/catalog/v1/api/findproductfilters', async (c) => {
    const visit = approverVisitOf(c);
    return c.json(facetsOf(visit, offersAsked(visit, await c.req.json<ProductListRequest>())));
  });

  app.get('/catalog/v1/api/productDetail', (c) => {
    const visit = visitOf(c);
    const product = productOf(visit.site, c.req.query('productId') ?? '');
    const [account] = accountsNamed(visit.site, c.req.query('accountId'));
    const inCart = account && cartLineOf(visit.site, { account, product });
    const pictures = [
      product.picture,
      ...(product.nutrition ? (product.attributes ?? []) : []).map((one) => one.picture),
    ];
    return c.json<ProductDetail>({
      ...factsOf(product),
      imageUrls: pictures.map((name) => name && pictureUrl(visit, name)),
      cartQuantity: inCart && { cartCaseQuantity: inCart.cases, cartEachQuantity: inCart.eaches },
      extendedProductShoppingList: listsHolding(visit, product),
      orderHistory: historyOf(visit, product, account?.id),
    });
  });

  app.delete('/catalog/v1/api/shoppinglist/deleteItem', (c) => {
    const list = listOf(visitOf(c), c.req.query('shoppingListId'));
    list.items = list.items.filter(({ product }) => product.id !== Number(c.req.query('productId')));
    list.editedAt = new Date();
    return c.json({});
  });

  async function options(c: Context<Env>, kind: 'replacedBy' | 'substitutes') {
    const visit = visitOf(c);
    const { productId, selectedAccountIds } = await c.req.json<SubstituteOptionsRequest>();
    const accounts = accountsNamed(visit.site, selectedAccountIds);
    const offers = (productOf(visit.site, productId)[kind] ?? []).flatMap((id) =>
      offersFor(productOf(visit.site, id), accounts),
    );
    return c.json(
      pageOf(
        c,
        offers.map((offer) => rowOf(visit, offer)),
      ),
    );
  }
  app.post('/catalog/v1/api/shoppinglist/replacementOptions', (c) => options(c, 'replacedBy'));
  app.post('/catalog/v1/api/productSubstitution/replacementOptions', (c) => options(c, 'substitutes'));

  app.post('/catalog/v1/api/product/associateBarCode', async (c) => {
    const { unitId, sku, barCode } = await c.req.json<BarCodeMapping>();
    const { site } = visitOf(c, unitId);
    const product = [...catalogOf(site.unit), ...site.ownProducts].find((one) => one.sku === sku);
    if (!product) return c.json({ message: `There is no product ${sku}` }, 400);
    assignBarcode(site, product, barCode);
    return c.json({});
  });
};

/** The rows of a list, before its filter. */
function offersAsked(visit: Visit, asked: ProductListRequest): Offer[] {
  const { site } = visit;
  const accounts = accountsNamed(site, asked.selectedAccountIds);
  const ofProducts = (some: readonly Product[]) => some.flatMap((product) => offersFor(product, accounts));
  const hidden = asked.forcedShowOffCatalogProducts ? [ownAccountOf(site.unit)] : [];
  const byKind = {
    ORDER_GUIDE: () =>
      accounts.flatMap((account) =>
        (nodeNamed(site, account, asked)?.products ?? []).map((product) => ({ account, product })),
      ),
    SHOPPING_LIST: () => ofProducts(listOf(visit, asked.productListId).items.map(({ product }) => product)),
    PREVIOUS_ORDER: () =>
      offersOf(site, asked.selectedAccountIds).filter(({ product }) =>
        asked.productIds?.includes(product.id),
      ),
    FIND_PRODUCT: () =>
      offersOf(
        site,
        [...accounts, ...hidden].map(({ id }) => id),
      ),
  };
  return byKind[asked.mappingType ?? 'FIND_PRODUCT']().filter(
    ({ product }) =>
      matchesProduct(site, product, asked.searchText) && !(asked.orderableProductsOnly && product.refusal),
  );
}

const listsHolding = (visit: Visit, { id }: Product) =>
  listsOf(visit).flatMap((list) =>
    list.items
      .filter(({ product }) => product.id === id)
      .map(({ cases, eaches }) => ({
        templateId: list.id,
        name: list.name,
        totalRows: list.items.length,
        defaultCaseQty: cases,
        defaultEachQty: eaches,
        productId: id,
      })),
  );

const historyOf = (visit: Visit, { id }: Product, accountId: number | undefined) =>
  newestFirst(visit.site.orders)
    .filter(({ account, stage }) => account.id === accountId && (stage === 'sent' || stage === 'confirmed'))
    .flatMap((order) =>
      order.lines
        .filter(({ product }) => product.id === id)
        .map((line) => ({
          dateTimeCreated: isoText(order.createdAt),
          dateTimeCreatedFormatted: formattedDate(order.createdAt),
          caseQtyOrdered: line.cases,
          eachQtyOrdered: line.eaches,
          totalProductPriceFormatted: money(visit, totalOf([line])),
          orderStatusName: stateName(visit, statusOf(visit.site, order).name),
        })),
    );
