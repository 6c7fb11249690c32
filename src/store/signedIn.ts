import type { Id } from '#/api/endpoint';
import type { LoginInfo } from '#/api/signIn';

import { asRecord } from './read';
import { RootState, store, useAppSelector } from './store';

// For whom the app works: the chosen unit, and what the service told of the user and the enterprise at the sign-in.

/** null before a unit is chosen, and after a sign-out. In a query it matches no row. */
export const unitIdOf = ({ inventoryReducer }: RootState = store.getState()): number | null =>
  inventoryReducer.selectedUnit?.unitId ?? null;

export const loginInfoOf = ({ signInReducer }: RootState = store.getState()): LoginInfo | null =>
  asRecord(signInReducer.loginInfo, 'username');

/** For screens: they open only once there is a unit. */
export const useUnitId = () => useAppSelector(unitIdOf) as number;
export const useLoginInfo = () => useAppSelector(loginInfoOf);

// Unit ids come as numbers and as texts, depending on the record.

export const sameUnit = (one: Id | null | undefined, other: Id | null | undefined): boolean =>
  one != null && other != null && String(one) === String(other);

/** The unit id of a user who works for several units: one of them is to be chosen. */
export const servesSeveral = (unitId: Id | null | undefined): boolean => sameUnit(unitId, 0);

/** Whether the user still works for the unit that a request was made for. */
export const isCurrentUnit = (unitId: Id): boolean => sameUnit(unitIdOf(), unitId);
