import { Context } from 'hono';
import { HTTPException } from 'hono/http-exception';

import type {
  ClassificationBody,
  ClassificationReply,
  CountedRow,
  FiscalWeek,
  InventoryProductPage,
  InventorySummary,
  LocationNode,
  MoveProductRow,
  OffCatalogItemBody,
  ProductPlace,
  UpsyncRow,
} from '../../src/api/inventory';

import type { Unit } from '../demo';
import { fiscalWeeks } from '../model/fiscalWeeks';
import { Article, inventoryOf, Level, placed } from '../inventoryData';
import { Area, unitOf } from '../area';
import { accountsOf } from './units';

// The inventory of each unit: its locations, the products in them, and the counts, which belong to a fiscal week.

type Counts = Pick<CountedRow, 'caseInventoryCount' | 'eachInventoryCount'>;
type Inventory = { levels: Level[]; articles: Article[]; weeks: Map<string, Map<string, Counts>> };

const notCounted: Counts = { caseInventoryCount: null, eachInventoryCount: null };
const keyOf = ({ productId, classificationId }: ProductPlace) => `${productId}/${classificationId}`;

export const inventory: Area = (app) => {
  const inventories = new Map<number, Inventory>();

  /** Made when the unit is first asked for. */
  function inventoryFor(unit: Unit): Inventory {
    const known = inventories.get(unit.id);
    if (known) return known;
    const { levels, articles } = inventoryOf(unit.inventoryRows);
    const thisWeek = new Map(
      articles.map((article): [string, Counts] => {
        const { caseInventoryCount, eachInventoryCount } = article;
        return [keyOf(article), { caseInventoryCount, eachInventoryCount }];
      }),
    );
    const made: Inventory = { levels, articles, weeks: new Map([[String(presentWeek()), thisWeek]]) };
    inventories.set(unit.id, made);
    return made;
  }

  /** The unit's inventory, with the counts of the week that the request names. */
  function asked(c: Context, unit: Unit, week: unknown = c.req.query('fiscalInventoryId')) {
    const held = inventoryFor(unit);
    const id = String(week || presentWeek());
    const counts = held.weeks.get(id) ?? new Map<string, Counts>();
    held.weeks.set(id, counts);
    return { ...held, held, counts };
  }

  const levelOf = ({ levels }: Inventory, id: unknown): Level => {
    const level = levels.find((one) => String(one.id) === String(id));
    if (!level) throw new HTTPException(400, { message: `There is no location ${id}` });
    return level;
  };

  const lastIn = ({ articles }: Inventory, levelId: number) =>
    Math.max(
      0,
      ...articles.filter((one) => one.classificationId === levelId).map((one) => one.sequenceNumber ?? 0),
    );

  // Products and counts

  app.post('/inventory/v1/api/inventory/productsWithAccounts', async (c) => {
    const unit = unitOf(c);
    const { articles, counts } = asked(c, unit);
    const { selectedAccountIds } = await c.req.json<{ selectedAccountIds: number[] }>();
    const [page, size] = [Number(c.req.query('page')), Number(c.req.query('size') ?? 2000)];
    const found = articles.filter(sellsTo(unit, selectedAccountIds));
    return c.json<InventoryProductPage>({
      content: found.slice(page * size, (page + 1) * size).map(({ account: _account, ...article }) => ({
        ...article,
        ...(counts.get(keyOf(article)) ?? notCounted),
      })),
      last: (page + 1) * size >= found.length,
      number: page,
    });
  });

  app.post('/inventory/v1/api/inventory/updateInventory', async (c) => {
    const { articles, counts } = asked(c, unitOf(c));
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
    remove(asked(c, unitOf(c)), [await c.req.json<ProductPlace>()]);
    return c.json({});
  });
  app.delete('/inventory/v1/api/inventory/deleteInventoryItems', async (c) => {
    remove(asked(c, unitOf(c)), await c.req.json<ProductPlace[]>());
    return c.json({});
  });

  /** What comes along is added to what the target holds already. Other weeks move the counts that they have. */
  app.post('/inventory/v1/api/inventory/moveInventoryItem', async (c) => {
    const { held, counts } = asked(c, unitOf(c));
    const target = levelOf(held, c.req.query('targetClassificationId'));
    for (const row of await c.req.json<MoveProductRow[]>()) {
      const article = held.articles.find((one) => keyOf(one) === keyOf(row));
      if (!article)
        throw new HTTPException(400, { message: `Item ${row.productId} is no longer in this location` });
      if (target.id === article.classificationId) continue;
      const there = { productId: row.productId, classificationId: target.id };
      if (!held.articles.some((one) => keyOf(one) === keyOf(there)))
        held.articles.push({ ...article, ...placed(held.levels, target, lastIn(held, target.id) + 1) });
      for (const week of held.weeks.values()) {
        const before = week.get(keyOf(there)) ?? notCounted;
        const coming = week === counts ? row : (week.get(keyOf(row)) ?? notCounted);
        week.set(keyOf(there), {
          caseInventoryCount: sum(before.caseInventoryCount, coming.caseInventoryCount),
          eachInventoryCount: sum(before.eachInventoryCount, coming.eachInventoryCount),
        });
      }
      remove({ held }, [row]);
    }
    return c.json({});
  });

  app.post('/catalog/v1/api/addoffCatalogItem/:unitId', async (c) => {
    const { held } = asked(c, unitOf(c, c.req.param('unitId')));
    const item = await c.req.json<OffCatalogItemBody>();
    const level = levelOf(held, item.classificationId ?? 0);
    const { splitMinimum, customSKU, ...given } = item;
    held.articles.push({
      ...inventoryOf(1).articles[0]!,
      ...given,
      ...placed(held.levels, level, lastIn(held, level.id) + 1),
      ...notCounted,
      account: null,
      productId: Math.max(900_000, ...held.articles.map(({ productId }) => productId)) + 1,
      sku: given.sku || customSKU,
      catchWeight: Boolean(given.catchWeight),
      averageWeight: given.averageWeight || null,
      splittable: Boolean(splitMinimum),
      eachPrice: Number(given.eachPrice),
      unitsPerCase: Number(given.unitsPerCase),
      productTypeId: 2,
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
    const unit = unitOf(c, String(body.unitId));
    const { levels, articles, counts } = asked(c, unit, body.fiscalInventoryId);
    const found = new Map<number, Article[]>(levels.map(({ id }) => [id, []]));
    for (const article of articles.filter(sellsTo(unit, body.selectedAccountIds)))
      found.get(article.classificationId)?.push(article);
    return c.json(treeOf(levels, found, counts));
  });

  const path = '/company/v1/api/companies/unitlocation/location';

  app.post(path, async (c) => {
    const { levels } = inventoryFor(unitOf(c));
    const body = await c.req.json<ClassificationBody>();
    const parent = levels.find(({ id }) => id === body.parentClassificationId);
    if (parent) parent.isLeaf = false;
    const level: Level = {
      id: Math.max(...levels.map(({ id }) => id)) + 1,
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
    const held = inventoryFor(unitOf(c));
    const level = levelOf(held, body.classificationId);
    level.name = body.classificationName;
    level.sequence = Number(body.classificationSequence);
    for (const article of held.articles)
      if (article.classificationIdHierarchy?.split('/').includes(String(level.id)))
        Object.assign(
          article,
          placed(held.levels, levelOf(held, article.classificationId), article.sequenceNumber ?? 0),
        );
    return c.json(replyOf(level));
  });

  /** Takes everything below the level along, levels and products. */
  app.delete(path, (c) => {
    const held = inventoryFor(unitOf(c));
    const gone = new Set([levelOf(held, c.req.query('classificationId')).id]);
    for (const { id, parentId } of held.levels) if (parentId !== null && gone.has(parentId)) gone.add(id);
    held.levels = held.levels.filter(({ id }) => !gone.has(id));
    held.articles = held.articles.filter(({ classificationId }) => !gone.has(classificationId));
    return c.json({});
  });

  // Summary and weeks

  app.get('/company/v1/api/companies/summaries/:unitId', (c) => {
    unitOf(c, c.req.param('unitId'));
    const day = 86_400_000;
    return c.json<InventorySummary>({
      inventoryStatus: 1,
      inventoryDateTime: new Date(Date.now() - 6 * day).toISOString().slice(0, 19),
      schedule: {
        scheduleDate: new Date(Date.now() + day).toISOString().slice(0, 19),
        createdOn: new Date(Date.now() - 6 * day).toISOString().slice(0, 19),
        frequency: 7,
        frequencyType: 1,
        repeatDayOfWeek: 0,
      },
    });
  });

  app.get('/inventory/v1/api/inventory/fiscalWeekDates', (c) => {
    unitOf(c);
    const isWanted = ({ inventoryStatus }: FiscalWeek) =>
      c.req.query('skipClosedWeeks') !== 'true' || inventoryStatus === 'OPEN';
    return c.json(fiscalWeeks().filter(isWanted));
  });
};

const presentWeek = () => fiscalWeeks()[1]!.fiscalInventoryId;

const sum = (one: number | null, other: number | null) => (one === null ? other : one + (other ?? 0));

/** Own articles belong to the hidden account, the others to the accounts in turn. */
function sellsTo(unit: Unit, selectedIds: readonly number[]) {
  const accounts = accountsOf(unit);
  const own = accounts[accounts.length - 1]!.accountId;
  const chosen = new Set(selectedIds.map(Number));
  return ({ account }: Article) =>
    chosen.has(account === null ? own : accounts[account % (accounts.length - 1)]!.accountId);
}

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
  parentId: number | null = null,
): LocationNode[] {
  const siblings = levels.filter((level) => level.parentId === parentId);
  return siblings
    .sort((one, other) => one.sequence - other.sequence)
    .map(({ id, name, sequence, isLeaf }) => {
      const children = isLeaf ? null : treeOf(levels, articles, counts, id);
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
            (row.caseInventoryCount ?? 0) * (row.casePrice ?? 0) +
            (row.eachInventoryCount ?? 0) * (row.eachPrice ?? 0),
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
