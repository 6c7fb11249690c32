/*
 * Keeps a site's shopping lists: makes them, finds them for a visitor and puts them in the form
 * that the API answers with. New lists go into `site.lists`, and lookups for a visit read them
 * through `listsOf`, so another user's private list is as good as absent.
 */
import { HTTPException } from 'hono/http-exception';

import type { Id } from '#/api/endpoint';
import type { ShoppingListInfo } from '#/api/lists';

import { isoText } from './format';
import type { Product } from './product';
import { nextId, ShoppingList, Site, Visit } from './site';

/** A line as demo states write it: `[products.eggs, 2]`. */
export type ShortLine = readonly [product: Product, cases: number, eaches?: number];

type NewList = Pick<ShoppingList, 'name' | 'owner'> & Partial<Omit<ShoppingList, 'id' | 'items'>>;

export function addList(site: Site, fields: NewList, lines: readonly ShortLine[] = []): ShoppingList {
  // The order of the properties matters: `fields` replaces the defaults, while `id` and `items`
  // come after it and cannot be replaced.
  const list: ShoppingList = {
    description: null,
    isPrivate: false,
    createdAt: new Date(),
    editedAt: null,
    disabled: false,
    ...fields,
    id: nextId(site, 'list'),
    items: lines.map(([product, cases, eaches = 0], index) => ({
      product,
      cases,
      eaches,
      sequence: index + 1,
    })),
  };
  site.lists.push(list);
  return list;
}

/** Those that the asker may see. */
export const listsOf = ({ site, user }: Visit) =>
  site.lists.filter(({ isPrivate, owner }) => !isPrivate || owner.username === user.username);

export function listOf(visit: Visit, id: Id | undefined): ShoppingList {
  // The id may come as text, hence `Number`. An undefined one becomes NaN, which equals no id, so
  // it ends in the 404 too.
  const list = listsOf(visit).find((one) => one.id === Number(id));
  if (!list) throw new HTTPException(404, { message: `There is no list ${id}` });
  return list;
}

export const listInfoOf = (list: ShoppingList): ShoppingListInfo => ({
  productListId: list.id,
  productListName: list.name,
  productListDescription: list.description,
  templateItemCount: list.items.length,
  disableCartQuantity: list.disabled,
  isPrivate: list.isPrivate,
  createdBy: list.owner.fullName,
  datetimeCreated: isoText(list.createdAt),
  editedOn: list.editedAt && isoText(list.editedAt),
});
