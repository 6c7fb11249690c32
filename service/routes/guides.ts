/*
 * Lists the distribution centres of the selected accounts with their order guides or catalogs, and
 * serves the category tree below a chosen node. Both lists share one function that builds the
 * entry for a centre and lets the caller add its own part. The ids handed out there as
 * catalogCategoryId are those of the root nodes of the trees. Trees come from the model, and only
 * their shape for the reply is made here.
 */
import type { Context } from 'hono';
import { HTTPException } from 'hono/http-exception';

import type { Id } from '#/api/endpoint';
import type { CategoryTreeNode, CategoryTreeRequest, DistributionCenterEntry } from '#/api/orderGuides';

import { Area, Env, visitOf } from '../area';
import type { Account } from '../demo';
import { catalogTreeOf, guidesOf, nodeNamed, TreeNode } from '../model/guides';
import { accountOf, accountsNamed } from '../model/offers';
import type { Site } from '../model/site';
import { lockedCartLine } from '../seeds/guides';

// The distribution centres with their order guides and catalogs, and the category trees of those.

export const guides: Area = (app, { world }) => {
  world.seed(lockedCartLine);

  // Answers with one entry per selected account, so two accounts at the same centre give two
  // entries. The fields from more are spread last and would win over a common field of the same
  // name.
  async function centres(c: Context<Env>, more: (site: Site, account: Account) => object) {
    const { site } = visitOf(c);
    const { selectedAccountIds } = await c.req.json<{ selectedAccountIds: Id[] }>();
    return c.json<DistributionCenterEntry[]>(
      accountsNamed(site, selectedAccountIds).map((account) => ({
        distributionCenterId: account.centerId,
        distributionCenterName: account.center,
        accountId: account.id,
        accountCode: account.code,
        ...more(site, account),
      })),
    );
  }

  app.post('/order/v1/api/orderguide/getOrderGuides', (c) =>
    centres(c, (site, account) => ({
      orderGuides: guidesOf(site, account).map(({ id, root }) => ({
        orderGuideId: id,
        orderGuideName: root.name,
        catalogCategoryId: root.id,
      })),
    })),
  );

  app.post('/catalog/v1/api/catalog/catalogList', (c) =>
    centres(c, (site, account) => {
      const { id, name } = catalogTreeOf(site, account);
      // A unit that may use only order guides still gets its centres, each with an empty list of
      // catalogs.
      return { catalogs: site.unit.orderGuidesOnly ? [] : [{ catalogName: name, catalogCategoryId: id }] };
    }),
  );

  // One handler serves both addresses: the node is found from the account and the request body,
  // and the path plays no part.
  app.on(
    'POST',
    ['/order/v1/api/orderguide/categoryTree', '/catalog/v1/api/catalog/categoryTree'],
    async (c) => {
      const { site } = visitOf(c);
      const asked = await c.req.json<CategoryTreeRequest>();
      const node = nodeNamed(site, accountOf(site, asked.accountId), asked);
      if (!node) throw new HTTPException(404, { message: `There is no category ${asked.treeNodeId}` });
      return c.json([replyOf(node)]);
    },
  );
};

/**
 * Turns a node and everything below it into the reply. A node's claimsChildren, even when false,
 * takes precedence over the real count: with true and no children, the reply says hasChildren
 * beside an empty childNodes.
 */
const replyOf = ({ id, name, children, claimsChildren }: TreeNode): CategoryTreeNode => ({
  treeNodeId: id,
  treeNodeName: name,
  hasChildren: claimsChildren ?? children.length > 0,
  childNodes: children.map(replyOf),
});
