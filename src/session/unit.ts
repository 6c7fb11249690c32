import type { Id } from '#/api/endpoint';
import { unitIdOf } from '#/store/signedIn';

// Unit ids come as numbers and as texts, depending on the record.

export const sameUnit = (one: Id | null | undefined, other: Id | null | undefined): boolean =>
  one != null && other != null && String(one) === String(other);

/** The unit id of a user who works for several units: one of them is to be chosen. */
export const servesSeveral = (unitId: Id | null | undefined): boolean => sameUnit(unitId, 0);

/** Whether the user still works for the unit that a request was made for. */
export const isCurrentUnit = (unitId: Id): boolean => sameUnit(unitIdOf(), unitId);
