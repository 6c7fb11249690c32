import type { StoreBudgetWorkflow } from '../../src/api/accounts';
import type { ShoppingListInfo } from '../../src/api/lists';
import type { CartSummary } from '../../src/api/orderGuides';
import type { CartAddResult, CartItem } from '../../src/api/products';

import type { Unit } from '../demo';
import { Area, unitOf } from '../area';

// Shopping lists, the cart that they fill, and the budgets that the cart draws on.

type Line = {
  productId: number;
  description: string;
  sku: string;
  price: number;
  quantity: number;
  refusal?: string;
};
type List = { id: number; name: string; isPrivate: boolean; lines: Line[]; disabled?: boolean };

const line = (
  productId: number,
  description: string,
  price: number,
  quantity: number,
  refusal?: string,
): Line => ({
  productId,
  description,
  sku: `SKU-${productId}`,
  price,
  quantity,
  refusal,
});

const demoLists = (): List[] => [
  {
    id: 1,
    name: 'Breakfast basics',
    isPrivate: false,
    lines: [
      line(501, 'Free-range eggs, 15 dozen', 42.5, 2),
      line(502, 'Whole milk 4 L', 5.2, 6),
      line(503, 'Rolled oats 10 kg', 18.9, 1),
    ],
  },
  {
    id: 2,
    name: 'cold store',
    isPrivate: false,
    lines: [
      line(511, 'Salmon fillet, skin on, 5 kg', 96, 1),
      line(512, 'Raspberries, frozen, 2.5 kg', 21.4, 2, 'The distributor has discontinued this item.'),
      line(513, 'Butter, unsalted, 25 x 454 g', 118, 1),
      line(514, 'Prawns 16/20, 10 x 1 kg', 164, 1, 'Not available for this account.'),
    ],
  },
  { id: 3, name: 'Summer terrace', isPrivate: true, lines: [] },
  {
    id: 4,
    name: 'Weekly cleaning',
    isPrivate: false,
    disabled: true,
    lines: [line(521, 'Dishwasher tablets, 100 pieces', 24, 1)],
  },
];

export const ordering: Area = (app) => {
  const lists = demoLists();
  const prices = new Map(
    lists.flatMap(({ lines }) => lines.map(({ productId, price }) => [productId, price])),
  );
  /** Cases by product, for each unit. */
  const carts = new Map<number, Map<number, number>>();

  const cartOf = ({ id }: Unit) => {
    const cart = carts.get(id) ?? new Map<number, number>();
    carts.set(id, cart);
    return cart;
  };
  const add = (cart: Map<number, number>, { productId, caseQuantity }: CartItem, sign: 1 | -1) => {
    const cases = (cart.get(Number(productId)) ?? 0) + sign * caseQuantity;
    if (cases > 0) cart.set(Number(productId), cases);
    else cart.delete(Number(productId));
  };
  const totalOf = (cart: Map<number, number>) =>
    [...cart].reduce((total, [productId, cases]) => total + cases * (prices.get(productId) ?? 0), 0);

  app.get('/order/v1/api/cart/cartsummaryinfo', (c) => {
    const cart = cartOf(unitOf(c));
    return c.json<CartSummary>({ itemCount: cart.size, totalPrice: totalOf(cart) });
  });

  app.get('/order/v1/api/orderWorkflow/storeBudgetWorkflow', (c) => {
    const inCart = totalOf(cartOf(unitOf(c)));
    const budget = (workflowName: string, value: number, spent: number): StoreBudgetWorkflow => {
      const remaining = value - spent - inCart;
      return {
        workflowName,
        remainingBalance: remaining,
        remainingBalancetext: remaining.toLocaleString('en-US', { style: 'currency', currency: 'USD' }),
        ...monthNow(),
        budgetSpent: spent + inCart,
        budgetValue: value,
      };
    };
    return c.json([budget('Food', 12_000, 7_480), budget('Disposables', 900, 1_020)]);
  });

  app.get('/catalog/v1/api/shoppinglist', (c) => {
    unitOf(c);
    return c.json(lists.map(entryOf));
  });

  app.post('/order/v1/api/cart/addShoppingListToCart', (c) => {
    const cart = cartOf(unitOf(c));
    const { shoppingListId, shoppingListMultiplyFactor } = c.req.query();
    const list = lists.find(({ id }) => String(id) === shoppingListId);
    if (!list) return c.json({ message: `No list ${shoppingListId}` }, 404);
    const account = unitOf(c).accounts[0]!;
    const validProducts = list.lines
      .filter(({ refusal }) => !refusal)
      .map(({ productId, quantity }) => ({
        productId,
        accountId: account.id,
        caseQuantity: quantity,
        eachQuantity: 0,
      }));
    for (const item of validProducts)
      add(cart, { ...item, caseQuantity: item.caseQuantity * Number(shoppingListMultiplyFactor) }, 1);
    return c.json<CartAddResult>({
      validProducts,
      invalidProductInfos: list.lines.flatMap(({ description, sku, refusal }) =>
        refusal ? [{ productDescription: description, sku, message: refusal }] : [],
      ),
    });
  });

  app.post('/order/v1/api/cart/removeProductQuantity', async (c) => {
    const cart = cartOf(unitOf(c));
    for (const item of await c.req.json<CartItem[]>()) add(cart, item, -1);
    return c.json({});
  });
};

const entryOf = ({ id, name, isPrivate, lines, disabled = false }: List): ShoppingListInfo => ({
  productListId: id,
  productListName: name,
  productListDescription: null,
  templateItemCount: lines.length,
  disableCartQuantity: disabled,
  isPrivate,
  createdBy: 'Mara Lindqvist',
  datetimeCreated: '2026-02-11T09:30:00',
});

function monthNow(now = new Date()) {
  const text = (date: Date) => date.toISOString().slice(0, 10);
  return {
    startDate: text(new Date(Date.UTC(now.getFullYear(), now.getMonth(), 1))),
    endDate: text(new Date(Date.UTC(now.getFullYear(), now.getMonth() + 1, 0))),
  };
}
