import { enter, expect, loader } from '../app';
import { listCard } from '../lists';
import { tour } from './tour';

tour('shopping lists', async ({ app, form, isTablet, text, label, stop }) => {
  const button = (name: string | RegExp) => app.page.getByRole('button', { name, exact: true });
  const press = (key: Parameters<typeof text>[0]) => button(text(key)).last().click();
  const dialog = app.page.getByRole('dialog');
  async function look(name: string) {
    await expect(loader(app)).toHaveCount(0);
    await stop(name);
  }
  async function lookAndClose(name: string) {
    await expect(dialog).toBeVisible();
    await look(name);
    await app.page.keyboard.press('Escape');
  }

  await app.signIn('manager', form);
  if (!isTablet) await app.press(label('menu'));
  await app.control(text('ShoppingLists')).click();
  await button(/, cold store$/).click();
  await look('multiplier');
  await press(isTablet ? 'AddToCart' : 'ADDLISTTOCART');
  await expect(dialog).toContainText('Prawns');
  await lookAndClose('refused');
  await look('home');
  await app.press(`Wine cellar, ${label('more')}`);
  await look('menu');
  await press('DeleteShoppingList');
  await lookAndClose('question');
  await (isTablet ? press('AddNewList') : app.press(label('plus')));
  await lookAndClose('name');

  await listCard(app, 'Summer terrace').click();
  await expect(app.text(text('noItemsYet!'))).toBeVisible();
  await look('no items');
  await app.press(label('back'));
  await listCard(app, 'Kitchen staples').click();
  await app.press(`Whole milk, CS, ${label('plus').toLowerCase()}`);
  await look('items');
  if (isTablet) {
    await app.press('Mayonnaise, Add Default Qty to Cart');
    await app.press('OK');
    await expect(app.text(text('AddedToBagMessage'))).toBeVisible();
    await look('bag');
    await app.page.getByRole('textbox', { name: 'Mayonnaise, EA' }).click();
    await expect(app.text(text('AddedToBagMessage'))).toHaveCount(0);
    await app.press(label('more'));
    await look('modes');
  }
  await press(isTablet ? 'editDefaultQuantities' : 'editDefaultQtys');
  await look('defaults');
  await app.press(label('back'));
  await button(/^(Sort By|Trier)/).click();
  await app.press('Change Sequence');
  await press('Done');
  await expect(app.text('Lemons').first()).toBeVisible();
  await look('sequence');
  await press('Done');

  await app.press('Whole milk');
  await press('addToShoppingList');
  await enter(dialog.getByRole('textbox').first(), '2');
  await look('default quantities');
  await press('SELECTSHOPPINGLIST');
  await expect(dialog.getByRole('checkbox').first()).toBeChecked();
  await look('lists of a product');
});
