import { enter, expect, loader } from '../app';
import { choose, files } from '../photographs';
import { tour } from './tour';

tour('Rejecting and closing', async ({ app, form, isTablet, text, containing, label, stop }) => {
  const { page } = app;
  async function stopAt(name: string, shown: RegExp) {
    await expect(app.text(shown).first()).toBeVisible();
    await expect(loader(app)).toHaveCount(0);
    await stop(name);
  }
  const cross = () => app.press(label('close'));

  await app.signIn('manager', form);
  await app.open(text('receiving'));
  await app.press(/ PO-READY$/);
  if (!isTablet) await app.press(`Venison, diced, ${label('more').toLowerCase()}`);
  await app.control(containing('partiallyRejectItem')).first().click();
  await stopAt('partial rejection', text('addupto10Images'));
  await app.press(text('takePictures'));
  await stopAt('permission', text('askToCameraNeed'));
  await app.press(text('donotAllow'));
  await app.network.grantPermissions(['camera']);
  await choose(app, text('takePictures'), files.slice(0, 1));
  await expect(app.control(text('Done'))).toBeEnabled();
  await stop('camera');
  await app.press(text('Cancel'));
  await choose(app, text('fromLibrary'), files);
  await app.control(label('next')).scrollIntoViewIfNeeded();
  await stopAt('photographs', text('addupto10Images'));
  await cross();

  await app.press(text('rejectAll'));
  await app.press(containing('SelectReason'));
  await stopAt('reasons', /^Damaged$/);
  await app.press(text('Done'));
  await stopAt('whole delivery', text('rejectAllDeliveryTitle'));
  await cross();

  await app.press(label('delete'));
  await stopAt('deletion', text('DeleteReceipt'));
  await app.press(text('No'));

  await app.press(text(isTablet ? 'markAsReceived' : 'closeReceipt'));
  await app.press(text('addItemsToInventory'));
  await enter(page.getByRole('textbox', { name: text('invoiceNumber') }), 'INV-1');
  await enter(page.getByRole('textbox', { name: text('deliveryNotes') }), 'All cold');
  await stop('close dialog');
  await app.press(text('closeReceipt'));
  await stopAt('several locations', text('multipleItemsInLocReviewMsg'));
  await app.press(text('reviewItems'));
  await stopAt('review', /^Bakery$/);
});
