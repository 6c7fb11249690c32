import { App, enter, expect, fail, Form, test, wentWrong } from './app';

const forms: readonly Form[] = ['phone', 'tablet'];

const form = (app: App) => app.page.getByRole('dialog', { name: /^Update User and Unit Info/ });
const warning = (app: App) => app.page.getByRole('dialog', { name: 'Email Address Update' });
const reminder = (app: App) => app.page.getByRole('dialog', { name: 'Close Inventory Reminder' });

/** The last part of the address of every request that ends a prompt. */
function answers(app: App): string[] {
  const sent: string[] = [];
  app.network.on('request', (request) => {
    const path = new URL(request.url()).pathname.split('/').at(-1)!;
    if (request.method() === 'PUT' && path !== 'account-selection') sent.push(path);
  });
  return sent;
}

for (const size of forms) {
  test(`after a sign-in the prompts come one after another, each once (${size})`, async ({ app }) => {
    const sent = answers(app);
    await app.signIn('reviewer', size);
    const email = form(app).getByLabel('Email Address');
    const update = form(app).getByRole('button', { name: 'Update' });
    await enter(form(app).getByLabel('Unit City'), 'Lubec');
    await enter(email, 'reza@example');
    await expect(update).toBeDisabled();
    await enter(email, 'reza@example.org');
    await update.click();
    await warning(app).getByRole('button', { name: 'Cancel' }).click();
    await expect(email).toHaveValue('reviewer@example.com');
    await expect(form(app).getByLabel('Unit City')).toHaveValue('Lubec');

    await enter(email, 'reza@example.org');
    await update.click();
    await warning(app).getByRole('button', { name: 'Update' }).click();
    await expect(app.text('User information updated successfully')).toBeVisible();
    const week = await reminder(app)
      .getByText(/^Week:/)
      .textContent();
    await reminder(app).getByRole('button', { name: 'Close' }).last().click();
    await expect(reminder(app).getByText(/^Week:/)).not.toHaveText(week!);
    await reminder(app).getByRole('button', { name: 'Close' }).last().click();
    await expect(reminder(app)).toBeHidden();
    expect(sent).toEqual(['contact-details', 'closeInvReminderSeen', 'closeInvReminderSeen']);

    await app.restart();
    await expect(app.greeting('Reza Amari')).toBeVisible();
    await expect(form(app)).toBeHidden();
  });
}

test('a review that is put off is reported, and the reminders follow', async ({ app }) => {
  const sent = answers(app);
  await app.signIn('reviewer', 'small phone');
  await form(app).getByRole('button', { name: 'Close' }).click();
  await expect(reminder(app)).toBeVisible();
  expect(sent).toEqual(['resetForceUserInfoReview']);
});

test('a failed update closes the review, says so and ends the prompts', async ({ app }) => {
  await app.network.route('**/contact-details*', (route) =>
    route.request().method() === 'PUT' ? fail(route) : route.continue(),
  );
  await app.signIn('reviewer', 'phone');
  await form(app).getByRole('button', { name: 'Update' }).click();
  await expect(app.text(wentWrong)).toBeVisible();
  await expect(form(app)).toBeHidden();
  await expect(reminder(app)).toBeHidden();
});
