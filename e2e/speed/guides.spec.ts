import { expect, test } from '../app';
import { caseFields, eastport, pressEach, productPages } from '../guides';
import { expectWithin, keyboardOf, keypadOf, slowDown, timesOfDigits, timesOfPresses } from './timing';

for (const form of ['phone', 'tablet'] as const)
  test(`a plus and a digit are painted within 100 ms among 900 products (${form})`, async ({ app }) => {
    await app.signIn('manager', form);
    await app.open('Catalog');
    // One long page in the place of scrolling through thirty.
    await app.network.route(productPages, (route) =>
      route.continue({ url: route.request().url().replace('size=30', 'size=900') }),
    );
    await pressEach(app, eastport, 'Coastline Foods catalog', 'See All');
    await expect(caseFields(app).first()).toBeVisible();
    const device = await slowDown(app);

    expectWithin(
      100,
      `plus, product list, ${form}`,
      await timesOfPresses(app, app.control('Whole milk, CS, plus')),
    );
    await expect(caseFields(app).first()).toHaveValue('12');

    await caseFields(app).first().click();
    const press = form === 'tablet' ? await keypadOf(app) : keyboardOf(device);
    expectWithin(100, `digit, product list, ${form}`, await timesOfDigits(app, press));
    await expect(app.page.getByRole('button', { name: /^Cart, .+ items$/ })).toBeVisible();
  });
