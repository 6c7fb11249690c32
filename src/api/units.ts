import { endpoint, get } from './endpoint';

// The units that the user works for.

/** The unit that the user works for. */
export type Unit = {
  unitId: number;
  unitName: string | null;
  unitCode: string | null;
  noOfAccounts?: number;
};

export type UnitListPage = {
  unitList: { content: Unit[]; last: boolean };
  primaryUnitDetail?: Unit | null;
  /** The stored choice of a primary unit; its id deletes it. */
  prefrenceDetail?: { id: number } | null;
};

/** Not used: the app asks for pages. */
export const getUnits = endpoint(() => get.list<Unit>('GET_UNITS'));

export const getUnitsList = endpoint((page: number, searchText: string) =>
  get.record<UnitListPage>('UNITS_LIST', { page, size: 200, searchText }),
);
