import type { UnknownAction } from '@reduxjs/toolkit';

import type { LevelProduct, LocationRow } from './inventory';

// A path down a tree, kept as a list of levels: the last one is on the screen. Every step gives a new list.

export const push = <Level>(levels: readonly Level[], level: Level): Level[] => [...levels, level];

/** Without the last level; an empty list stays empty. */
export const pop = <Level>(levels: readonly Level[]): Level[] => levels.slice(0, -1);

/** The levels that are open below a location. */
export type LocationStack = {
  /** Depth of the level on the screen: 0 for the areas of the selected location. */
  currentIndex: number;
  /** The row of each level that was opened to reach the next. */
  selectedClassification: LocationRow[];

  // The app reads none of these: screens query the device's database.
  heirarchyData: LocationRow[][];
  /** A level's first page of products. */
  productData: LevelProduct[][];
  /** All its products, for the totals. */
  fullProductData: LevelProduct[][];
};

export const noLevels: LocationStack = {
  currentIndex: 0,
  heirarchyData: [],
  selectedClassification: [],
  productData: [],
  fullProductData: [],
};

type OpenLevels = { classificationHeirarchy: LocationStack };

/** A case that changes the open levels and nothing else. */
export const onLevels =
  <Payload>(
    change: (levels: LocationStack, payload: Payload, action: UnknownAction) => Partial<LocationStack>,
  ) =>
  ({ classificationHeirarchy: levels }: OpenLevels, payload: Payload, action: UnknownAction): OpenLevels => ({
    classificationHeirarchy: { ...levels, ...change(levels, payload, action) },
  });
