import type { Hit } from '#/offline/hits';
import { placeInLevel } from '#/offline/products';
import { placeKey } from '#/offline/unsent';
import { titled, translate } from '#/texts';

// The hits of a search, grouped by the level that holds them. `levelId` is the searched level; null is the whole unit.

/** Where a product lies, seen from the searched level. The id path begins "/enterprise/unit/", the name path does not. */
export function pathTitle(row: Hit, levelId: number | null): string {
  const path = row.classificationNameHierarchy;
  if (!path) return translate('Unassigned');
  if (!levelId || !row.classificationIdHierarchy) return path;
  const position = row.classificationIdHierarchy.split('/').indexOf(String(levelId));
  return path
    .split('>')
    .slice(position - 2)
    .join('>');
}

/** `sequence` makes no groups; the others say which group of a level's search comes last. */
export type HitOrder = 'sequence' | 'firstGroupLast' | 'ownGroupLast';

/** Takes the hits as they are stored. The groups of the whole unit are sorted by title. */
export function inSearchOrder(hits: readonly Hit[], levelId: number | null, order: HitOrder): Hit[] {
  const bySequence = (some: readonly Hit[]) =>
    [...some].sort((one, other) => placeInLevel(one) - placeInLevel(other));
  if (order === 'sequence') return bySequence(hits);

  const byLevel = new Map<number, { title: string; isOwn: boolean; hits: Hit[] }>();
  for (const hit of hits) {
    const { classificationId: id } = hit;
    if (!byLevel.has(id))
      byLevel.set(id, { title: pathTitle(hit, levelId), isOwn: id === levelId, hits: [] });
    byLevel.get(id)?.hits.push(hit);
  }
  const groups = [...byLevel.values()];
  if (levelId !== null && order === 'firstGroupLast') groups.push(...groups.splice(0, 1));
  else
    groups.sort(
      (one, other) => Number(one.isOwn) - Number(other.isOwn) || one.title.localeCompare(other.title),
    );
  return groups.flatMap((group) => bySequence(group.hits));
}

/** One line of the flat list: a group's title with its first row, or a row with its number across all groups. */
export type SearchLine<Row> = { key: string; row: Row } & ({ title: string } | { index: number });

/** Takes the rows in their search order. The searched level's own group is called "Items". */
export function searchGroups<Row extends Hit>(
  rows: readonly Row[],
  levelId: number | null,
): SearchLine<Row>[] {
  return rows.flatMap((row, index): SearchLine<Row>[] => {
    const line = { key: placeKey(row), row, index };
    const { classificationId: id } = row;
    if (rows[index - 1]?.classificationId === id) return [line];
    const title = id === levelId ? titled('items') : pathTitle(row, levelId);
    return [{ key: `level ${id}`, row, title }, line];
  });
}

/** Where the row of that number stands among the lines; -1 when it is not listed. */
export const lineOfRow = <Row>(lines: readonly SearchLine<Row>[], index: number): number =>
  lines.findIndex((line) => 'index' in line && line.index === index);
