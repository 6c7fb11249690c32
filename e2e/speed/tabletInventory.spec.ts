import { expect, test } from '../app';
import { openTabletInventory } from '../tabletInventory';
import {
  expectWithin,
  keyboardOf,
  keypadOf,
  slowDown,
  timesOfDigits,
  timesOfPresses,
  timesOfStoring,
  watchStoring,
} from './timing';

test('with all 2,000 rows of a location loaded, a digit and a pressed plus are painted within 100 ms', async ({
  app,
}) => {
  test.slow();
  await openTabletInventory(app, 'depot');
  await app.press('Sync now'); // covers the screen until no download is under way
  await expect(app.text('Your data has been synced')).toBeVisible({ timeout: 60_000 });
  await app.page.getByRole('button', { name: /^Dry storage, \d+\/2000 / }).click();

  const fields = app.page.getByRole('textbox');
  await fields.first().hover();
  await expect(async () => {
    await app.page.mouse.wheel(0, 20_000);
    await expect(app.text('1999')).toBeInViewport({ timeout: 100 });
  }).toPass({ intervals: [50] });
  await app.page.mouse.wheel(0, -500_000);
  await expect(app.text('1999')).toHaveCount(0);

  await fields.first().click();
  const device = await slowDown(app);
  expectWithin(100, 'digit, tablet table', await timesOfDigits(app, await keypadOf(app)));

  await device.send('Emulation.setCPUThrottlingRate', { rate: 1 });
  await app.press('Done');
  await app.press('Cards');
  const plus = app.page.getByRole('button', { name: /, plus$/ }).first();
  await plus.scrollIntoViewIfNeeded();
  await slowDown(app);
  expectWithin(100, 'plus, tablet card', await timesOfPresses(app, plus));
  await expect(fields.first()).toHaveValue('135');
});

test('a shelf that is counted without a pause is stored within 500 ms of the last key of each count', async ({
  app,
}) => {
  await watchStoring(app);
  await openTabletInventory(app, 'counter', 'Walk-in cooler', 'Dairy', 'Top shelf');
  await app.page.getByRole('textbox').first().click();
  expectWithin(500, 'count stored, tablet table', await timesOfStoring(app, keyboardOf(await slowDown(app))));
});
