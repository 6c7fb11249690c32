import type { Context, Hono } from 'hono';
import { HTTPException } from 'hono/http-exception';

import type { Id } from '#/api/endpoint';

import type { DemoData, Unit } from './demo';
import { waitingFor } from './model/orders';
import type { Visit } from './model/site';
import type { World } from './model/world';
import type { Asker, Tokens } from './tokens';

// What every file of routes is written with.

export type Shared = DemoData & { tokens: Tokens; world: World };

/** Adds the routes of one area. What the area alone remembers lives in its function. */
export type Area = (app: App, shared: Shared) => void;

export type Env = { Variables: { asker: Asker; shared: Shared } };
export type App = Hono<Env>;

/** The unit that the request names in `unitId`, or the one that the asker works for. */
export function unitOf(c: Context<Env>, named: Id | undefined = c.req.query('unitId')): Unit {
  const { user, unit } = c.var.asker;
  const asked = named ? user.units.find(({ id }) => id === Number(named)) : unit;
  if (!asked)
    throw new HTTPException(403, { message: named ? `No right to unit ${named}` : 'No unit is chosen' });
  return asked;
}

const visitTo = (c: Context<Env>, unit: Unit): Visit => ({
  site: c.var.shared.world.siteOf(unit),
  user: c.var.asker.user,
  origin: new URL(c.req.url).origin,
});

/** The site of that unit, as the asker sees it. */
export const visitOf = (c: Context<Env>, named?: Id): Visit => visitTo(c, unitOf(c, named));

/** As `visitOf`, but also for another unit, as long as one of its orders waits for the asker. */
export function approverVisitOf(c: Context<Env>, named: Id | undefined = c.req.query('unitId')): Visit {
  const { units, world } = c.var.shared;
  const unit = units.find(({ id }) => id === Number(named));
  const isAwaited = unit && waitingFor(world.siteOf(unit), c.var.asker.user).length > 0;
  return isAwaited ? visitTo(c, unit) : visitOf(c, named);
}

/** The page that the request names in `page` and `size`; without a size, all rows. */
export function pageOf<Row>(c: Context, rows: readonly Row[]) {
  const [number, size] = [Number(c.req.query('page') ?? 0), Number(c.req.query('size') ?? rows.length)];
  return {
    content: rows.slice(number * size, (number + 1) * size),
    number,
    first: number === 0,
    last: (number + 1) * size >= rows.length,
    totalElements: rows.length,
  };
}
