/*
 * Checks titles alone first, then runs stored hits through `inSearchOrder` and `searchGroups` in
 * that sequence, as grouping relies on rows of one level being adjacent. Each result is flattened
 * to a string of titles and sequence numbers.
 */
import type { Hit } from '#/offline/hits';

import { HitOrder, inSearchOrder, pathTitle, searchGroups } from './searchGroups';

/**
 * Id paths have two leading parts that name paths lack. For 32 seen from 12, the split id path has
 * "12" at position 3, and 3 - 2 drops one name: "Dairy>Top shelf".
 */
const levels: Record<number, [names: string | null, ids: string | null]> = {
  0: [null, null],
  12: ['Cooler', '/1/7/12/'],
  22: ['Cooler>Dairy', '/1/7/12/22/'],
  32: ['Cooler>Dairy>Top shelf', '/1/7/12/22/32/'],
  42: ['Cooler>Beer', '/1/7/12/42/'],
};

function hit(classificationId: number, sequenceNumber = 1): Hit {
  const [classificationNameHierarchy, classificationIdHierarchy] = levels[classificationId]!;
  const productId = sequenceNumber;
  return {
    productId,
    classificationId,
    sequenceNumber,
    classificationNameHierarchy,
    classificationIdHierarchy,
  };
}

test.each([
  { name: 'from the whole unit', of: 32, from: null, title: 'Cooler>Dairy>Top shelf' },
  { name: 'from its location', of: 32, from: 12, title: 'Dairy>Top shelf' },
  { name: 'from its area', of: 32, from: 22, title: 'Top shelf' },
  { name: 'from a level that is not on its path', of: 32, from: 2, title: 'Cooler>Dairy>Top shelf' },
  { name: 'without a path', of: 0, from: 12, title: 'Unassigned' },
])('the title $name', ({ of, from, title }) => expect(pathTitle(hit(of), from)).toBe(title));

/**
 * Level 22 comes first, out of sequence and split up, so moving, sorting and gathering all show.
 */
const stored = [hit(22, 3), hit(32), hit(12), hit(42, 2), hit(22, 1)];

test.each<[HitOrder, number | null, string]>([
  ['firstGroupLast', null, 'Cooler 1 Cooler>Beer 2 Cooler>Dairy 1 3 Cooler>Dairy>Top shelf 1'],
  ['firstGroupLast', 12, 'Dairy>Top shelf 1 Items 1 Beer 2 Dairy 1 3'],
  ['ownGroupLast', 12, 'Beer 2 Dairy 1 3 Dairy>Top shelf 1 Items 1'],
])('%s in level %s', (order, levelId, listed) => {
  const lines = searchGroups(inSearchOrder(stored, levelId, order), levelId);
  expect(lines.map((line) => ('title' in line ? line.title : line.row.sequenceNumber)).join(' ')).toBe(
    listed,
  );
  // Row numbers run on across groups, skipping titles.
  expect(lines.flatMap((line) => ('index' in line ? line.index : []))).toEqual([0, 1, 2, 3, 4]);
  // Three hits share product 1, so keys must also depend on the level.
  expect(new Set(lines.map(({ key }) => key)).size).toBe(lines.length);
});
