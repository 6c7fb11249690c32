import type { Id } from '#/api/endpoint';
import type { ShoppingListAssignment, ShoppingListInfo } from '#/api/lists';
import { asNumbers, CartQuantities } from '#/ordering/cartEdits';

type Named = Pick<ShoppingListInfo, 'productListName'>;

export const nameOf = (list: Named) => list.productListName ?? '';

/** By character code in lower case, so "10 Days" stands before "9 Days". */
export const byName = <List extends Named>(lists: readonly List[]) =>
  [...lists].sort((one, other) => {
    const [a, b] = [nameOf(one).toLowerCase(), nameOf(other).toLowerCase()];
    return a < b ? -1 : a > b ? 1 : 0;
  });

export const cleanListName = (typed: string) => typed.replace(/[^A-Za-z0-9 ]/g, '');

type Choice = {
  /** The lists as the service returned them for the product: `selected` on those that hold it. */
  lists: readonly Pick<ShoppingListInfo, 'productListId' | 'selected'>[];
  /** In the order of choosing. */
  chosenIds: readonly Id[];
  quantities: CartQuantities;
};

export const holdingIds = (lists: Choice['lists']) =>
  lists.filter(({ selected }) => selected).map(({ productListId }) => productListId);

/** Puts the product into every chosen list, also one that holds it already, and takes it out of the others. */
export const manageBody = (
  unitId: Id,
  productId: Id,
  { lists, chosenIds, quantities }: Choice,
): ShoppingListAssignment => ({
  unitId,
  productId,
  addedShoppingListDetails: chosenIds.map((productListId) => ({
    productListId,
    productId,
    ...asNumbers(quantities),
  })),
  removedShoppingListIds: holdingIds(lists).filter((id) => !chosenIds.includes(id)),
});
