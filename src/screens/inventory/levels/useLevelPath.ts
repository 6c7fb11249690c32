import { toastFailure } from '#/api/toastFailure';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { skipWhileBusy } from '#/foundation/queue';
import { canOpen } from '#/offline/db';
import type { LocationRow } from '#/store/inventory';
import {
  addSelectedClassification,
  changeClassificationIndex,
  changeSelectedLocation,
  clearClassifcationData,
  removeHeirarchy,
} from '#/store/inventoryActions';
import { store, useAppSelector } from '#/store/store';
import { translate } from '#/texts';

import { withLoader } from '../loader';

/** Unassigned has no name of its own. */
export const nameOf = (level: { classificationName?: string | null }) =>
  level.classificationName || translate('Unassigned');

export type LevelKind = 'location' | 'area' | 'place';

/** What stands in the unit, in a location, and in everything below. */
const kinds = ['location', 'area', 'place'] as const satisfies readonly LevelKind[];

export const childKindOf = (path: readonly LocationRow[]): LevelKind => kinds[Math.min(path.length, 2)]!;

/** Where the user is: a location and what was opened inside it. The store keeps it for all inventory screens. */
export function useLevelPath() {
  const location = useAppSelector(({ inventoryReducer }) => inventoryReducer.selectedLocationObject);
  const inside = useAppSelector(
    ({ inventoryReducer }) => inventoryReducer.classificationHeirarchy.selectedClassification,
  );
  const path = isLevel(location) ? [location, ...inside] : [];
  return {
    path,
    /** null is the whole unit; id 0 is Unassigned. */
    level: path.at(-1) ?? null,
    /** What the children of the level are. */
    childKind: childKindOf(path),
    open,
    openPath,
    up,
    leave,
  };
}

const isLevel = (row: Partial<LocationRow>): row is LocationRow => row.classificationId !== undefined;

const once = skipWhileBusy();

/** Opens a location, or a level inside the open one. False: it can't be read, and the user stays where they were. */
async function open(row: LocationRow): Promise<boolean> {
  const { selectedLocationObject: location, classificationHeirarchy } = store.getState().inventoryReducer;
  if (row.parentId === null || !isLevel(location)) {
    logConsolesOnCrashlytics('Main location oncardPress function called');
    return openPath([row]);
  }
  logConsolesOnCrashlytics('Area/place card click to open child');
  const path = [location, ...classificationHeirarchy.selectedClassification];
  const isOpen = path.at(-1)?.classificationId === row.classificationId; // a second tap on its card
  return isOpen || openPath([...path, row]);
}

/** From a location down to any level inside it. */
async function openPath(rows: readonly LocationRow[]): Promise<boolean> {
  const [location, ...inside] = rows;
  if (!location) return false;
  const isReadable = await once(() => withLoader(() => canOpen(), 300)); // waits for a long write
  if (isReadable === false) toastFailure();
  if (!isReadable) return false;
  // Always from the top: the stored path may be left over from another user.
  store.dispatch(clearClassifcationData());
  store.dispatch(changeSelectedLocation(location));
  for (const row of inside) {
    store.dispatch(addSelectedClassification(row));
    store.dispatch(changeClassificationIndex(true));
  }
  return true;
}

/** One level up; from a location to the whole unit. */
function up() {
  if (!store.getState().inventoryReducer.classificationHeirarchy.selectedClassification.length)
    return leave();
  store.dispatch(changeClassificationIndex(false));
  store.dispatch(removeHeirarchy());
}

/** To the whole unit. */
function leave() {
  store.dispatch(clearClassifcationData());
  store.dispatch(changeSelectedLocation({}));
}
