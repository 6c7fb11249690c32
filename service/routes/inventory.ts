import { Context } from 'hono';
import { HTTPException } from 'hono/http-exception';

import type { Id } from '#/api/endpoint';
import type {
  ClassificationBody,
  ClassificationReply,
  CountedRow,
  FiscalWeek,
  InventoryProductPage,
  LocationNode,
  MoveProductRow,
  OffCatalogItemBody,
  ProductPlace,
  UpsyncRow,
} from '#/api/inventory';

import { weeksOf } from '../model/fiscalWeeks';
import { Area, Env, pageOf, unitOf, visitOf } from '../area';
import { sum } from '../model/format';
import { addOwnProduct, inventoryOf, inventoryRowOf, levelOf, stock, weekOf } from '../model/inventory';
import { Article, Counts, Inventory, keyOf, Level, notCounted, placed } from '../model/inventoryData';
import { productOf } from '../model/offers';

// The inventory of each unit: its locations, the products in them, and the counts, which belong to a fiscal week.

/** The unit's inventory, with the counts of the week that the request names. */
function asked(c: Context<Env>, unitId?: Id, week: unknown = c.req.query('fiscalInventoryId')) {
  const visit = visitOf(c, unitId);
  const held = inventoryOf(visit.site);
  return { ...held, visit, held, counts: weekOf(held, week) };
}

export const inventory: Area = (app) => {
  // Products and counts

  app.post('/inventory/v1/api/inventory/productsWithAccounts', async (c) => {
    const { visit, articles, counts } = asked(c);
    const { selectedAccountIds } = await c.req.json<{ selectedAccountIds: number[] }>();
    const { content, last, number } = pageOf(c, articles.filter(isSoldTo(selectedAccountIds)));
    return c.json<InventoryProductPage>({
      content: content.map((article) => inventoryRowOf(visit, article, counts.get(keyOf(article)))),
      last,
      number,
    });
  });

  app.post('/inventory/v1/api/inventory/updateInventory', async (c) => {
    const { articles, counts } = asked(c);
    const known = new Map(articles.map((article) => [keyOf(article), article]));
    const reply: CountedRow[] = [];
    for (const { productId, classificationId, sequence, ...sent } of await c.req.json<UpsyncRow[]>()) {
      const article = known.get(keyOf({ productId, classificationId }));
      if (!article) continue; // deleted or moved meanwhile
      const { caseInventoryCount, eachInventoryCount } = sent;
      counts.set(keyOf(article), { caseInventoryCount, eachInventoryCount });
      article.sequenceNumber = sequence;
      reply.push({ productId, classificationId, caseInventoryCount, eachInventoryCount });
    }
    return c.json(reply);
  });

  app.post('/inventory/v1/api/inventory/offlineInventoryTaken', (c) => c.json({}));

  const remove = ({ held }: { held: Inventory }, places: readonly ProductPlace[]) => {
    const gone = new Set(places.map(keyOf));
    held.articles = held.articles.filter((article) => !gone.has(keyOf(article)));
    for (const counts of held.weeks.values()) gone.forEach((key) => counts.delete(key));
  };
  app.delete('/inventory/v1/api/inventory/deleteInventoryItem', async (c) => {
    remove(asked(c), [await c.req.json<ProductPlace>()]);
    return c.json({});
  });
  app.delete('/inventory/v1/api/inventory/deleteInventoryItems', async (c) => {
    remove(asked(c), await c.req.json<ProductPlace[]>());
    return c.json({});
  });

  /**
   * The target gains the quantities, and the source keeps the rest. Only when the source goes do other weeks change: they
   * move the counts that they have. Unassigned takes a row with all its counts; rows that name no week move whole.
   */
  app.post('/inventory/v1/api/inventory/moveInventoryItem', async (c) => {
    const { visit, held, counts } = asked(c);
    const target = levelOf(held, c.req.query('targetClassificationId'));
    const rows = await c.req.json<MoveProductRow[]>();
    const known = new Set(held.articles.map(keyOf));
    const missing = rows.find((row) => !known.has(keyOf(row)));
    if (missing)
      throw new HTTPException(400, { message: `Item ${missing.productId} is no longer in this location` });

    for (const row of rows.filter(({ classificationId }) => classificationId !== target.id)) {
      const there = keyOf(stock(visit.site, productOf(visit.site, row.productId), target.id));
      const source = counts.get(keyOf(row)) ?? notCounted;
      const rest = combine(source, row, (count, quantity) => count && Math.max(0, sum([count, -quantity])));
      const isEmptied = !rest.caseInventoryCount && !rest.eachInventoryCount;
      const goes = isEmptied || target.id === 0 || !('fiscalInventoryId' in row);
      for (const week of goes ? held.weeks.values() : [counts]) {
        const coming = week === counts && target.id !== 0 ? row : (week.get(keyOf(row)) ?? notCounted);
        week.set(
          there,
          combine(week.get(there) ?? notCounted, coming, (count, quantity) => sum([count ?? 0, quantity])),
        );
      }
      if (goes) remove({ held }, [row]);
      else counts.set(keyOf(row), rest);
    }
    return c.json({});
  });

  app.post('/catalog/v1/api/addoffCatalogItem/:unitId', async (c) => {
    const { visit, held } = asked(c, c.req.param('unitId'));
    const item = await c.req.json<OffCatalogItemBody>();
    const level = levelOf(held, item.classificationId ?? 0);
    Object.assign(stock(visit.site, addOwnProduct(visit.site, item), level.id), {
      distributorName: item.distributorName || null,
      gtin: item.gtin || null,
      upc: item.upc || null,
    });
    return c.json({});
  });

  // Locations, areas and places

  app.post('/company/v1/api/companies/unitLocationSummaryUsingAccounts', async (c) => {
    const body = await c.req.json<{
      unitId: number;
      selectedAccountIds: number[];
      fiscalInventoryId: number | null;
    }>();
    const { unit, levels, articles, counts } = asked(c, body.unitId, body.fiscalInventoryId);
    const found = new Map<number, Article[]>(levels.map(({ id }) => [id, []]));
    for (const article of articles.filter(isSoldTo(body.selectedAccountIds)))
      found.get(article.classificationId)?.push(article);
    return c.json(treeOf(levels, found, counts, unit.enterprise.countsByWeight));
  });

  const path = '/company/v1/api/companies/unitlocation/location';

  app.post(path, async (c) => {
    const { unit, levels } = asked(c);
    const body = await c.req.json<ClassificationBody>();
    const parent = levels.find(({ id }) => id === body.parentClassificationId);
    if (parent) parent.isLeaf = false;
    // Above the ids of the enterprise and the unit, which stand in the paths too.
    const id = Math.max(unit.id, ...levels.map((level) => level.id)) + 1;
    const level: Level = {
      id,
      name: body.classificationName,
      parentId: parent?.id ?? null,
      sequence: Number(body.classificationSequence),
      isLeaf: true,
    };
    levels.push(level);
    return c.json(replyOf(level));
  });

  app.put(path, async (c) => {
    const body = await c.req.json<ClassificationBody>();
    const { held } = asked(c);
    const level = levelOf(held, body.classificationId);
    level.name = body.classificationName;
    level.sequence = Number(body.classificationSequence);
    for (const article of held.articles)
      if (article.classificationIdHierarchy?.split('/').includes(String(level.id)))
        Object.assign(
          article,
          placed(held, levelOf(held, article.classificationId), article.sequenceNumber ?? 0),
        );
    return c.json(replyOf(level));
  });

  /** Takes everything below the level along, levels and products. */
  app.delete(path, (c) => {
    const { held } = asked(c);
    const gone = new Set([levelOf(held, c.req.query('classificationId')).id]);
    for (const { id, parentId } of held.levels) if (parentId !== null && gone.has(parentId)) gone.add(id);
    held.levels = held.levels.filter(({ id }) => !gone.has(id));
    held.articles = held.articles.filter(({ classificationId }) => !gone.has(classificationId));
    return c.json({});
  });

  // Weeks

  app.get('/inventory/v1/api/inventory/fiscalWeekDates', (c) => {
    const isWanted = ({ inventoryStatus }: FiscalWeek) =>
      c.req.query('skipClosedWeeks') !== 'true' || inventoryStatus === 'OPEN';
    return c.json(weeksOf(unitOf(c)).filter(isWanted));
  });
};

/** Cases with cases and eaches with eaches. Without a quantity the count stays. */
function combine(
  counts: Counts,
  quantities: Counts,
  rule: (count: number | null, quantity: number) => number | null,
): Counts {
  const of = (column: keyof Counts) =>
    quantities[column] === null ? counts[column] : rule(counts[column], quantities[column]);
  return { caseInventoryCount: of('caseInventoryCount'), eachInventoryCount: of('eachInventoryCount') };
}

const isSoldTo = (selectedIds: readonly Id[]) => (article: Article) =>
  selectedIds.map(Number).includes(article.accountId);

const replyOf = ({ id, name, sequence }: Level): ClassificationReply => ({
  classificationId: id,
  classificationName: name,
  classificationSequence: sequence,
});

/** The totals of a level cover everything below it. */
function treeOf(
  levels: readonly Level[],
  articles: ReadonlyMap<number, readonly Article[]>,
  counts: ReadonlyMap<string, Counts>,
  /** The counts of catch-weight products are weights already. */
  countsByWeight: boolean,
  parentId: number | null = null,
): LocationNode[] {
  const siblings = levels.filter((level) => level.parentId === parentId);
  return siblings
    .sort((one, other) => one.sequence - other.sequence)
    .map(({ id, name, sequence, isLeaf }) => {
      const children = isLeaf ? null : treeOf(levels, articles, counts, countsByWeight, id);
      const own = (articles.get(id) ?? []).map((article) => ({
        ...article,
        ...(counts.get(keyOf(article)) ?? notCounted),
      }));
      const isCounted = (row: Counts) => row.caseInventoryCount !== null || row.eachInventoryCount !== null;
      const total = (ownPart: (row: Article) => number, part: (node: LocationNode) => number) =>
        own.reduce((all, row) => all + ownPart(row), 0) +
        (children ?? []).reduce((all, node) => all + part(node), 0);
      return {
        classificationId: id,
        classificationName: name,
        sequence,
        inventoryStatus: 1,
        itemsCost: total(
          (row) =>
            ((row.caseInventoryCount ?? 0) * (row.casePrice ?? 0) +
              (row.eachInventoryCount ?? 0) * (row.eachPrice ?? 0)) *
            (row.catchWeight && !countsByWeight ? Number(row.averageWeight) : 1),
          (node) => node.itemsCost,
        ),
        itemsCount: total(
          (row) => (row.caseInventoryCount ?? 0) + (row.eachInventoryCount ?? 0),
          (node) => node.itemsCount,
        ),
        productProgressCurrent: total(
          (row) => Number(isCounted(row)),
          (node) => node.productProgressCurrent,
        ),
        productProgressTarget: total(
          () => 1,
          (node) => node.productProgressTarget,
        ),
        childClassificationCount: children?.length ?? 0,
        children,
      };
    });
}
