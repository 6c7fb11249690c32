import { expect, loader } from '../app';
import { fillCart, openGroups, swipe } from '../cart';
import { tour } from './tour';

tour('cart', async ({ app, form, isTablet, text, label, stop }) => {
  const button = (name: string | RegExp) => app.page.getByRole('button', { name }).first();
  async function lineAction(product: string, key: 'saveForLater' | 'AddItemNotes') {
    const action = isTablet ? new RegExp(`^${product},${text(key).source.slice(1)}`, 'i') : text(key);
    if (!isTablet) await app.press(`${product}, ${label('more')}`);
    await button(action).click();
  }

  await fillCart(app, form, [['mozzarella', 120, 2], ['milk', 1], ['vanilla', 1], ['lobster', 1]]); // prettier-ignore
  await button(new RegExp(`^${label('cart')}`)).click();
  await expect(button(text('deleteAllItems'))).toBeVisible();
  await openGroups(app);
  await lineAction('Whole milk', 'saveForLater');
  await expect(app.control('Whole milk, CS, plus')).toHaveCount(0);
  await expect(loader(app)).toHaveCount(0);
  await stop('after saving a line');
  await openGroups(app);
  await lineAction('Mozzarella, shredded', 'AddItemNotes');
  await stop('lines');

  await button(text(isTablet ? 'Checkout' : 'PROCEEDTOCHECKOUT')).click();
  await expect(button(text('swipeToSubmitOrder'))).toBeVisible();
  if (!isTablet) await app.text(text('OrderSummaryMessage')).click();
  await stop('checkout');
  await swipe(app, button(text('swipeToSubmitOrder')));
  await expect(button(text('SUBMIT'))).toBeVisible();
  await stop('special order');
  await button(text('SUBMIT')).click();

  await expect(app.text(/running out/)).toBeVisible();
  await stop('validation results');
  await button(text('SelectReason')).click();
  await stop('reasons');
  await app.press('Special event');
  await swipe(app, button(text('SwipeToRequestApproval')));
  await expect(app.text(text('OrderPlaced'))).toBeVisible();
  await app.skip(2500);
  await expect(button(text('continueShopping'))).toBeVisible();
  await stop('thanks');
});
