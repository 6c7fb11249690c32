import type { PermissionName } from '#/session/rights';

/** What the right pane shows: the rings, ALL LOCATIONS, Unassigned, or a location, area or place. */
export type Shown = 'overview' | 'all' | 'unassigned' | 'level';
export type AddEntry = 'level' | 'unassignedItems' | 'offCatalogItem';

type May = (right: PermissionName) => boolean;

export function offersAddNew(shown: Shown, may: May): boolean {
  const [levels, list] = [may('MANAGE_CLASSIFICATIONS_FOR_UNIT_LEVEL'), may('MANAGE_INVENTORY_LIST')];
  return shown === 'overview' ? levels && list : levels || list || may('MANAGE_OFF_CATALOG_ITEMS');
}

/** Can be empty although the button is offered. */
export function addEntries(shown: Shown, may: May): AddEntry[] {
  const list = may('MANAGE_INVENTORY_LIST');
  const entries = [
    shown !== 'unassigned' && list && may('MANAGE_CLASSIFICATIONS_FOR_UNIT_LEVEL') && 'level',
    shown === 'level' && list && 'unassignedItems',
    (shown === 'level' || shown === 'unassigned') && may('MANAGE_OFF_CATALOG_ITEMS') && 'offCatalogItem',
  ] as const;
  return entries.filter((entry) => entry !== false);
}
