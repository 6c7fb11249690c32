import { randomUUID } from 'node:crypto';

import { serve } from '@hono/node-server';
import { Context, Hono } from 'hono';
import { cors } from 'hono/cors';
import { HTTPException } from 'hono/http-exception';

import { bulletins } from './bulletins';
import { DemoData, demoData, Unit, User } from './demo';
import { demoPages } from './demoPages';
import { inventory } from './inventory';
import { ordering } from './ordering';
import { orders } from './orders';
import { pages } from './pages';
import { people } from './people';
import { settings } from './settings';
import { signIn } from './signIn';
import { tokensOf, Tokens } from './tokens';
import { units } from './units';

// A stand-in of the purchasing platform for development and tests. Its state lives in memory and starts fresh each time.
// It neither fails nor delays on request: tests do that in the browser.

/** Adds the routes of one area. What the area alone remembers lives in its function. */
export type Area = (app: App, shared: DemoData & { tokens: Tokens }) => void;
const areas: Area[] = [signIn, demoPages, settings, units, bulletins, inventory, ordering, orders, people];

/** Who asks, and for which unit: none while a user of several has not chosen. */
export type Asker = { user: User; unit?: Unit };
type Env = { Variables: { asker: Asker } };
export type App = Hono<Env>;

type Options = {
  /** Signs the tokens. Who keeps it keeps the sign-ins over a restart. */
  key?: string;
  /** The folder of the browser build. */
  build?: string;
};

export function createService({ key = randomUUID(), build }: Options = {}): App {
  const data = demoData();
  const tokens = tokensOf(data, key);
  const app: App = new Hono();

  app.use(
    cors({
      origin: '*',
      allowMethods: ['GET', 'POST', 'PUT', 'DELETE'],
      allowHeaders: [
        'Content-Type',
        'X-Authorization',
        'x-requested-with',
        'applicationName',
        'view-port',
        'deviceType',
        'languageCode',
      ],
    }),
  );

  // Everything but the ways in wants an access token.
  app.use('/:area{common|company|inventory|catalog|order|user}/*', async (c, next) => {
    if (!c.req.path.startsWith('/common/api/auth/')) c.set('asker', await tokens.read(c, 'access'));
    await next();
  });

  for (const area of areas) area(app, { ...data, tokens });
  app.all('/:area{common|company|inventory|catalog|order|user}/*', (c) => c.notFound());
  if (build) pages(app, build);

  app.notFound((c) => c.json({ message: `This service knows no ${c.req.method} ${c.req.path}` }, 404));
  app.onError((error, c) => {
    if (error instanceof HTTPException) return c.json({ message: error.message }, error.status);
    if (error instanceof SyntaxError) return c.json({ message: `Not JSON: ${error.message}` }, 400);
    console.error(c.req.method, c.req.path, error);
    return c.json({ message: error.message }, 500);
  });
  return app;
}

/** The unit that the request names in `unitId`, or the one that the asker works for. */
export function unitOf(c: Context<Env>, named = c.req.query('unitId')): Unit {
  const { user, unit } = c.var.asker;
  const asked = named ? user.units.find(({ id }) => String(id) === named) : unit;
  if (!asked)
    throw new HTTPException(403, { message: named ? `No right to unit ${named}` : 'No unit is chosen' });
  return asked;
}

/** Port 0 takes any free one. */
export const listen = (app: App, port = 0) =>
  new Promise<{ port: number; close: () => Promise<void> }>((resolve, reject) => {
    const server = serve({ fetch: app.fetch, port }, (address) =>
      resolve({
        port: address.port,
        close: () =>
          new Promise((closed) => {
            server.close(() => closed());
            if ('closeAllConnections' in server) server.closeAllConnections(); // browsers keep theirs open
          }),
      }),
    );
    server.once('error', reject);
  });
