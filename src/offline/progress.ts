import type { LocationRow } from '#/store/inventory';

// How far the count has come, for the boxes and rings of the homes and for the cards.

type Counted = Pick<LocationRow, 'productProgressCurrent' | 'productProgressTarget'>;

/** A level without any products is complete too. */
export const isComplete = (level: Counted): boolean =>
  (level.productProgressCurrent ?? 0) === (level.productProgressTarget ?? 0);

/** How many are done, and the total. */
type Progress = { done: number; all: number };

/** Over a unit's locations. */
export function progressOf(locations: readonly Counted[]): { items: Progress; locations: Progress } {
  const sum = (field: keyof Counted) => locations.reduce((total, one) => total + (one[field] ?? 0), 0);
  return {
    items: { done: sum('productProgressCurrent'), all: sum('productProgressTarget') },
    locations: { done: locations.filter(isComplete).length, all: locations.length },
  };
}
