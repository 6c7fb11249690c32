import type { CategoryTreeNode, CategoryTreeRequest } from '#/api/orderGuides';

import { Category, childrenOf, wholeGuide } from './categories';

// A tablet's position in the category tree: the level in the left pane, and beside it the leaves of one of its nodes.

export type Level = Category & { nodes: readonly CategoryTreeNode[] };

export type Walk = {
  /** The key of the centre whose guides show. */
  expanded: string | null;
  guide: CategoryTreeRequest | null;
  /** Of the guide's centre, kept because another may be expanded meanwhile. */
  centreName: string;
  /** Below the centres; the first is the guide's top level. */
  levels: readonly Level[];
  highlightedId: number | null;
  rightPane: Level | null;
};

export type WalkStep =
  | { type: 'toggleCentre'; key: string }
  | { type: 'chooseGuide'; guide: CategoryTreeRequest; centreName: string }
  | { type: 'showTree'; tree: readonly CategoryTreeNode[] }
  | { type: 'openNode'; node: CategoryTreeNode }
  /** Level 0 is the centres: the same numbers as the breadcrumb's entries. */
  | { type: 'returnTo'; level: number };

export const emptyWalk: Walk = {
  expanded: null,
  guide: null,
  centreName: '',
  levels: [],
  highlightedId: null,
  rightPane: null,
};

export function walkReducer(walk: Walk, step: WalkStep): Walk {
  switch (step.type) {
    case 'toggleCentre':
      return { ...walk, expanded: walk.expanded === step.key ? null : step.key };
    case 'chooseGuide':
      return { ...walk, guide: step.guide, centreName: step.centreName, rightPane: null };
    case 'showTree':
      return walk.guide && step.tree[0]
        ? open(walk, { ...wholeGuide(walk.guide), nodes: childrenOf(step.tree[0]) })
        : walk;
    case 'openNode': {
      if (!walk.levels.at(-1)?.nodes.includes(step.node)) return walk; // pressed twice, its level is gone
      const { treeNodeId, treeNodeName } = step.node;
      const highlightedId = walk.highlightedId === treeNodeId ? null : treeNodeId;
      return open({ ...walk, highlightedId }, { treeNodeId, treeNodeName, nodes: childrenOf(step.node) });
    }
    case 'returnTo':
      if (step.level > walk.levels.length) return walk;
      return { ...walk, levels: walk.levels.slice(0, step.level), highlightedId: null, rightPane: null };
  }
}

/** Categories that go deeper still become a level; leaves open beside their parent. */
function open(walk: Walk, level: Level): Walk {
  if (level.nodes.some((node) => node.hasChildren && childrenOf(node).length > 0))
    return { ...walk, levels: [...walk.levels, level], highlightedId: null, rightPane: null };
  return { ...walk, rightPane: level.nodes.length > 0 ? level : null };
}

/** The centre, the levels, and what was passed in the right pane. */
export const breadcrumbOf = (walk: Walk, beside: readonly Category[] = []) => [
  { orderGuideName: walk.centreName },
  ...[...walk.levels, ...beside].map(({ treeNodeName }) => ({ orderGuideName: treeNodeName ?? '' })),
];
