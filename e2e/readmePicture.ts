import { enter, expect, field, loader, test } from './app';
import { caseFields, eastport, pressEach } from './guides';
import { openLevels } from './inventory';
import { continueReceipt } from './receiving';

// npm run picture: four screens of the demo data, side by side, for the README.

test('docs/screens.png', async ({ app }) => {
  const screens: string[] = [];
  async function capture() {
    await expect(loader(app)).toHaveCount(0);
    await app.page.waitForLoadState('networkidle');
    await app.page.waitForTimeout(3500); // pictures fade in, toasts go
    screens.push((await app.page.screenshot()).toString('base64'));
    await app.restart();
  }

  await app.signIn('manager', 'phone');
  await capture();

  await app.open('Manage Inventory');
  await openLevels(app, 'Walk-in cooler', 'Dairy', 'Top shelf');
  await enter(field(app, 'Whole milk, CS'), '4');
  await capture();

  await app.open('Order Guides');
  await pressEach(app, eastport, 'Main order guide', 'Fresh', 'Dairy and eggs', 'Cheese');
  await enter(caseFields(app).first(), '2');
  await capture();

  await app.open('Receiving');
  await continueReceipt(app, 'PO-TRUCK');
  await capture();

  const frame = 'margin:12px;border:1px solid #ccc;border-radius:20px';
  const pictures = screens.map((png) => `<img style="${frame}" src="data:image/png;base64,${png}">`);
  await app.page.setViewportSize({ width: 1664, height: 870 });
  await app.page.setContent(`<body style="margin:0;display:flex">${pictures.join('')}</body>`);
  await app.page.screenshot({ path: 'docs/screens.png', omitBackground: true });
});
