import type { PermissionName } from '#/session/rights';

import { addEntries, offersAddNew } from './addMenu';

const levels = 'MANAGE_CLASSIFICATIONS_FOR_UNIT_LEVEL';
const list = 'MANAGE_INVENTORY_LIST';
const offCatalog = 'MANAGE_OFF_CATALOG_ITEMS';

// In the overview, with ALL LOCATIONS, in Unassigned and in a level. null is no button; '' a menu with only Cancel.
test.each<{ rights: PermissionName[]; menus: (string | null)[] }>([
  {
    rights: [levels, list, offCatalog],
    menus: ['level', 'level', 'offCatalogItem', 'level unassignedItems offCatalogItem'],
  },
  { rights: [levels], menus: [null, '', '', ''] },
  { rights: [list], menus: [null, '', '', 'unassignedItems'] },
  { rights: [offCatalog], menus: [null, '', 'offCatalogItem', 'offCatalogItem'] },
  { rights: ['TAKE_INVENTORY'], menus: [null, null, null, null] },
])('the add menu of a user with $rights', ({ rights, menus }) => {
  const may = (right: PermissionName) => rights.includes(right);
  const places = ['overview', 'all', 'unassigned', 'level'] as const;
  expect(places.map((shown) => (offersAddNew(shown, may) ? addEntries(shown, may).join(' ') : null))).toEqual(
    menus,
  );
});
