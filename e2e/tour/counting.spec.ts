import { expect, loader } from '../app';
import { tour } from './tour';

tour(
  'counting on a phone',
  async ({ app, form, text, containing, label, stop }) => {
    const dismiss = () => app.page.keyboard.press('Escape');
    async function stopAtDialog(name: string) {
      await expect(app.page.getByRole('dialog').last()).toBeVisible();
      await stop(name);
    }
    async function stopAtList(name: string, field: string) {
      await expect(app.page.getByRole('textbox', { name: field, exact: true })).toBeVisible();
      await expect(loader(app)).toHaveCount(0);
      await stop(name);
    }

    await app.signIn('counter', form);
    await app.open(text('manageInventory'));
    await expect(app.control(label('syncNow'))).toBeEnabled();
    await expect(app.control(/^Walk-in cooler, \d/)).toBeVisible();
    await stop('home');
    await app.press(containing('FiscalWeek'));
    await stop('weeks');
    await dismiss();

    await app.press(/^Walk-in cooler, \d/);
    await stopAtList('a location', 'Chicken breast, CS');
    await app.press(`Dairy, ${label('more')}`);
    await stopAtDialog('menu of a level');
    await app.press(text('Rename'));
    await stopAtDialog('renaming');
    await dismiss();
    await app.press(`Chicken breast, ${label('more')}`);
    await app.press(text('DeleteItem'));
    await stopAtDialog('deleting');
    await dismiss();
    await app.press(label('plus'));
    await app.press(text('AddUnassignedItem'));
    await app.press('CAFÉ MOULU');
    await stop('assigning');
    await app.press(label('back'));

    await app.press(/^Dairy, \d/);
    await app.press(/^Top shelf, \d/);
    await stopAtList('a place', 'Whole milk, CS');
    await app.press(containing('sortBy'));
    await stopAtDialog('sorting');
    await app.press('Change Sequence');
    await app.press(text('Done'));
    await expect(app.page.getByRole('searchbox')).toHaveCount(0);
    await stop('arranging');
  },
  'phones',
);
