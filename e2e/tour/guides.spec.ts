import { expect, loader } from '../app';
import { eastport, pressEach, searchList } from '../guides';
import { tour } from './tour';

tour('order guides', async ({ app, form, isTablet, text, containing, label, stop }) => {
  const button = (name: RegExp) => app.page.getByRole('button', { name });
  const plus = (name: string) => app.press(`${name}, ${label('plus').toLowerCase()}`);
  async function stopAt(name: string, control: string | RegExp) {
    await expect(app.control(control).first()).toBeVisible();
    await expect(loader(app)).toHaveCount(0);
    await stop(name);
  }

  await app.signIn('manager', form);
  await app.open(text('OrderGuides'));
  await app.press(eastport);
  await stopAt('centres', 'Breakfast guide');
  await pressEach(app, 'Main order guide', 'Fresh', 'Dairy and eggs');
  await stopAt('categories', 'Cheese');

  await app.press('Cheese');
  await plus('Cheddar, aged, CS');
  await stopAt('products', new RegExp(`^${label('cart')}, `));
  if (isTablet) {
    await app.press(label('more'));
    await stopAt('breadcrumb', 'Main order guide');
    await app.press('Main order guide');
  } else await pressEach(app, label('back'), label('back'), label('back'));

  await app.press(text('SeeAll'));
  await button(containing('sortBy')).click();
  await stopAt('sort', text('sortBrand'));
  await app.press(text('Cancel'));
  await app.press(label('filter'));
  await app.press(text('Attributes'));
  await app.press(text('PriceRange'));
  await stopAt('filter', text('PriceRange'));
  if (isTablet) {
    await app.press(text('Brand'));
    await button(containing('ViewAll')).click();
    await stopAt('filter, all brands', 'Alder');
  }
  await app.press(label('close'));

  await searchList(app, 'no such product');
  await expect(app.text(text('noProductsAvailable'))).toBeVisible();
  await stop('no products');

  await searchList(app, 'cod loins');
  await button(/^Cod loins, .*Substitu/i).click();
  await plus('Haddock fillet, CS');
  await stopAt('substitutes', text('AddToCart'));
  await app.press(text('Cancel'));
  await searchList(app, 'tomato paste');
  await button(/^Tomato paste, .*Re[mp]+lace/i).click();
  await expect(app.text(text('YouDoNotHaveAccessToTheReplacementItem'))).toBeVisible();
  await stop('no replacement');
  await app.press(text('Cancel'));

  await searchList(app, 'rolled oats');
  await app.press('Rolled oats');
  await stopAt('details', text('AttributesAndStatuses'));
  if (!isTablet) await app.press(text('SelectQuantity'));
  await plus('Rolled oats, CS');
  await stopAt('details, quantity', text('AddToCart'));
  if (!isTablet) await app.press(label('expand'));

  await app.press('Nutrition Facts');
  await app.text('Whole grain rolled oats.').scrollIntoViewIfNeeded();
  await stop('details, nutrition');
  await button(containing('ShoppingLists')).last().click();
  await button(containing('OrderHistory')).last().click();
  await app.text(text('ItemOrderedMessage')).evaluate((lead) => lead.scrollIntoView({ block: 'center' }));
  await stop('details, lists and orders');
  await button(/^Breakfast basics, /).click();
  await expect(app.text(text('DeleteItem'))).toBeVisible();
  await stop('removal from a list');
});
