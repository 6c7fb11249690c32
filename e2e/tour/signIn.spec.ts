import { demoPassword } from '../../service/demo';
import { enter, expect } from '../app';
import { tour, Tour } from './tour';

async function logIn({ app, text }: Tour, username: string): Promise<void> {
  await enter(app.page.getByLabel(text('Username')), username);
  await enter(app.page.getByLabel(text('Password')), demoPassword);
  await app.press(text('LOGIN'));
}

tour('signing in', async (visit) => {
  const { app, form, isTablet, language, text, label, stop } = visit;
  // Before a sign-in the app speaks the language of the last one.
  await app.network.addInitScript((edition) => localStorage.setItem('selectedLanguage', edition), language);
  await app.start(form);
  await enter(app.page.getByLabel(text('CompanyAccessCode')), 'harbour');
  await stop('access code');
  await app.press(text('SUBMIT'));
  await expect(app.page.frameLocator('iframe').getByRole('link').first()).toBeVisible();
  await stop('sign-on page');
  await app.press(label('back'));

  await app.press(text('LoginWithUsername'));
  await logIn(visit, 'nobody');
  await expect(app.text(text('usernameIsInvalid'))).toBeVisible();
  await stop('password');
  await logIn(visit, 'newcomer');
  await expect(app.control(text('DECLINE'))).toBeVisible();
  await stop('privacy policy');
  await app.press(text('DECLINE'));

  await app.start(form);
  await app.press(text('LoginWithUsername'));
  await logIn(visit, 'relief');
  await expect(app.control(text('SELECTPRIMARYUNIT'))).toBeVisible();
  await stop('primary unit');
  await app.press(text('SELECTPRIMARYUNIT'));
  await app.press(/Pier Kiosk/);
  await stop('units');
  await app.press(text('SETASPRIMARYUNIT'));
  await expect(app.greeting('Ron Visser')).toBeVisible();
  if (!isTablet) await app.press(label('menu'));
  await app
    .control(/Pier Kiosk/)
    .first()
    .click();
  await expect(app.control(/Harbour Grill/)).toBeVisible();
  await stop('changing the unit');
});
