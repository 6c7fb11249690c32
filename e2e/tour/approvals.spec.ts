import { enter, expect, loader } from '../app';
import { card } from '../approvals';
import { tour } from './tour';

tour('Approvals', async ({ app, form, isTablet, text, containing, label, stop }) => {
  const loaded = () => expect(loader(app)).toHaveCount(0);
  const box = app.page.getByRole('searchbox');
  const of = (product: string, key: Parameters<typeof containing>[0]) =>
    new RegExp(`^${product}, ${containing(key).source}$`, 'i');
  async function search(words: string) {
    if (isTablet) await app.press(text('Search'));
    await enter(box, words);
    await box.press('Enter');
    await loaded();
  }

  await app.signIn('manager', form);
  await app.open(new RegExp(`^${containing('OrderApprovals').source}, 12$`, 'i'));
  await expect(box.or(app.control(label('filter')))).toBeVisible();
  await expect(card(app, 'New distributor')).toBeVisible();
  await stop('list');
  if (isTablet) {
    await app.press(label('filter'));
    await app.press(/^ORDERED BY/);
    await stop('filter');
    await app.press('FILTER');
    await loaded();
  }

  await search('Catering');
  await card(app, 'Catering event').click();
  await expect(app.text('Whole milk')).toBeVisible();
  await stop('order');
  if (!isTablet) {
    await app.press(`Whole milk, ${label('more')}`);
    await stop('item menu');
  }

  await app.press(isTablet ? of('Whole milk', 'REPLACE') : text('ReplaceItem'));
  await expect(app.text(text('CurrentItem'))).toBeVisible();
  await stop('before a replacement');
  await search('Butter, ');
  await app.press(`Butter, unsalted, CS, ${label('plus').toLowerCase()}`);
  await stop('results');
  await app.press(isTablet ? text('REPLACE') : of('Butter, unsalted', 'REPLACE'));
  await expect(app.text(text('PREVIOUSITEM'))).toBeVisible();
  await stop('comparison');

  await app.press(text('SAVEREPLACEMENT'));
  await expect(app.control(text('APPROVE'))).toBeVisible();
  await app.text(text('PREVIOUSITEM')).scrollIntoViewIfNeeded();
  await stop('replaced line');
  await app.press(text('APPROVE'));
  await stop('question');
});
