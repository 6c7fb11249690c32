import { HTTPException } from 'hono/http-exception';

import type {
  CloseInventoryBody,
  CloseInventoryInfo,
  InventoryScheduleBody,
  InventorySummary,
} from '#/api/inventory';

import { Area, unitOf, visitOf } from '../area';
import type { Unit } from '../demo';
import { daysFromNow, isoText } from '../model/format';
import { inventoryOf, weekOf } from '../model/inventory';
import { keyOf } from '../model/inventoryData';

// When a unit's inventory was last closed, when the next one is due, and the closing itself.

export const inventoryClosing: Area = (app) => {
  const summaries = new Map<number, InventorySummary>();

  function summaryOf(unit: Unit): InventorySummary {
    const summary = summaries.get(unit.id) ?? firstSummary(unit);
    summaries.set(unit.id, summary);
    return summary;
  }

  app.get('/company/v1/api/companies/summaries/:unitId', (c) =>
    c.json(summaryOf(unitOf(c, c.req.param('unitId')))),
  );

  app.post('/inventory/v1/api/inventory/inventorySchedule/:unitId', async (c) => {
    const summary = summaryOf(unitOf(c, c.req.param('unitId')));
    summary.schedule = {
      ...(await c.req.json<InventoryScheduleBody>()),
      createdOn: new Date().toISOString(),
    };
    return c.json({});
  });

  app.get('/inventory/v1/api/inventory/closeInventoryInfo', (c) => {
    const warns = Boolean(unitOf(c).hasWeeksToClose);
    return c.json<CloseInventoryInfo>({
      showCloseInventoryWarning: warns,
      closeInventoryCinfirmationMessage: warns
        ? 'Earlier fiscal weeks have not been closed. Please certify this inventory, and say when it was taken.'
        : null,
    });
  });

  /** The present week's counts become the last closed ones. */
  app.post('/inventory/v1/api/inventory/closeInventory', async (c) => {
    const { unitId, name, certifiedBy, inventoryTakenOn } = await c.req.json<CloseInventoryBody>();
    const { site } = visitOf(c, unitId);
    if (!name || (site.unit.hasWeeksToClose && !certifiedBy))
      throw new HTTPException(400, { message: 'A name is missing' });
    const inventory = inventoryOf(site);
    const counts = weekOf(inventory);
    for (const article of inventory.articles) {
      const counted = counts.get(keyOf(article));
      article.lastClosedCaseInvCount = counted?.caseInventoryCount ?? null;
      article.lastClosedEachInvCount = counted?.eachInventoryCount ?? null;
    }
    counts.clear();
    summaryOf(site.unit).inventoryDateTime = inventoryTakenOn;
    return c.json({});
  });
};

function firstSummary({ isNeverClosed }: Unit): InventorySummary {
  if (isNeverClosed) return { inventoryStatus: 1, inventoryDateTime: null, schedule: null };
  const closed = isoText(daysFromNow(-6));
  return {
    inventoryStatus: 1,
    inventoryDateTime: closed,
    schedule: {
      scheduleDate: isoText(daysFromNow(1)),
      createdOn: closed,
      frequency: 7,
      frequencyType: 1,
      repeatDayOfWeek: 0,
    },
  };
}
