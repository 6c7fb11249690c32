import type { Route } from '@playwright/test';

import { App, expect, fail, Form, test, wentWrong } from './app';

const forms: readonly Form[] = ['phone', 'tablet'];

const refuse = '**/acknowledge/bulletins*';
const recall = 'Recall: smoked salmon, lot 4471';
const holidays = 'Holiday deliveries';

const urgent = (app: App) => app.page.getByRole('dialog', { name: 'Announcements' });

/** The ids of every report of read announcements, one text a request. */
function readReports(app: App): (string | null)[] {
  const reports: (string | null)[] = [];
  app.network.on('request', (request) => {
    const url = new URL(request.url());
    if (url.pathname.endsWith('/acknowledge/bulletins')) reports.push(url.searchParams.get('bulletinIds'));
  });
  return reports;
}

for (const form of forms) {
  test(`urgent announcements stop the user until each is acknowledged (${form})`, async ({ app }) => {
    const lists: string[] = [];
    await app.signIn('cook', form);
    await expect(urgent(app)).toContainText(recall);
    await app.page.keyboard.press('Escape');
    await expect(urgent(app)).toContainText(recall);

    app.network.on('request', (request) => {
      if (request.url().includes('/api/bulletin?')) lists.push(request.url());
    });
    await app.press('ACKNOWLEDGE');
    await expect(urgent(app)).toContainText(holidays);
    expect(lists).toHaveLength(0);
    await app.press('ACKNOWLEDGE');
    await expect(urgent(app)).toBeHidden();
    await expect.poll(() => lists).toHaveLength(1); // the fresh list, asked for once

    await app.restart();
    await expect(app.text('New autumn catalog')).toBeVisible();
    await expect(urgent(app)).toBeHidden();
  });

  test(`an acknowledgement that the service refuses is asked for again (${form})`, async ({ app }) => {
    await app.network.route(refuse, fail);
    await app.signIn('cook', form);
    const refused = app.page.waitForResponse(refuse); // a page that closes earlier lets the request through
    await app.press('ACKNOWLEDGE');
    await refused;
    await expect(urgent(app)).toBeHidden();
    if (form === 'tablet') {
      await app.open('Receiving'); // nobody is stopped while a truck waits
      await expect(app.page.getByRole('heading', { name: 'Receiving' })).toBeVisible();
      await expect(app.page.getByRole('dialog')).toHaveCount(0);
      await app.open('Order History');
      await expect(app.page.getByRole('dialog', { name: 'Announcement' })).toContainText(recall);
    }
    await app.restart();
    await expect(urgent(app)).toContainText(recall);
  });

  test(`what was read is reported in one request and loses its dot (${form})`, async ({ app }) => {
    const row = (name: RegExp) => app.page.getByRole('button', { name }).filter({ visible: true }).last();
    const reports = readReports(app);
    await app.signIn('manager', form);
    if (form === 'tablet') await app.press('Notifications');
    else {
      const all = app.control('Announcements, View All');
      await all.click({ trial: true });
      await app.doubleTap(all, 250); // the second tap must open none of them
    }

    await row(/^Unread, Purchasing, Holiday/).click();
    await app.press('Next');
    await app.press('Next'); // the last one has been read before
    await expect(app.control('Next')).toBeHidden();
    await app.press('Previous');
    await app.press('Close');
    await expect(row(/^Purchasing, Holiday/)).toBeVisible();
    await expect(row(/^Purchasing, New autumn/)).toBeVisible();
    expect(reports).toEqual(['502,503']);

    await row(/^Purchasing, Holiday/).click();
    await app.press('Close');
    expect(reports).toHaveLength(1); // nothing new

    await app.network.route(refuse, fail);
    await app.page.getByRole('button', { name: /^mark all as read$/i }).click();
    await expect(app.text(wentWrong)).toBeVisible();
    await expect(row(/^Unread, Food safety/)).toBeVisible();
  });
}

test('a list that fails to come can be asked for again, and a later failure leaves it as it is', async ({
  app,
}) => {
  const lists = '**/api/bulletin?*';
  await app.network.route(lists, fail);
  await app.signIn('manager', 'phone');
  await app.open('Notifications');
  await expect(app.text('No unread messages')).toHaveCount(0);
  await app.network.unroute(lists);
  await app.press('Retry');
  await expect(app.control(/^Unread, Food safety/)).toBeVisible();

  await app.network.route(lists, fail);
  await app.press('Mark all as read');
  await expect(app.control(/^Food safety/)).toBeVisible();
  await app.press('Back');
  await app.press(/^Food safety, Recall/);
  await expect(app.page.getByRole('dialog', { name: 'Announcements 1/4' })).toContainText(recall);
});

test('an open viewer outlasts a fresh list that fails, and reports what was read', async ({ app }) => {
  const reports = readReports(app);
  await app.signIn('manager', 'tablet');
  const unread = app.page.getByRole('button', { name: holidays });
  await expect(unread).toBeVisible();
  const fresh = new Promise<Route>((hold) => void app.network.route('**/api/bulletin?*', hold));
  await app.press('Accounts'); // a new choice loads the home again
  await app.page.getByRole('checkbox').first().click();
  await app.press('Close');
  await unread.click();
  const viewer = app.page.getByRole('dialog', { name: /^Announcements \d/ });
  await expect(viewer).toBeVisible();
  await (await fresh).abort();
  await app.page.evaluate(() => fetch('/').then(() => new Promise(requestAnimationFrame)));
  await expect(viewer).toBeVisible();
  await app.press('Close');
  await expect.poll(() => reports).toHaveLength(1);
});

test('a list keeps its numbers, and a long address breaks', async ({ app }) => {
  const address = `https://example.com/${'recall'.repeat(30)}`;
  const body = `<ol><li><p>Check the lot</p></li><li><p>${address}</p></li></ol>`;
  await app.network.route('**/api/bulletin?*', (route) =>
    route.fulfill({ json: [{ id: 1, subject: recall, body, unRead: true, priority: 4 }] }),
  );
  await app.signIn('manager', 'small phone');
  await expect(urgent(app)).toContainText('1.Check the lot2.https');
  const box = await urgent(app).getByText(address).boundingBox();
  expect(box!.x + box!.width).toBeLessThan(320);
});
