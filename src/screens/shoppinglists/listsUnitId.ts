import { asList } from '#/store/read';
import { store } from '#/store/store';

/** The unit whose lists and items can be requested: none while it has no accounts. */
export function listsUnitId() {
  const { dashBoardReducer, inventoryReducer } = store.getState();
  return asList(dashBoardReducer.accounts).length > 0 ? inventoryReducer.selectedUnit?.unitId : undefined;
}
