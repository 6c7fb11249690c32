import { enter, expect, fail, field, loader, test, wentWrong } from './app';
import { expectSurvivesBadReplies } from './badReplies';
import { continueReceipt, openReceiving, receiptCall } from './receiving';

test('the list, the lines and the search for products survive bad replies', async ({ app }) => {
  test.slow();
  await app.signIn('manager', 'phone');
  await expectSurvivesBadReplies(app, {
    address: receiptCall('orders'),
    open: () => app.open('Receiving'),
    leave: () => app.open('Home'),
    emptyText: 'No Orders Ready To Be Received Yet!',
  });

  await app.open('Receiving');
  await expectSurvivesBadReplies(app, {
    address: /receipt-(products|header|total-summary)\?/,
    open: () => app.press(/PO-TRUCK$/),
    leave: () => app.press('Back'),
    emptyText: 'No items yet!',
    required: ['caseDetail', 'eachDetail'],
  });

  await continueReceipt(app, 'PO-TRUCK');
  await expectSurvivesBadReplies(app, {
    address: '**/productList/paged?*',
    async open() {
      await app.press('Plus');
      await enter(app.page.getByRole('searchbox', { name: /^Search by Item/ }), 'milk\n');
    },
    leave: () => app.control('Close').first().click(), // a toast has one too
    emptyText: 'No Items have been found',
  });
});

test('charges that failed to load are asked for again, and the return key walks them', async ({ app }) => {
  await openReceiving(app, 'manager', 'phone');
  await app.network.route(receiptCall('receipt-total-summary'), fail, { times: 2 });
  await continueReceipt(app, 'PO-TRUCK');
  await app.press(/^Additional Charges/);
  await expect(app.text(wentWrong)).toBeVisible();
  await app.press(/^Additional Charges/);
  await expect(field(app, 'Miscellaneous Name 3')).toHaveValue('Fuel');

  await expect(loader(app)).toHaveCount(0);
  await field(app, 'Discount, amount').press('Enter');
  await expect(field(app, 'Miscellaneous Name 1')).toBeFocused();
});

test('a save that a guest network answered outlives the editor, and is sent before the sign-out', async ({
  app,
}) => {
  const saving = receiptCall('save-partially');
  await openReceiving(app, 'manager', 'phone');
  await continueReceipt(app, 'PO-TRUCK');
  await app.network.route(saving, (route) =>
    route.fulfill({ contentType: 'text/html', body: '<html>Welcome, guest</html>' }),
  );
  await enter(field(app, 'Whole milk, cs'), '7');
  await app.press('Back');
  await expect(app.control(/PO-TRUCK$/)).toBeVisible();

  await app.network.unroute(saving);
  const saved = app.page.waitForResponse((answer) => saving.test(answer.url()) && answer.ok());
  await app.open('Logout');
  expect((await saved).request().postDataJSON().itemsChanged[0]).toMatchObject({ receivedQuantity: '7' });
});
