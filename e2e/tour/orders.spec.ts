import { enter, expect, loader } from '../app';
import { Tour, tour } from './tour';

/** Steps that work in every language. */
function steps({ app, text, label, isTablet, stop }: Tour) {
  const box = app.page.getByRole('searchbox');
  const details = app.page.getByRole('button', { expanded: false, name: /^D[eé]tails/i });
  const loaded = () => expect(loader(app)).toHaveCount(0);
  return {
    loaded,
    close: () =>
      app.page
        .getByRole('dialog')
        .getByRole('button', { name: label('close') })
        .click(),
    async open(poNumber: string) {
      await loaded();
      if (!(await box.isVisible())) await app.press(text('Search'));
      await enter(box, poNumber);
      await box.press('Enter');
      await app.press(new RegExp(` ${poNumber}$`));
      await expect(details).toBeVisible();
      await loaded();
    },
    async stopAtPane(name: string) {
      await details.click();
      await stop(name);
      await (isTablet ? app.press(label('close')) : app.page.getByRole('button', { expanded: true }).click());
    },
  };
}

tour('Order history', async (visit) => {
  const { app, form, isTablet, text, label, stop } = visit;
  const { loaded, close, open, stopAtPane } = steps(visit);
  const back = () => app.press(label('back'));
  const sent = app.page.getByRole('button', { name: /, (SENT|ENVOYÉE), [^,]*(,\d\d[^,]*)?$/ }).first();

  await app.signIn('manager', form);
  await app.open(text('OrderHistory'));
  await expect(sent).toBeVisible();
  await stop('list');
  if (isTablet) {
    await app.press(label('filter'));
    await app.press(/^ORDER STATUS/);
    await stop('filter');
    await close();
  }

  await sent.click();
  await app.press(text('reorderAll'));
  await expect(app.text('This item is in no catalog.')).toBeVisible();
  await stop('refused products');
  await close();
  await stop('order');
  await stopAtPane('order summary');
  await back();

  await open('PO-SPLIT');
  await stop('invoices');
  await stopAtPane('invoice summary');
  await app.press(text('confirmation'));
  await loaded();
  await stopAtPane('confirmation summary');
  await app.press(isTablet ? /^Sort By/ : text('Search'));
  await stop(isTablet ? 'sort' : 'search');
  if (isTablet) await app.press('Done');
  await back();

  await open('PO-BEGUN');
  await stop('receipt in progress');
  await back();

  await open('PO-BRUISED');
  await stopAtPane('receipt summary');
  await app.control(/^Tomatoes, vine, 3 /).evaluate((link) => link.scrollIntoView({ block: 'center' }));
  await stop('receipt');
  if (!isTablet) {
    await app.press(/^Tomatoes, vine, CS, /);
    await stop('rejection notes');
    await close();
  }
  await app.press(/^Tomatoes, vine, 3 /);
  await expect(app.page.getByRole('img', { name: /, 1$/ })).toBeVisible();
  await stop('photographs');
});
