import type { OrderHistoryPage } from '#/api/orders';

import { App, expect, fail, holdBack, loader, test } from './app';
import { expectSurvivesBadReplies } from './badReplies';
import { cards, cart, failure, openHistory, openOrder, pages, search } from './orders';
import { hears } from './speech';
import { expectUsable } from './usable';

/** Page and text of every request of the list. */
function asked(app: App): string[] {
  const all: string[] = [];
  app.network.on('request', (request) => {
    if (!request.url().includes('/order-invoice')) return;
    all.push(
      `${new URL(request.url()).searchParams.get('page')} ${request.postDataJSON().searchText ?? ''}`.trim(),
    );
  });
  return all;
}

async function scrollUntil(app: App, done: () => boolean | Promise<boolean>, by = 3000): Promise<void> {
  await app.page.mouse.move(250, 600);
  const scroll = () => app.page.mouse.wheel(0, by).then(done);
  await expect.poll(scroll, { intervals: [50], timeout: 40_000 }).toBe(true);
}

for (const form of ['phone', 'tablet'] as const) {
  test(`the history goes on after a late page and a failed one, with the text of its first (${form})`, async ({
    app,
  }) => {
    await openHistory(app, form);
    await expectUsable(app);
    const requests = asked(app);
    const late = await holdBack<OrderHistoryPage>(app, '**/order-invoice?page=1*', (page) => {
      page.content!.at(-1)!.poNumber = 'PO-OLDEST';
      return page;
    });
    await scrollUntil(app, () => requests.length > 0);
    await late.asked;
    await app.network.route('**/order-invoice?page=1*', fail, { times: 1 });
    await app.page.mouse.wheel(0, -100); // the search box comes back
    await search(app, 'Eastport');
    late.letGo();
    await scrollUntil(app, () => requests.length > 2);
    await expect(failure(app)).toBeVisible();

    const first = cards(app).first(); // always rendered
    await scrollUntil(app, async () => (await first.boundingBox())!.y > 0, -1000);
    await scrollUntil(app, () => app.control('PO# PO-OLDEST').isVisible());
    expect(requests).toEqual(['1', '0 Eastport', '1 Eastport', '1 Eastport']);
  });

  test(`a reorder is taken out again exactly, also after a search and the details (${form})`, async ({
    app,
  }) => {
    const [reorder, remove] =
      form === 'phone' ? ['Reorder', 'Remove From Cart'] : ['REORDER', 'Remove from cart'];
    await openHistory(app, form);
    await app.page.getByRole('button', { name: new RegExp(`^PO#, SENT.*${reorder}$`) }).click();
    await expect(app.text('The distributor has discontinued this item.')).toBeVisible();
    await app.press('Close');
    await expect(app.text(/^2 items /)).toBeVisible();
    await expect(cart(app)).toHaveAccessibleName('Cart, $335.20, 4 items');

    await app.doubleTap(app.control(`PO# PO-SHORT, ${reorder}`), 150); // its cheddar is in the cart already
    await expect(cart(app)).toHaveAccessibleName('Cart, $911.70, 6 items');
    await openOrder(app, 'PO-SHORT');
    await app.press('Back');
    await app.network.route('**/removeProductQuantity?*', fail, { times: 1 });
    await app.press(`PO# PO-SHORT, ${remove}`);
    await expect(failure(app)).toBeVisible();
    await app.press(`PO# PO-SHORT, ${remove}`);
    await expect(cart(app)).toHaveAccessibleName('Cart, $335.20, 4 items');
    await expect(app.control(`PO# PO-SHORT, ${reorder}`)).toBeVisible();
  });
}

test('a failed history is not an empty one, and loads by itself with its tab when the connection returns', async ({
  app,
}) => {
  await app.signIn('manager', 'phone');
  await app.network.route(pages, fail, { times: 1 });
  await app.open('Order History');
  await expect(app.control('Retry')).toBeVisible();
  await expect(app.text('No Order History')).toHaveCount(0);
  await app.press('Retry');
  await app.press('INVOICED');
  await expect(cards(app).first()).toHaveAccessibleName('PO# PO-INVOICED');
  await search(app, 'nothing like it');
  await expect(app.text('No Order History')).toBeVisible();

  await app.network.setOffline(true);
  await expect(app.page.getByRole('dialog')).toBeVisible();
  const again = await holdBack(app, pages);
  await app.network.setOffline(false);
  expect((await again.asked).postDataJSON()).toMatchObject({
    searchText: 'nothing like it',
    filters: { orderStatusIds: [10, 26] },
    selectedAccountIds: ['7001', '7002'],
  });
  again.letGo();
  await expect(loader(app)).toHaveCount(0);
});

test('on tablets the filter narrows the history, and each change of accounts drops it', async ({ app }) => {
  await openHistory(app, 'tablet');
  await app.network.route(
    '**/previousOrder/filters?*',
    (route) => route.fulfill({ status: 500, json: { message: 'Down' } }),
    { times: 1 },
  );
  await app.press('Filter');
  await expect(failure(app)).toBeVisible();
  await expect(app.control('CLEAR ALL')).toBeDisabled();
  await app.press('Retry');
  await app.page.getByRole('button', { name: /^ORDER STATUS/ }).click();
  await expectUsable(app);
  await app.press('Delivery rejected');
  await app.press('FILTER');
  await expect(cards(app).first()).toHaveAccessibleName('PO# PO-THAWED');

  async function toggle(centre: RegExp) {
    await app.press('Accounts');
    await app.page.getByRole('checkbox', { name: centre }).click();
    await app.press('Close');
  }
  await toggle(/^Eastport/);
  await expect(app.control('PO# PO-BRUISED')).toBeVisible();
  await expect(app.text('Coastline Foods')).toHaveCount(0);
  await toggle(/^Eastport/);
  await expect(app.control('PO# PO-SHORT')).toBeVisible();
  await app.press('Filter');
  await expect(app.control('CLEAR ALL')).toBeDisabled();

  await app.page.getByRole('button', { name: /^ORDER STATUS/ }).click();
  await app.press('Delivery rejected');
  await app.press('FILTER');
  await expect(app.control('PO# PO-SHORT')).toHaveCount(0);
  await app.open('Order History'); // the rail's entry of the open screen drops it, too
  await expect(app.control('PO# PO-SHORT')).toBeVisible();
});

test('the history survives bad replies, and is searched by voice', async ({ app }) => {
  await hears(app, 'thawed');
  await app.signIn('manager', 'phone');
  await expectSurvivesBadReplies(app, {
    address: pages,
    open: () => app.open('Order History'),
    leave: () => app.open('Home'),
    emptyText: 'No Order History',
  });

  await app.open('Order History');
  await app.press('Voice search');
  await expect(cards(app)).toHaveAccessibleName('PO# PO-THAWED');
});
