import { enter, expect, loader } from '../app';
import { Tour, tour } from './tour';

/** Steps that work in every language. */
function steps({ app, form, text, label }: Tour) {
  const loaded = () => expect(loader(app)).toHaveCount(0);
  return {
    loaded,
    close: () => app.control(label('close')).last().click(),
    async openList() {
      await app.signIn('manager', form);
      await app.open(text('receiving'));
      await expect(app.control(/PO-TRUCK$/)).toBeVisible();
    },
    async openTruck() {
      await app.press(/PO-TRUCK$/);
      await expect(app.text('Whole milk')).toBeVisible();
    },
    async scan(code: string) {
      await app.press(label('scanBarcode'));
      await app.control(text('BarcodeEnterMessage')).first().click();
      await enter(app.page.getByRole('dialog').getByRole('textbox'), code);
      await app.page
        .getByRole('dialog')
        .getByRole('button', { name: text('Search') })
        .click();
    },
  };
}

tour('Receiving', async (visit) => {
  const { app, isTablet, text, label, stop } = visit;
  const { loaded, close, openList, openTruck } = steps(visit);
  await openList();
  await stop('list');
  if (isTablet) {
    await app.press(label('filter'));
    await app.press(/^ORDERED BY/);
    await stop('filter');
    await close();
  }
  await app.control(text('createReceipt')).click();
  await stop('without an order');
  await close();

  await openTruck();
  await stop('lines');
  await app.press(text('details'));
  await stop('information');
  await (isTablet ? app.page.keyboard.press('Escape') : app.press(text('details')));

  await app.press(/^Whole milk, .*, (Fahrenheit|Celsius)$/);
  await app.control(/\(°C\)$/).scrollIntoViewIfNeeded();
  await stop('scales');
  if (isTablet) await app.press('Whole milk, Change Delivery Date');
  else {
    await app.press(`Whole milk, ${label('more').toLowerCase()}`);
    await stop('actions');
    await app.press(text('changeDeliveryDate'));
  }
  await stop('delivery date');
  await close();

  if (!isTablet) await app.press(text('Search'));
  await enter(app.page.getByRole('searchbox'), 'chicken\n');
  const notes = app.control(/^Chicken breast, cs, .*notes/i);
  await expect(notes).toBeVisible();
  await stop('search');
  await notes.evaluate((icon) => icon.scrollIntoView({ block: 'center' }));
  await stop('rejected line');
  await notes.click();
  await stop('notes');
  await close();

  await app.page.getByRole('tab').last().click();
  await loaded();
  await stop('charges');
});

tour('Adding to a receipt', async (visit) => {
  const { app, text, label, stop } = visit;
  const { loaded, close, openList, openTruck, scan } = steps(visit);
  await openList();
  await openTruck();

  await scan('0400001234563');
  await expect(app.text(text('itemNotInReceipt'))).toBeVisible();
  await stop('not in the receipt');
  await close();
  await scan('2000007777774');
  await app.press(text('noneOftheseItemAreCorrect'));
  await stop('several products');
  await app.press(text('Done'));
  await stop('no product');
  await close();

  await app.press(label('plus'));
  const box = app.page.getByRole('searchbox', { name: text('SearchByProductNameCatalog') });
  await expect(box).toBeVisible();
  await stop('before a search');
  await enter(box, 'sauce');
  await box.press('Enter');
  await app
    .control(/, plus$/)
    .first()
    .click();
  await loaded();
  await stop('products');
});
