import type { Id } from '#/api/endpoint';

import type { Account } from '../demo';
import { catalogOf, categories, Category, products, sells } from './catalog';
import type { Product } from './product';
import type { Site } from './site';

// Order guides and catalogs: trees over the products that an account sells.

export type TreeNode = {
  id: number;
  name: string;
  children: TreeNode[];
  /** Those at and below the node. */
  products: Product[];
  /** It says that it has children, and has none. */
  claimsChildren?: true;
};

export type Guide = { id: number; root: TreeNode };

const leaf = (id: number, name: string, held: Product[]): TreeNode => ({
  id,
  name,
  children: [],
  products: held,
});

const branch = (id: number, name: string, children: TreeNode[]): TreeNode => ({
  id,
  name,
  children,
  products: children.flatMap((child) => child.products),
});

/** The categories that hold any of the products. */
function treeOf(level: readonly Category[], held: readonly Product[]): TreeNode[] {
  const nodes = level.map(({ id, name, children }) =>
    children.length > 0
      ? branch(id, name, treeOf(children, held))
      : leaf(
          id,
          name,
          held.filter(({ categoryId }) => categoryId === id),
        ),
  );
  return nodes.filter((node) => node.products.length > 0);
}

const soldBy = ({ unit }: Site, account: Account) => catalogOf(unit).filter((one) => sells(account, one));

/** The ids of roots lie far above those of categories. */
const rootId = (account: Account, number: number) => account.id * 1000 + number;

export const catalogTreeOf = (site: Site, account: Account): TreeNode =>
  branch(rootId(account, 0), `${account.name} catalog`, treeOf(categories, soldBy(site, account)));

/** The produce distributor has a catalog only. */
export function guidesOf(site: Site, account: Account): Guide[] {
  if (account.range === 'produce' || account.range === 'own') return [];
  const byHand = new Set<Product>(Object.values(products));
  const sold = soldBy(site, account);
  const usual = sold.filter((one) => byHand.has(one));
  const { milk, eggs, butter, yogurt, oats, oatDrink } = products;
  const roots = [
    branch(rootId(account, 1), 'Main order guide', [
      ...treeOf(categories, usual),
      leaf(901, 'Other brands', sold.filter((one) => !byHand.has(one)).slice(0, 75)),
      leaf(902, 'Seasonal specials', []),
      { ...leaf(903, 'Coming soon', []), claimsChildren: true },
    ]),
    branch(rootId(account, 2), 'Breakfast guide', [
      leaf(911, 'From the cooler', [milk, eggs, butter, yogurt]),
      leaf(912, 'From the pantry', [oats, oatDrink]),
    ]),
  ];
  return roots.map((root) => ({ id: root.id, root }));
}

function findNode(node: TreeNode, id: number): TreeNode | undefined {
  if (node.id === id) return node;
  return node.children.map((child) => findNode(child, id)).find(Boolean);
}

type Named = { orderGuideId?: Id | null; treeNodeId?: Id };

/** In one of the account's guides; without a guide, in its catalog. */
export function nodeNamed(site: Site, account: Account, { orderGuideId, treeNodeId }: Named) {
  const root = orderGuideId
    ? guidesOf(site, account).find(({ id }) => id === Number(orderGuideId))?.root
    : catalogTreeOf(site, account);
  return root && findNode(root, Number(treeNodeId));
}
