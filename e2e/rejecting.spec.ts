import { writeFileSync } from 'node:fs';

import { App, enter, expect, field, loader, loseAnswer, test, wentWrong } from './app';
import { expectSurvivesBadReplies } from './badReplies';
import { choose, files } from './photographs';
import { actOnLine, continueReceipt, openReceiving, receiptCall } from './receiving';

const photos = (app: App) => app.page.getByRole('button', { name: /^Rejection Images, \d+, remove$/ });

async function pickReason(app: App, label: string, reason?: string) {
  await app.page.getByRole('button', { name: label }).click();
  if (reason) await app.press(reason);
  await app.press('Done');
}

test('a partial rejection outlasts a failure, and its photographs come back as they were', async ({
  app,
}) => {
  await openReceiving(app, 'manager', 'phone');
  await continueReceipt(app, 'PO-READY');
  await app.press('Whole milk, cs, plus');
  await actOnLine(app, 'phone', 'Whole milk', 'Partially Reject Item');
  await expect(field(app, 'Received CS')).toHaveValue('5');
  await enter(field(app, 'Rejected CS'), '6');
  await pickReason(app, 'Select Reason (CS)', 'Poor quality');
  await expect(field(app, 'Rejected CS')).toHaveCSS('border-top-color', 'rgb(226, 82, 65)');
  await expect(app.control('Reject')).toBeDisabled();
  await enter(field(app, 'Rejected CS'), '2');
  await enter(field(app, 'Notes'), 'Leaking');

  await app.press('Take Picture(s)');
  await expect(app.text('Access to Camera Needed')).toBeVisible();
  await app.press('OK');
  await expect(app.text('Permission Denied')).toBeVisible();
  await app.page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();

  // From the disk: so much is slow to hand to the browser.
  const huge = test.info().outputPath('huge.png');
  writeFileSync(huge, Buffer.concat([files[0]!.buffer, Buffer.alloc(20 * 1024 * 1024)]));
  await choose(app, 'From Library', [huge]);
  await expect(photos(app)).toHaveCount(1);
  await choose(app, 'From Library', files.slice(0, 2));
  await expect(photos(app)).toHaveCount(3);
  await app.press('Reject');
  await expect(app.text(/^Please select files with a total size/)).toBeVisible();
  await app.press('Rejection Images, 1, remove');

  await app.network.route(receiptCall('rejectReceiptItems'), loseAnswer, { times: 1 });
  await app.press('Reject');
  await expect(app.text(wentWrong)).toBeVisible();
  await app.press('Reject');
  await expect(app.text('The item has been partially rejected')).toBeVisible();
  await expect(app.text('*2 CS - Poor quality')).toBeVisible();
  await expect(field(app, 'Whole milk, cs')).toHaveValue('5');

  await actOnLine(app, 'phone', 'Whole milk', 'Edit Partial Rejection');
  await expect(field(app, 'Notes')).toHaveValue('Leaking');
  await expect(photos(app)).toHaveCount(2);
  for (const index of [0, 1])
    await expect(app.page.getByRole('img', { name: `Rejection Images, ${index + 1}` })).toHaveAttribute(
      'src',
      `data:image/png;base64,${files[index]!.buffer.toString('base64')}`,
    );
  await app.press('Cancel');
  await actOnLine(app, 'phone', 'Whole milk', 'Cancel Partial Rejection');
  await expect(app.text('The partial item rejection has been cancelled')).toBeVisible();
  await expect(field(app, 'Whole milk, cs')).toBeEditable();
});

test('on a tablet a visit to the camera keeps the entries, and ten photographs are the most', async ({
  app,
}) => {
  await app.network.grantPermissions(['camera']);
  await openReceiving(app, 'manager', 'tablet');
  await continueReceipt(app, 'PO-SIMPLE');
  const cost = app.text('TOTAL COST ORDERED/RECEIVED').locator('..');
  const costBefore = await cost.innerText();
  await actOnLine(app, 'tablet', 'Chicken breast', 'Edit Partial Rejection');
  await expect(photos(app)).toHaveCount(3);
  await app.press('Rejection Images, 1, remove');
  await app.press('Rejected CS, plus');
  await enter(field(app, 'Notes'), 'Two were torn');

  await choose(app, 'Take Picture(s)', []);
  await expect(app.control('Take Picture(s)')).toBeVisible();
  await choose(app, 'Take Picture(s)', [files[0]!]);
  await choose(app, 'Retake', [files[1]!]);
  await choose(app, 'Retake', [{ name: 'broken.txt', mimeType: 'text/plain', buffer: Buffer.from('x') }]);
  await expect(app.text(wentWrong)).toBeVisible();
  await expect(photos(app)).toHaveCount(2);
  await app.press('Rejection Images, 1, remove');
  await app.press('Done');
  await expect(field(app, 'Notes')).toHaveValue('Two were torn');
  await expect(field(app, 'Rejected CS')).toHaveValue('2');
  await expect(photos(app)).toHaveCount(3);

  await choose(app, 'From Library', Array(8).fill(files[2]));
  await expect(app.text('You can only add up to 10 images')).toBeVisible();
  await expect(app.control('From Library')).toHaveCount(0);
  await app.press('Reject');
  await expect(app.text('*2 CS - Damaged')).toBeVisible();
  await expect(cost).not.toHaveText(costBefore, { useInnerText: true });
  const costAfter = await cost.innerText();
  await app.press('Back');
  await continueReceipt(app, 'PO-SIMPLE');
  await expect(app.text('*2 CS - Damaged')).toBeVisible();
  await expect(cost).toHaveText(costAfter, { useInnerText: true });

  await actOnLine(app, 'tablet', 'Chicken breast', 'Reject Item');
  await expect(photos(app)).toHaveCount(10);
  await expect(loader(app)).toHaveCount(0);
  await app.press('Reject');
  await expect(app.text('The item has been rejected')).toBeVisible();
  await app.press('Chicken breast, Cancel Item Rejection');
  await expect(app.text('The item rejection has been cancelled')).toBeVisible();
  await expect(field(app, 'Chicken breast, cs')).toBeEditable();
});

test('a rejected delivery goes to the history with the ticked photograph', async ({ app }) => {
  await app.network.grantPermissions(['camera']);
  await openReceiving(app, 'manager', 'phone');
  await continueReceipt(app, 'PO-TRUCK');
  await app.press('Reject All');
  await expect(app.text(/^Rejecting the delivery/)).toBeVisible();
  await expect(app.control('Reject All')).toBeDisabled();
  await pickReason(app, 'Select Reason');
  await choose(app, 'Take Picture(s)', [files[0]!]);
  await choose(app, 'Retake', [files[1]!]);
  // On a phone the connection may seem to drop while the camera is open.
  await app.network.setOffline(true);
  await expect(app.text('No internet connection')).toBeVisible();
  await app.network.setOffline(false);
  await expect(app.text('No internet connection')).toHaveCount(0);
  await app.press('Rejection Images, 2');
  await app.press('Done');
  await expect(photos(app)).toHaveCount(1);
  await app.press('Reject All');
  await expect(app.text('Receipt has been created with rejected delivery')).toBeVisible();
  await expect(app.text('PO# PO-READY')).toBeVisible();
  await expect(app.text('PO# PO-TRUCK')).toHaveCount(0);
  await app.open('Order History');
  await enter(app.page.getByRole('searchbox'), 'PO-TRUCK');
  await app.press('PO# PO-TRUCK');
  await app.page.getByRole('button', { name: /^Details/ }).click();
  await app.press(/^Receipt Images, 1 /);
  await expect(app.page.getByRole('img', { name: 'Rejection Images, 1' })).toHaveAttribute(
    'src',
    `data:image/png;base64,${files[1]!.buffer.toString('base64')}`,
  );
});

test('a rejection does not open without its reasons, and opens with careless ones', async ({ app }) => {
  await openReceiving(app, 'manager', 'phone');
  await continueReceipt(app, 'PO-READY');
  await expectSurvivesBadReplies(app, {
    address: receiptCall('rejection-reasons'),
    open: () => app.press('Reject All'),
    leave: async () => {},
    emptyText: /^Rejecting the delivery/,
  });
  await pickReason(app, 'Select Reason');
  await expect(app.control('Reject All')).toBeEnabled();
});
