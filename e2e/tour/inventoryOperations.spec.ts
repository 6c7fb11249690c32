import { enter, expect, field, loader } from '../app';
import { searchFor } from '../search';
import { Tour, tour } from './tour';

async function openHome({ app, form, text, label }: Tour, username: string) {
  await app.signIn(username, form);
  await app.open(text('manageInventory'));
  await expect(app.control(label('syncNow'))).toBeEnabled();
}

tour(
  'finding, moving and removing on a phone',
  async (round) => {
    const { app, text, label, stop } = round;
    const milk = 'Whole milk, CS';
    await openHome(round, 'counter');
    await app.press(text('Search'));
    await enter(app.page.getByRole('searchbox'), 'butter, unsalted');
    await expect(app.control('Bakery')).toBeVisible();
    await stop('hits');

    await enter(app.page.getByRole('searchbox'), '2000001000205');
    await enter(field(app, milk), '3');
    await app.press(`Whole milk, ${label('more')}`);
    await app.press(text('MoveItem'));
    await app.press(`Walk-in cooler, ${label('expand')}`);
    await app.press(`Dairy, ${label('expand')}`);
    await stop('targets');
    await app.press('Terrace');
    await enter(field(app, milk), '3');
    await stop('quantities');
    await app.press(text('MoveItem'));
    await expect(app.control(text('Yes'))).toBeVisible();
    await stop('fiscal question');
    await app.press(text('No'));
    await app.control(label('close')).first().click(); // the upload's toast has one, too
    await expect(app.page.getByRole('searchbox')).toBeVisible();
    await app.press(label('back'));

    await app.press(text('removeInventory'));
    await app.press(text('Search'));
    await searchFor(app, 'sea salt, fine');
    await expect(app.control(text('remove&Finish'))).toBeVisible();
    await expect(loader(app)).toHaveCount(0);
    await stop('removal');
  },
  'phones',
);

tour('closing, reminder and off-catalog item', async (round) => {
  const { app, isTablet, text, containing, label, stop } = round;
  await openHome(round, 'innkeeper');
  const json = {
    showCloseInventoryWarning: true,
    closeInventoryCinfirmationMessage: 'Two weeks are still open.',
  };
  await app.network.route('**/closeInventoryInfo?*', (route) => route.fulfill({ json }));
  await app.press(text('CLOSEINVENTORY'));
  await expect(app.control(text('MonthEndInventory'))).toBeVisible();
  await expect(loader(app)).toHaveCount(0);
  await stop('closing');
  await app.page.getByRole('textbox').last().scrollIntoViewIfNeeded();
  await stop('closing, notes');
  await app.press(label('close'));

  await app.press(text('setUpReminder'));
  await stop('reminder');
  await app.press(containing('NextScheduledInventoryDate'));
  await stop('reminder, date');
  await app.press(text('Done'));
  await app.press(containing('ReminderFrequency'));
  await app.press(text('SpecificDayOfTheWeek'));
  await stop('reminder, frequency');
  await app.press(text('Done'));
  await app.press(containing('RepeatEvery'));
  await stop('reminder, weekday');
  await app.press(text('Cancel'));
  await app.press(label('close'));

  await app.press(/^Walk-in cooler, \d/);
  await expect(app.page.getByRole('heading', { name: 'Walk-in cooler', exact: true })).toBeVisible();
  await app.press(isTablet ? text('AddNew') : label('plus'));
  await app.press(text('AddOffCatalogItem'));
  await app.press(text('BreakableItem'));
  await stop('off-catalog item');
});
