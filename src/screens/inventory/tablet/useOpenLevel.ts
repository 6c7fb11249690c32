import { useState } from 'react';

import { openDb } from '#/offline/db';
import { useStored } from '#/offline/useStored';
import { fetchAllLocationData, fetchLocation, pathTo } from '#/offline/locations';
import type { LocationRow } from '#/store/inventory';
import { useUnitId } from '#/store/signedIn';

import { childKindOf, useLevelPath } from '../levels/useLevelPath';
import type { Shown } from './addMenu';

/** What the right pane has open, with the names and totals that the device holds now. */
export function useOpenLevel() {
  const unitId = useUnitId();
  const levels =
    useStored(async () => (unitId === null ? [] : fetchAllLocationData(openDb(), unitId)), [unitId]) ?? [];
  const opened = useLevelPath();
  const [isAll, setIsAll] = useState(false);
  const [ownItemsOf, showOwnItemsOf] = useState<number | null>(null);
  const [visit, setVisit] = useState(0);

  const find = (id: number) => levels.find(({ classificationId }) => classificationId === id);
  // A download can take the open level away: then the nearest one above it is open.
  const level = opened.path.flatMap(({ classificationId }) => find(classificationId) ?? []).at(-1) ?? null;
  const path = level ? pathTo(level, levels) : [];
  const id = level?.classificationId ?? null;
  const children = levels
    .filter(({ parentId }) => parentId === id)
    .sort((one, other) => Number(one.sequence) - Number(other.sequence));
  const shown: Shown = level ? (id === 0 ? 'unassigned' : 'level') : isAll ? 'all' : 'overview';
  const showsOwnItems = id !== null && ownItemsOf === id && children.length > 0;

  async function openPath(rows: readonly LocationRow[], withOwnItems = false) {
    if (!(await opened.openPath(rows))) return;
    setIsAll(false);
    showOwnItemsOf(withOwnItems ? (rows.at(-1)?.classificationId ?? null) : null);
  }
  async function openLocation(row: LocationRow) {
    await openPath([row]);
    setVisit((visits) => visits + 1);
  }
  function showUnit(all: boolean) {
    opened.leave();
    setIsAll(all);
    setVisit((visits) => visits + 1);
  }

  return {
    shown,
    /** null in the overview and with ALL LOCATIONS. */
    level,
    location: path[0] ?? null,
    /** Without a level, the locations. */
    children,
    childKind: childKindOf(path),
    /** Whether the table lists the level's products, and not what is inside it. */
    showsProducts: level !== null && (showsOwnItems || children.length === 0),
    canGoBack: showsOwnItems || path.length > 1,
    /** Changes with every choice in the locations pane, which resets the right pane. */
    visit,

    openLocation: (row: LocationRow) => void openLocation(row),
    /** Reads it first: the levels above may not know of it yet. */
    openNewLocation: (newId: number) =>
      void fetchLocation(openDb(), newId).then(([row]) => row && openLocation(row)),
    openChild: (row: LocationRow) => void openPath([...path, row]),
    /** To the products of any level. */
    jumpTo(levelId: number) {
      const row = find(levelId);
      if (row) void openPath(pathTo(row, levels), true);
    },
    back() {
      if (showsOwnItems) return showOwnItemsOf(null);
      // More than one step where the stored path ends in levels that are gone.
      opened.path.slice(path.length - 1).forEach(() => opened.up());
    },
    showOwnItems: () => showOwnItemsOf(id),
    showSubLevels: () => showOwnItemsOf(null),
    showAll: () => showUnit(true),
    showOverview: () => showUnit(false),
  };
}
export type OpenLevel = ReturnType<typeof useOpenLevel>;
