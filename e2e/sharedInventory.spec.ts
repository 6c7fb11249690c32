import { App, enter, expect, expectFirst, field, loader, test } from './app';
import { drag, dragRow } from './drag';
import { openInventory, openLevels, uploads } from './inventory';
import { openTabletInventory } from './tabletInventory';

// Two people take one site's inventory, each on a device of their own.

const shelf = ['Freezer', 'Bread'];
const [first, second, third] = ['Sourdough loaf', 'Brioche buns', 'Baguettes, par-baked'] as const;
const counts = { [first]: '5', [second]: '6', [third]: '7' };

/** Each moves the first product behind the third, on the inventory that was downloaded when it was opened. */
const forms = {
  phone: {
    open: async (app: App) => {
      await openInventory(app, 'manager');
      await openLevels(app, ...shelf);
    },
    async arrange(app: App) {
      for (const name of ['Sort By Sequence', 'Change Sequence', 'Done']) await app.press(name);
      await drag(app, first, third);
      await app.press('Done');
      await expectFirst(app, [second, third, first]);
      await app.press('Back');
      await app.press('Back');
    },
  },
  tablet: {
    open: (app: App) => openTabletInventory(app, 'manager', ...shelf),
    arrange: (app: App) => dragRow(app, 0, 2),
  },
};

for (const [form, { open, arrange }] of Object.entries(forms))
  test(`a shelf that is put in order on a ${form} keeps what a colleague has counted there`, async ({
    app,
    browser,
  }) => {
    await open(app);
    const context = await browser.newContext();
    const colleague = new App(await context.newPage(), app.address);
    await openInventory(colleague);
    await openLevels(colleague, ...shelf);
    for (const [name, count] of Object.entries(counts)) await enter(field(colleague, `${name}, CS`), count);
    await colleague.press('Back');
    await Promise.all([colleague.page.waitForResponse(uploads), colleague.press('Back')]);

    await Promise.all([app.page.waitForResponse(uploads), arrange(app)]);
    await expect(loader(colleague)).toHaveCount(0);
    await colleague.press('Sync now');
    await expect(colleague.text('Your data has been synced').last()).toBeVisible();
    await expect(loader(colleague)).toHaveCount(0);
    await openLevels(colleague, ...shelf);
    await expectFirst(colleague, [second, third, first]);
    for (const [name, count] of Object.entries(counts))
      await expect(field(colleague, `${name}, CS`)).toHaveValue(count);
  });
