import type { Route } from '@playwright/test';

import { App, expect, fail, loader } from './app';

// What a bad network or a careless service can give a screen in place of its data.

const failures: Record<string, (route: Route) => Promise<void>> = {
  'no answer': (route) => route.abort('timedout'),
  '500': fail,
  'an HTML page': (route) => route.fulfill({ contentType: 'text/html', body: '<html>Guest network</html>' }),
};

type Screen = {
  /** The screen's main request. */
  address: string | RegExp;
  /** Opens the screen, and leaves it so that `open` works again. */
  open: () => Promise<void>;
  leave: () => Promise<void>;
  /** What the screen says when there is nothing to list. A failure must not say it. */
  emptyText?: string | RegExp;
  /** What it says of a failure. */
  failureText?: string | RegExp;
  /** The fields that the service always sends. Ids count among them by themselves. */
  required?: string[];
};

/** A failure is said and leaves no loader; with null in every optional field the screen still renders. */
export async function expectSurvivesBadReplies(app: App, screen: Screen): Promise<void> {
  const { address, open, leave, emptyText, failureText = /something went wrong/i, required = [] } = screen;
  async function openWith(answer: (route: Route) => Promise<void>, check: () => Promise<void>) {
    const answered = new Promise((resolve) => {
      void app.network.route(address, (route) => answer(route).then(resolve));
    });
    await open();
    await answered;
    await expect(loader(app)).toHaveCount(0);
    await check();
    await app.network.unroute(address);
    await leave();
  }

  for (const [name, answer] of Object.entries(failures))
    await openWith(answer, async () => {
      await expect(app.text(failureText).first(), name).toBeVisible();
      if (emptyText) await expect(app.text(emptyText), name).toHaveCount(0);
    });

  const faults: string[] = [];
  app.page.on('console', (message) => {
    if (message.type() === 'error' && /Error/.test(message.text())) faults.push(message.text());
  });
  await openWith(
    async (route) => route.fulfill({ json: nulled(await (await route.fetch()).json(), required) }),
    async () => {
      await expect(app.text(/\b(null|undefined|NaN|Invalid Date)\b/)).toHaveCount(0);
      expect(faults, 'faults in rendering').toEqual([]);
    },
  );
}

/** Lists of records stay, so that their rows are tried too. */
function nulled(value: unknown, required: string[]): unknown {
  if (Array.isArray(value)) return value.map((row) => nulled(row, required));
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(
    Object.entries(value).map(([name, field]) => {
      const stays = required.includes(name) || /^id$|Id$/.test(name) || Array.isArray(field);
      return [name, stays ? nulled(field, required) : null];
    }),
  );
}
