import { randomUUID } from 'node:crypto';

import { serve } from '@hono/node-server';
import { Hono } from 'hono';
import { HTTPException } from 'hono/http-exception';

import type { App, Area } from './area';
import { bulletins } from './routes/bulletins';
import { demoData } from './demo';
import { demoPages } from './routes/demoPages';
import { guides } from './routes/guides';
import { productLists } from './routes/products';
import { inventory } from './routes/inventory';
import { inventoryClosing } from './routes/inventoryClosing';
import { approvals } from './routes/approvals';
import { cart } from './routes/cart';
import { cartPage } from './routes/cartPage';
import { checkout } from './routes/checkout';
import { lists } from './routes/lists';
import { createWorld } from './model/world';
import { orders } from './routes/orders';
import { pages } from './pages';
import { people } from './routes/people';
import { receipt } from './routes/receipt';
import { receiptClosing } from './routes/receiptClosing';
import { receiving } from './routes/receiving';
import { settings } from './routes/settings';
import { signIn } from './routes/signIn';
import { tokensOf } from './tokens';
import { units } from './routes/units';

// A stand-in of the purchasing platform for development and tests. Its state lives in memory and starts fresh each time.
// It neither fails nor delays on request: tests do that in the browser.

const areas: Area[] = [
  // Ways in, and what every screen asks
  signIn,
  demoPages,
  settings,
  units,
  people,
  bulletins,

  // Inventory
  inventory,
  inventoryClosing,

  // Buying
  guides,
  productLists,
  cart,
  cartPage,
  checkout,
  lists,

  // Orders, approvals and receiving
  orders,
  approvals,
  receiving,
  receipt,
  receiptClosing,
];

type Options = {
  /** Signs the tokens. Who keeps it keeps the sign-ins over a restart. */
  key?: string;
  /** The folder of the browser build. */
  build?: string;
  /** Every demo user's language, in place of their own. */
  language?: string;
};

export function createService({ key = randomUUID(), build, language }: Options = {}): App {
  const data = demoData();
  if (language) for (const user of data.users) user.language = language;
  const tokens = tokensOf(data, key);
  const shared = { ...data, tokens, world: createWorld() };
  const app: App = new Hono();

  // Everything but the ways in wants an access token.
  app.use('/:area{common|company|inventory|catalog|order|user}/*', async (c, next) => {
    c.header('Cache-Control', 'no-store');
    if (!c.req.path.startsWith('/common/api/auth/')) c.set('asker', await tokens.read(c, 'access'));
    c.set('shared', shared);
    await next();
  });

  for (const area of areas) area(app, shared);
  app.all('/:area{common|company|inventory|catalog|order|user}/*', (c) => c.notFound());
  if (build) pages(app, build);

  app.notFound((c) => c.json({ message: `This service knows no ${c.req.method} ${c.req.path}` }, 404));
  app.onError((error, c) => {
    if (error instanceof HTTPException) return error.res ?? c.json({ message: error.message }, error.status);
    if (error instanceof SyntaxError) return c.json({ message: `Not JSON: ${error.message}` }, 400);
    console.error(c.req.method, c.req.path, error);
    return c.json({ message: error.message }, 500);
  });
  return app;
}

/** Port 0 takes any free one. Anybody can sign in here, so only this machine is heard unless `hostname` says otherwise. */
export const listen = (app: App, port = 0, hostname = '127.0.0.1') =>
  new Promise<{ port: number; close: () => Promise<void> }>((resolve, reject) => {
    const server = serve({ fetch: app.fetch, port, hostname }, (address) =>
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
