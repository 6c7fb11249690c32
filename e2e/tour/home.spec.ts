import { enter, expect, loader } from '../app';
import { tour } from './tour';

tour('the home', async ({ app, form, isTablet, text, label, stop }) => {
  await app.signIn('manager', form);
  await expect(loader(app)).toHaveCount(0);
  await stop('dashboard');
  await app.press(text('accounts'));
  await expect(app.control(text('AllAccounts'))).toBeVisible();
  await stop('accounts');
  await app.press(isTablet ? label('close') : text('accounts'));
  await app.press(new RegExp(`^${label('budget')}`));
  await expect(app.text(text('budgetStatus'))).toBeVisible();
  await stop('budget');
  await app.press(label(isTablet ? 'close' : 'back'));

  await app.press(label(isTablet ? 'notifications' : 'menu'));
  await expect(app.control(text(isTablet ? 'MarkAllAsRead' : 'Logout'))).toBeVisible();
  await stop(isTablet ? 'bell' : 'menu');
  await app.press(isTablet ? text('ViewAll') : /^Notifications/);
  await expect(app.control(text('MarkAllAsRead'))).toBeVisible();
  await stop('announcements');
  await app.press(/Holiday deliveries/);
  await expect(app.control(label('next'))).toBeVisible();
  await stop('an announcement');
  await app.press(text('close'));

  await app.network.setOffline(true);
  await expect(app.control(text('goToInventory'))).toBeVisible();
  await stop('no connection');
});

tour('the prompts after a sign-in', async ({ app, form, text, stop }) => {
  await app.signIn('reviewer', form);
  await enter(app.page.getByRole('textbox', { name: /e-?mail|courriel/i }), 'reza@example.org');
  await stop('contact details');
  await app.press(text('update'));
  const warning = app.page.getByRole('dialog', { name: text('emailAddressUpdate') });
  await expect(warning).toBeVisible();
  await stop('new address');
  await warning.getByRole('button', { name: text('update') }).click();
  await expect(app.text(text('closeInventoryReminder'))).toBeVisible();
  await stop('weeks to close');
});

tour('an urgent announcement', async ({ app, form, text, stop }) => {
  await app.signIn('cook', form);
  await expect(app.control(text('Acknowledge'))).toBeVisible();
  await stop('to be acknowledged');
});
