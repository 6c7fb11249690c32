import type { Context, Hono } from 'hono';
import { HTTPException } from 'hono/http-exception';

import type { DemoData, Unit } from './demo';
import type { Asker, Tokens } from './tokens';

// What every file of routes is written with.

/** Adds the routes of one area. What the area alone remembers lives in its function. */
export type Area = (app: App, shared: DemoData & { tokens: Tokens }) => void;

export type Env = { Variables: { asker: Asker } };
export type App = Hono<Env>;

/** The unit that the request names in `unitId`, or the one that the asker works for. */
export function unitOf(c: Context<Env>, named = c.req.query('unitId')): Unit {
  const { user, unit } = c.var.asker;
  const asked = named ? user.units.find(({ id }) => String(id) === named) : unit;
  if (!asked)
    throw new HTTPException(403, { message: named ? `No right to unit ${named}` : 'No unit is chosen' });
  return asked;
}
