import { store, useAppSelector } from '#/store/store';

export type PermissionName =
  | 'ACCESS_MOBILE_APP_ORDERING_MODULE'
  | 'ACCESS_MOBILE_APP_INVENTORY_MODULE'
  | 'VIEW_INVENTORY_LIST'
  | 'MANAGE_INVENTORY_LIST'
  | 'MANAGE_CLASSIFICATIONS_FOR_UNIT_LEVEL'
  | 'MANAGE_OFF_CATALOG_ITEMS'
  | 'TAKE_INVENTORY'
  | 'CLOSE_INVENTORY'
  | 'APPROVE_WORKFLOWS'
  | 'VIEW_ORDER_GUIDES'
  | 'VIEW_CATALOGS'
  | 'VIEW_PREVIOUS_ORDERS'
  | 'VIEW_TEMPLATE_FOR_UNITS'
  | 'MANAGE_TEMPLATE_FOR_UNITS'
  | 'ORDER_FROM_TEMPLATES'
  | 'ORDER_FROM_ORDER_GUIDE'
  | 'ORDER_FROM_CATALOG'
  | 'SHOW_PRODUCT_REBATES'
  | 'VIEW_BAR_CODES'
  | 'VIEW_RECEIPTS'
  | 'MANAGE_RECEIPTS'
  | 'CLOSE_RECEIPTS';

/** The rights needed to open the inventory. */
export const inventoryRights: readonly PermissionName[] = [
  'ACCESS_MOBILE_APP_INVENTORY_MODULE',
  'VIEW_INVENTORY_LIST',
];

const holds = (permissions: unknown, right: string) =>
  Array.isArray(permissions) && permissions.includes(right.toUpperCase());

/** Whether the signed-in user holds the right at this moment. While rendering, use `useRights`. */
export const hasPermission = (right: PermissionName): boolean =>
  holds(store.getState().dashBoardReducer.userDetails?.permissions, right);

/** The rights check for use while rendering: the component re-renders when the rights change. */
export function useRights(): (right: PermissionName) => boolean {
  const permissions = useAppSelector((state) => state.dashBoardReducer.userDetails?.permissions);
  return (right) => holds(permissions, right);
}
