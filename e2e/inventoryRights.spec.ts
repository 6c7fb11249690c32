import { App, expect, test } from './app';
import { card, openInventory, openLevels } from './inventory';
import { hears } from './speech';

// Who is offered what in the inventory, and where the entries to its other screens lead.

const menus = (app: App) => app.page.getByRole('button', { name: /, More$/ });

for (const { username, mayCount, entries } of [
  { username: 'trainee', mayCount: true, entries: ['Add Off-catalog item'] },
  { username: 'auditor', mayCount: false, entries: [] },
])
  test(`the ${username} sees only the controls of their rights`, async ({ app }) => {
    await openInventory(app, username);
    await expect(app.text('Items counted')).toHaveCount(Number(mayCount));
    await expect(app.control('Set Up Reminder')).toHaveCount(Number(mayCount));
    await expect(app.control('Plus').or(menus(app)).or(app.control('CLOSE INVENTORY'))).toHaveCount(0);

    for (const level of ['Walk-in cooler', 'Unassigned']) {
      await openLevels(app, level);
      await expect(app.text('New Qty:').first()).toBeVisible();
      await expect(app.page.getByRole('textbox').first()).toHaveCount(Number(mayCount));
      await expect(menus(app).or(app.text(/^Sort By/))).toHaveCount(0);
      await expect(app.control('Plus')).toHaveCount(entries.length);
      if (entries.length) {
        await app.press('Plus');
        await expect(app.page.getByRole('dialog').getByRole('button')).toHaveText([...entries, 'CANCEL']);
        await app.press('CANCEL');
      }
      if (level !== 'Unassigned') await app.press('Back');
    }
  });

test('while removing, the home leads to the searches that end in a removal', async ({ app }) => {
  await hears(app, null);
  await openInventory(app);
  const ways = [
    { icon: 'Voice search', shows: app.page.getByRole('status'), leave: 'Close' },
    { icon: 'Scan barcode', shows: app.control('Turn the light on'), leave: 'Close' },
    { icon: 'Search', shows: app.page.getByRole('searchbox', { name: 'Search Items' }), leave: 'Back' },
  ];
  for (const { icon, shows, leave } of ways) {
    await app.press('Remove Inventory');
    await expect(card(app, 'Walk-in cooler')).toHaveCount(0);
    await app.press(icon);
    await expect(shows).toBeVisible();
    await app.press(leave);
    await expect(card(app, 'Walk-in cooler')).toBeVisible(); // and inventory is taken again
  }
});
