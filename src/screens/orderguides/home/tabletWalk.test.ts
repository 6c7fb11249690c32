/*
 * Runs lists of steps through walkReducer and checks the position they end in. A case gives the
 * expected breadcrumb, the title of the right pane and the highlighted node; leaving out the last
 * two means that there must be none. The small tree below has a branch that goes deeper, one of
 * leaves and one that is empty.
 */
import type { CategoryTreeNode } from '#/api/orderGuides';

import { breadcrumbOf, emptyWalk, walkReducer, WalkStep } from './tabletWalk';

let lastId = 0;
/**
 * An empty childNodes still sets hasChildren, which is how Hollow claims children it lacks. Inner
 * calls run first, so Cheese gets id 1 and Dairy 2.
 */
const node = (treeNodeName: string, childNodes?: CategoryTreeNode[]): CategoryTreeNode => ({
  treeNodeId: ++lastId,
  treeNodeName,
  hasChildren: childNodes !== undefined,
  childNodes: childNodes ?? null,
});
/**
 * Kept in constants because openNode looks for the very object among the level's nodes; an equal
 * copy would be ignored.
 */
const dairy = node('Dairy', [node('Cheese')]);
const fresh = node('Fresh', [dairy]);
const bread = node('Bread', [node('Rolls')]);
const hollow = node('Hollow', []);

const guide = { distributionCenterId: 1, accountId: 1, treeNodeId: 100, orderGuideName: 'Guide' };
const choose = (...top: CategoryTreeNode[]): WalkStep[] => [
  { type: 'chooseGuide', guide, centreName: 'Centre' },
  { type: 'showTree', tree: [node('Root', top)] },
];
const deep = choose(fresh, bread, hollow);
/**
 * Neither node has anything below it, so the guide opens in the right pane and levels stays empty.
 */
const flat = choose(node('Eggs'), hollow);
const open = (opened: CategoryTreeNode): WalkStep => ({ type: 'openNode', node: opened });
const returnTo = (level: number): WalkStep => ({ type: 'returnTo', level });

test.each<[name: string, steps: WalkStep[], way: string, pane?: string, highlighted?: CategoryTreeNode]>([
  ['a guide of leaves opens beside the centres', flat, 'Centre', 'Guide'],
  ['its breadcrumb entry has no level', [...flat, returnTo(1)], 'Centre', 'Guide'],
  ["its centre's name stays", [...flat, { type: 'toggleCentre', key: 'other' }], 'Centre', 'Guide'],
  ['an empty tree changes nothing', [deep[0]!, { type: 'showTree', tree: [] }], 'Centre'],
  ['a node of leaves opens beside its level', [...deep, open(bread)], 'Centre/Guide', 'Bread', bread],
  [
    'pressed again, it loses only its highlight',
    [...deep, open(bread), open(bread)],
    'Centre/Guide',
    'Bread',
  ],
  ['a node that claims children', [...deep, open(bread), open(hollow)], 'Centre/Guide', undefined, hollow],
  ['a deeper level closes the right pane', [...deep, open(bread), open(fresh)], 'Centre/Guide/Fresh'],
  ['back to a level', [...deep, open(fresh), open(dairy), returnTo(1)], 'Centre/Guide'],
  [
    'an entry beyond the levels',
    [...deep, open(fresh), open(dairy), returnTo(3)],
    'Centre/Guide/Fresh',
    'Dairy',
    dairy,
  ],
])('%s', (...[, steps, way, pane, highlighted]) => {
  const walk = steps.reduce(walkReducer, emptyWalk);
  expect(
    breadcrumbOf(walk)
      .map(({ orderGuideName }) => orderGuideName)
      .join('/'),
  ).toBe(way);
  expect(walk.rightPane?.treeNodeName).toBe(pane);
  expect(walk.highlightedId).toBe(highlighted?.treeNodeId ?? null);
});
