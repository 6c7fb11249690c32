import type { Locator } from '@playwright/test';

import { onLine, openApprovals, openPending, record } from './approvals';
import { App, bodiesOf, enter, expect, field, Form, holdBack, loader, rewrite, test } from './app';
import { cartButton, checkOut, openCart, swipe } from './cart';
import { openGuide } from './guides';
import { openInventory, openLevels } from './inventory';
import { openList } from './lists';
import { openHistory, search } from './orders';
import { continueReceipt, openReceiving, receiptCall } from './receiving';
import { location, openHome, openTabletInventory } from './tabletInventory';

// Some fingers press twice by habit, and the second tap hits whatever the first one has put in its place.

async function centreOf(control: Locator) {
  const { x, y, width, height } = (await control.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

/** Where the question's YES stands under the finger, it still waits for an answer. */
async function expectQuestion(app: App, decision: RegExp) {
  const control = app.control(decision).nth(2);
  await control.click();
  const yes = await centreOf(app.control('YES'));
  await app.press('NO');
  await control.hover();
  await expect(async () => {
    const { x, y } = await centreOf(control);
    await app.page.mouse.wheel(x - yes.x, 0);
    await app.page.mouse.wheel(0, y - yes.y);
    expect(Math.abs(x - yes.x)).toBeLessThan(50); // the button is wide
    expect(Math.abs(y - yes.y)).toBeLessThan(20);
  }).toPass();

  const decided = record(app, /OrderWorkflow$/);
  for (const gap of [60, 150, 250]) {
    await app.doubleTap(control, gap);
    await app.press('NO');
  }
  expect(decided).toEqual([]);
}

test('two taps do what one does (phone)', async ({ app }) => {
  await openApprovals(app, 'phone');
  await expectQuestion(app, /^APPROVE, /);

  await app.open('Shopping Lists');
  await app.doubleTap(app.control('Plus'), 150);
  await app.page.keyboard.type('Brunch');
  const created = bodiesOf(app, /\/shoppinglist\?/);
  await app.doubleTap(app.control('CREATE'), 60);
  await expect(app.text('New list has been created')).toBeVisible();
  expect(created.filter(Boolean)).toHaveLength(1);
  await app.press('Back');

  await app.open('Receiving');
  await continueReceipt(app, 'PO-TRUCK');
  await app.press('Plus');
  await app.doubleTap(app.control('Close').first(), 150); // the last toast may still have one, too
  await expect(app.control('Close Receipt')).toBeVisible();
});

test('two taps do what one does (tablet)', async ({ app }) => {
  await app.signIn('manager', 'tablet');
  await expectQuestion(app, /^DENY, /);
});

test('a field can be typed into in the very frame that shows it', async ({ app }) => {
  await openTabletInventory(app);
  const isTyped = app.page.evaluate(
    () =>
      new Promise<void>((done) => {
        const watcher = new MutationObserver(() => {
          document.querySelector<HTMLInputElement>('input[aria-label="Paper towels, CS"]')?.focus();
          if (document.activeElement?.tagName !== 'INPUT') return; // a loader may still lie over it
          watcher.disconnect();
          for (const digit of '26') document.execCommand('insertText', false, digit);
          done();
        });
        watcher.observe(document.body, { childList: true, subtree: true, attributes: true });
      }),
  );
  await location(app, 'Paper goods').click();
  await isTyped;
  await expect(app.control('Done')).toBeVisible();
  await app.press('5');
  await expect(field(app, 'Paper towels, CS')).toHaveValue('265');
});

const gaps = [80, 200, 350];

/** Taps a field twice, types, and looks whose count that is. */
async function typeInto(app: App, name: string, gap: number) {
  await app.doubleTap(field(app, name), gap);
  await expect(field(app, name)).toBeFocused();
  await app.page.keyboard.type('7');
  await expect(field(app, name)).toHaveValue('7');
}

/** Presses plus a second time when the counted product has left the UNCOUNTED tab. */
async function countOnce(app: App, counted: string, next: string, gap: number) {
  await app.doubleTap(app.control(`${counted}, plus`), gap);
  await expect(field(app, counted)).toHaveCount(0);
  await expect(field(app, next)).toHaveValue('');
}

async function stopEditing(app: App, form: Form, ...edit: (string | RegExp)[]) {
  await openList(app, form, 'Wine cellar');
  for (const gap of gaps) {
    for (const name of edit) await app.press(name);
    await app.doubleTap(app.control('Back'), gap);
    await expect(field(app, 'Pinot noir, CS')).toBeVisible();
    await expect(app.control(edit[0]!)).toBeVisible();
  }
}

const movers: Record<string, (app: App) => Promise<unknown>> = {
  async 'a field of the inventory table, whose row scrolls to the middle'(app) {
    await openTabletInventory(app, 'counter', 'Paper goods');
    for (const [at, gap] of gaps.entries()) {
      await typeInto(app, ['Paper towels, CS', 'Take-away boxes, CS', 'Aluminium foil, EA'][at]!, gap);
      await app.press('Done');
    }
  },
  async 'a field below rows that leave the UNCOUNTED tab'(app) {
    await openInventory(app);
    await openLevels(app, 'Walk-in cooler', 'Dairy', 'Top shelf');
    await app.press('UNCOUNTED (96)');
    for (const [at, gap] of gaps.entries())
      await typeInto(app, ['Whole milk, CS', 'CRÈME FRAÎCHE, CS', 'Buttermilk, CS'][at]!, gap);
  },
  async 'plus, when the counted row has just made room for the next'(app) {
    await openInventory(app);
    await openLevels(app, 'Walk-in cooler', 'Dairy', 'Top shelf');
    await app.press('UNCOUNTED (96)');
    await countOnce(app, 'Whipping cream 35%, CS', 'CRÈME FRAÎCHE, CS', 1700);
  },
  async 'plus, when the counted card has just made room for the next'(app) {
    await openTabletInventory(app, 'counter', 'Walk-in cooler', 'Dairy', 'Top shelf');
    await app.press('Cards');
    await app.press('UNCOUNTED ( 96 )');
    await countOnce(app, 'Whole milk, CS', 'Whipping cream 35%, CS', 3200);
  },
  async 'plus in the cart, when a line typed down to 0 has just made room for the next'(app) {
    await openCart(app, 'tablet', [['cream', 1], ['buttermilk', 1], ['eggWhites', 1]]); // prettier-ignore
    const { x, y } = await centreOf(app.control('Buttermilk, CS, plus'));
    await field(app, 'Whipping cream 35%, CS').click();
    await app.press('0');
    await app.page.clock.pauseAt(Date.now() + 10_000);
    await app.press('Done');
    await app.page.clock.runFor(150);
    await expect(field(app, 'Whipping cream 35%, CS')).toHaveCount(0);
    await app.page.mouse.click(x, y);
    await app.page.clock.resume();
    await app.press('Buttermilk, CS, plus');
    await expect(field(app, 'Buttermilk, CS')).toHaveValue('2');
    await expect(field(app, 'Liquid egg whites, CS')).toHaveValue('1');
  },
  async 'a button that does something else, touched beside its text'(app) {
    await openCart(app, 'phone', [['milk', 2]]);
    await app.press('Whole milk');
    for (const gap of gaps) {
      await app.doubleTap(app.control('UPDATE QUANTITY'), gap, { x: 20, y: 24 });
      await expect(app.control('UPDATE CART')).toBeVisible();
      await app.press('Expand');
    }
  },
  async 'Back, which leads from the results to the comparison'(app) {
    await openApprovals(app, 'tablet');
    await openPending(app, 'Catering event');
    await onLine(app, 'tablet', 'Whole milk', 'replace');
    for (const gap of gaps) {
      await search(app, 'ketchup');
      await expect(field(app, 'Ketchup, CS')).toBeVisible();
      await app.doubleTap(app.control('Back'), gap);
      await expect(app.text(/^REASON FOR/)).toBeVisible();
    }
  },
  'Back, which ends the editing of default quantities on phones': (app) =>
    stopEditing(app, 'phone', 'Edit Default QTYs'),
  'Back, which ends the editing of default quantities on tablets': (app) =>
    stopEditing(app, 'tablet', 'More', 'Edit Default Quantities'),
  'Back, which ends the rearranging of a list': (app) =>
    stopEditing(app, 'tablet', /^Sort By/, 'Change Sequence', 'Done'),
  async 'a field of the cart, above which the keypad opens'(app) {
    await openCart(app, 'tablet', [['patties', 1], ['brisket', 1], ['milk', 1]]); // prettier-ignore
    for (const [at, gap] of gaps.entries()) {
      await typeInto(app, ['Whole milk, CS', 'Beef brisket, CS', 'Beef patties, CS'][at]!, gap);
      await app.press('Done');
    }
  },
  async 'minus, where it takes a product out of the selected ones'(app) {
    await openReceiving(app, 'manager', 'phone');
    await continueReceipt(app, 'PO-TRUCK');
    await app.press('Plus');
    await enter(app.page.getByRole('searchbox'), 'milk');
    await app.page.getByRole('searchbox').press('Enter');
    const minus = app.page.getByRole('button', { name: /, cs, minus$/ });
    const plus = app.page.getByRole('button', { name: /, cs, plus$/ });
    for (let left = 0; left < 5; left++) await plus.nth(left).click();
    await app.press('Selected (5)');
    for (const [at, gap] of gaps.entries()) {
      await app.doubleTap(minus.first(), gap);
      await expect(app.control(`Clear All (${4 - at})`)).toBeVisible();
    }
  },
  async '"Cancel Replacement", whose place "Remove" takes'(app) {
    await openApprovals(app, 'tablet');
    await openPending(app, 'Catering event');
    for (const gap of gaps) {
      await onLine(app, 'tablet', 'Whole milk', 'replace');
      await search(app, 'ketchup');
      await app.press('Ketchup, CS, plus');
      await app.press('REPLACE');
      await app.press('SAVE REPLACEMENT');
      await app.doubleTap(app.control('Ketchup, Cancel Replacement'), gap, { x: 10, y: 40 }); // it stands a little lower
      await expect(app.control('Whole milk, Remove')).toBeVisible();
    }
  },
};

for (const [title, taps] of Object.entries(movers))
  test(`the second tap does nothing on ${title}`, ({ app }) => taps(app).then(() => undefined));

/** Taps a place 100 ms after a control has gone. The page itself times it, as a busy machine would tap too late. */
const tapOnceGone = (app: App, name: string, place: { x: number; y: number }) =>
  app.page.evaluate(
    ([gone, { x, y }]) =>
      new Promise<void>((done) => {
        const tap = () => done((document.elementFromPoint(x, y) as HTMLElement).click());
        const watcher = new MutationObserver(() => {
          if (document.querySelector(`[aria-label="${gone}"]`)) return;
          watcher.disconnect();
          setTimeout(tap, 100);
        });
        watcher.observe(document.body, { childList: true, subtree: true, attributes: true });
      }),
    [name, place] as const,
  );

test('a press at the menu opens no entry that only passes by', async ({ app }) => {
  await app.controlClock();
  await app.signIn('manager', 'phone');
  await expect(loader(app)).toHaveCount(0);
  await app.page.clock.pauseAt(Date.now() + 10_000);
  await app.press('Menu');
  await app.page.clock.runFor(530);
  await app.page.mouse.click(107, 270); // where Order Approvals comes to stand
  await app.page.clock.resume();
  await app.press('Receiving');
  await expect(app.page.getByRole('heading', { name: 'Receiving' })).toBeVisible();
});

test('a tap on a delivery that has just closed up opens nothing', async ({ app }) => {
  await openReceiving(app, 'manager', 'phone');
  const first = app.page.getByRole('button', { name: /RECEIPT, PO# / }).first();
  const name = (await first.getAttribute('aria-label'))!;
  const place = await centreOf(first);
  await first.click();
  await expect(app.page.getByRole('textbox', { name: /, price$/ }).first()).toBeVisible();
  await expect(loader(app)).toHaveCount(0);
  await rewrite<{ content: unknown[] }>(app, receiptCall('orders'), (page) => ({
    ...page,
    content: page.content.slice(1), // somebody else has closed it
  }));
  const tapped = tapOnceGone(app, name, place);
  await app.press('Back');
  await tapped;
  await app.page.waitForTimeout(300);
  await first.click(); // still on the list, and it can be pressed again
  await expect(app.page.getByRole('textbox', { name: /, price$/ }).first()).toBeVisible();
});

test('quick presses that are meant all count', async ({ app }) => {
  await openCart(app, 'tablet', [['patties', 1], ['brisket', 1], ['milk', 1]]); // prettier-ignore
  await field(app, 'Beef patties, CS').click();
  const keys = ['0', 'Next', '5', 'Next', 'Next', '7'];
  const places = await Promise.all(keys.map((key) => centreOf(app.control(key))));
  for (const { x, y } of places) {
    await app.page.mouse.click(x, y);
    await app.page.waitForTimeout(150);
  }
  await expect(field(app, 'Beef patties, CS')).toHaveCount(0); // typed down to 0
  await expect(field(app, 'Beef brisket, CS')).toHaveValue('5');
  await expect(field(app, 'Whole milk, EA')).toHaveValue('7'); // its cases were passed over

  await app.press('Done');
  await app.doubleTap(app.control('Whole milk, CS, plus'), 100);
  await expect(field(app, 'Whole milk, CS')).toHaveValue('3');

  // The row has scrolled below the finger, and the list can be scrolled further at once.
  await openHome(app, 'Paper goods');
  const towels = field(app, 'Paper towels, CS');
  const { x, y } = await centreOf(towels);
  await app.page.mouse.click(x, y);
  await expect.poll(async () => (await centreOf(towels)).y).toBeLessThan(y - 100);
  await app.page.mouse.wheel(0, 2000);
  await expect(towels).not.toBeInViewport();
});

// With a mouse the focus goes when its button is down, and not with the click.
test('a press that takes the focus from a field does its work', async ({ app }) => {
  await openCart(app, 'tablet', [['cream', 1], ['buttermilk', 1], ['eggWhites', 1], ['milk', 1]]); // prettier-ignore
  const saveForLater = async (product: string) => {
    await app.control(`${product}, Save For Later`).click({ delay: 150 });
    await expect(field(app, `${product}, CS`)).toHaveCount(0);
    await expect(loader(app)).toHaveCount(0);
  };
  await field(app, 'Whole milk, CS').click();
  await app.page.keyboard.type('2');
  await expect(app.control('Done')).toBeVisible();
  const { x, y } = await centreOf(app.control('Whole milk, CS, plus'));
  for (let press = 0; press < 3; press++) await app.page.mouse.click(x, y, { delay: 150 });
  await expect(field(app, 'Whole milk, CS')).toHaveValue('5');

  await app.press('Whipping cream 35%, Add Item Notes');
  await expect(field(app, 'ITEM NOTES')).toBeFocused();
  await app.page.mouse.wheel(0, -2000); // further down the browser scrolls by as much as the box takes
  await expect(app.control(/^Coastline Foods/)).toBeInViewport({ ratio: 1 });
  await saveForLater('Buttermilk'); // the empty box closes above it
  await field(app, 'Whipping cream 35%, CS').click();
  await app.page.keyboard.type('0');
  await saveForLater('Liquid egg whites'); // the emptied line leaves above it
});

test('numbers typed on a number pad reach their products, also past one that has no field', async ({
  app,
}) => {
  await openGuide(app, 'tablet', ['Main order guide', 'Frozen', 'Meat and fish', 'Fish and seafood']);
  await field(app, 'Salmon fillet, skin on, CS').click();
  await app.page.keyboard.type('12\n15\n', { delay: 150 });
  await expect(field(app, 'Cod loins, CS')).toHaveValue('15');
  await expect(field(app, 'Salmon fillet, skin on, CS')).toHaveValue('12');

  await app.press('Salmon fillet, skin on, CS, plus');
  await app.page.keyboard.press('ControlOrMeta+z'); // the browser would take back what was typed last, wherever it was
  await app.page.keyboard.type('4');
  await expect(field(app, 'Salmon fillet, skin on, CS')).toHaveValue('4');
  await expect(field(app, 'Cod loins, CS')).toHaveValue('15');
});

test('a minus sign leaves the numbers that can not go below zero', async ({ app }) => {
  const { keyboard } = app.page;
  const expectLeft = async (name: string) => {
    const value = await field(app, name).inputValue();
    await field(app, name).click();
    await keyboard.press('-');
    await keyboard.insertText('-'); // by a soft keyboard
    await keyboard.press('Enter');
    await expect(field(app, name)).toHaveValue(value);
  };
  await openCart(app, 'tablet', [['cream', 12], ['oats', 2]]); // prettier-ignore
  await expectLeft('Whipping cream 35%, CS');
  await app.press('Done');
  await app.press('Whipping cream 35%, CS, plus');
  await keyboard.press('-');
  await expect(field(app, 'Whipping cream 35%, CS')).toHaveValue('13');

  await app.open('Receiving');
  await continueReceipt(app, 'PO-TRUCK');
  await expectLeft('Whole milk, cs, price');
  await expectLeft('Whole milk, temperature');
  await field(app, 'Whole milk, temperature').click();
  await app.control('Whole milk, temperature, plus').click(); // by a touchpad's tap, which is shorter than a press
  await keyboard.press('-');
  await keyboard.type('4\n');
  await expect(field(app, 'Whole milk, temperature')).toHaveValue('4°');
});

test('what is typed after plus or minus replaces the number', async ({ app }) => {
  await openGuide(app, 'tablet', ['Main order guide', 'Fresh', 'Dairy and eggs', 'Cheese']);
  const cheddar = field(app, 'Cheddar, aged, CS');
  const pressBehind = async () => {
    const { width, height } = (await cheddar.boundingBox())!;
    await cheddar.click({ position: { x: width * 0.8, y: height / 2 } });
  };
  // Each leaves a 1, so that the first digit is no change.
  for (const [before, product, step, left] of [
    ['0', 'Cheddar, aged, CS', 'plus', '12'],
    ['2', 'Cheddar, aged, CS', 'minus', '12'],
    ['1', 'Brie, CS', 'plus', '1'],
  ] as const)
    for (const isPressedAgain of [false, true]) {
      await field(app, 'Brie, CS').click();
      await cheddar.click();
      await app.page.keyboard.type(before);
      await app.press(`${product}, ${step}`);
      if (isPressedAgain) await pressBehind();
      await app.page.keyboard.type('12');
      await expect(isPressedAgain ? cheddar : field(app, product)).toHaveValue('12');
      await expect(cheddar).toHaveValue(isPressedAgain ? '12' : left);
    }
  await pressBehind(); // this number was typed
  await app.page.keyboard.type('5');
  await expect(cheddar).toHaveValue('125');

  await app.press('Cheddar, aged, CS, minus');
  await pressBehind();
  await app.press('7');
  await expect(cheddar).toHaveValue('7');
  await app.press('Delete'); // leaves a 0
  await app.press('5');
  await expect(cheddar).toHaveValue('5');
  await app.press('Cheddar, aged, CS, plus');
  await app.page.keyboard.type('1');
  await expect(cheddar).toHaveValue('1');
  await app.press('Done');
  await app.press('Cheddar, aged, CS, minus'); // to 0, where it goes off
  await app.page.keyboard.type('4');
  await expect(cheddar).toHaveValue('4');
  await app.press('Done');
  await app.press('Cheddar, aged, CS, plus');
  await app.page.keyboard.press('Shift+Tab'); // back to the number beside it
  await app.page.keyboard.type('6');
  await expect(cheddar).toHaveValue('6');
  await app.press('Done');
  await app.control('Mozzarella, shredded, CS, minus').click({ force: true }); // it is off
  await app.page.keyboard.type('3');
  await expect(field(app, 'Mozzarella, shredded, CS')).toHaveValue('3');
  await app.page.keyboard.press('Tab');
  await expect(field(app, 'Mozzarella, shredded, EA')).toBeFocused();
});

test('the Tab key leads whoever types past the links that would delete a product', async ({ app }) => {
  await openCart(app, 'tablet', [
    ['patties', 3],
    ['brisket', 1],
  ]);
  const type = async (product: string, first: string, quantity: string) => {
    await app.page.keyboard.type(first, { delay: 50 });
    await app.page.keyboard.press('Tab');
    await app.page.keyboard.type(quantity, { delay: 50 });
    await app.page.keyboard.press('Enter');
    await expect(field(app, `${product}, CS`)).toHaveValue(quantity);
  };
  await app.press('Beef patties, Add Item Notes');
  await expect(field(app, 'ITEM NOTES')).toBeFocused();
  await type('Beef brisket', 'Lean', '4');
  await field(app, 'Beef patties, CS').click();
  await type('Beef brisket', '4', '5');

  await checkOut(app);
  await app.press('Distributor Stock Check Validation');
  await swipe(app);
  await expect(loader(app)).toHaveCount(0);
  await field(app, 'Beef patties, CS').click();
  await type('Beef brisket', '3', '7');
  await expect(field(app, 'Beef patties, CS')).toHaveValue('3');
});

test('presses on one plus are for one product, whatever closes above it', async ({ app }) => {
  await openCart(app, 'tablet', [['oats', 5], ['quinoa', 2], ['ketchup', 2], ['milk', 1]]); // prettier-ignore
  const pressPlus = async (product: string) => {
    const { x, y } = await centreOf(app.control(`${product}, CS, plus`));
    for (let press = 0; press < 3; press++) {
      await app.page.waitForTimeout(350); // rows that have moved take presses again by then
      await app.page.mouse.click(x, y, { delay: 70 });
    }
    await expect(field(app, `${product}, CS`)).toHaveValue('5');
  };
  await app.press('Quinoa, white, Add Item Notes');
  await expect(field(app, 'ITEM NOTES')).toBeFocused();
  await pressPlus('Ketchup');
  await expect(field(app, 'ITEM NOTES')).toHaveCount(0);
  await field(app, 'Rolled oats, CS').click();
  await app.page.keyboard.press('Backspace');
  await pressPlus('Quinoa, white');
  const ketchup = field(app, 'Ketchup, CS');
  await expect(ketchup).toHaveValue('5');

  await ketchup.click();
  await app.page.keyboard.type('4');
  await app.press('Whole milk, CS, minus'); // to 0, and the line leaves
  await expect(field(app, 'Whole milk, CS')).toHaveCount(0);
  await app.page.keyboard.type('12');
  await expect(ketchup).toHaveValue('12');
});

/** Unlike a mouse, a finger leaves the app time to render between its release and its click. */
async function touch(app: App, { x, y }: { x: number; y: number }, meanwhile?: () => Promise<unknown>) {
  const finger = await app.network.newCDPSession(app.page);
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }] });
  await meanwhile?.();
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}

/** Touches a control right beside its picture or text, which the browser takes for a touch of that. */
async function touchEdges(app: App, control: Locator) {
  const { x, y, width, height } = (await control.locator('> *').boundingBox())!;
  for (const beside of [-0.4, width + 0.4]) await touch(app, { x: x + beside, y: y + height / 2 });
  for (const beside of [-0.4, height + 0.4]) await touch(app, { x: x + width / 2, y: y + beside });
}

test("both thumbs type on a tablet's keys, in the order of coming down", async ({ app }) => {
  await app.start('tablet', '/gallery/TabletFrame');
  const milk = field(app, 'Milk, case');
  await milk.click();
  const hands = await app.network.newCDPSession(app.page);
  const tell = (does: 'Start' | 'End' | 'Cancel', ...touchPoints: { x: number; y: number }[]) =>
    hands.send('Input.dispatchTouchEvent', { type: `touch${does}`, touchPoints });
  const pressTogether = async (first: string, second: string) => {
    const one = { ...(await centreOf(app.control(first))), id: 1 };
    const other = { ...(await centreOf(app.control(second))), id: 2 };
    await tell('Start', one);
    await tell('Start', one, other);
    await tell('End', other); // it leaves first
    await tell('End', one);
  };
  // As an iPad's own keyboard can leave the page.
  await app.page.addStyleTag({ content: 'html { height: 110% }' });
  await app.page.evaluate(() => scrollTo(0, 50));
  await pressTogether('1', '2');
  await tell('Start', await centreOf(app.control('6')));
  await tell('Cancel'); // Android's way back begins so
  await pressTogether('5', 'Done');
  await expect(app.control('Done')).toHaveCount(0);
  await expect(milk).toHaveValue('125');
});

test("a phone's keyboard stays open at plus and minus, and so the list stays under the finger", async ({
  app,
}) => {
  await openGuide(app, 'phone', ['Main order guide', 'Fresh', 'Dairy and eggs', 'Cheese']);
  const brie = field(app, 'Brie, EA');
  /** As on Android: it takes its room from the page while a field has the focus. */
  const showKeyboard = async () => {
    await app.page.waitForTimeout(200);
    const isOpen = (await app.page.locator('input:focus').count()) > 0;
    await app.page.setViewportSize({ width: 390, height: isOpen ? 540 : 844 });
  };
  const press = async (step: 'plus' | 'minus', times: number) => {
    const place = await centreOf(app.control(`Brie, EA, ${step}`));
    for (let turn = 0; turn < times; turn++) {
      await touch(app, place);
      await showKeyboard();
    }
  };
  await brie.click();
  await showKeyboard();
  await brie.scrollIntoViewIfNeeded();
  await app.page.keyboard.type('2');
  const browser = await app.network.newCDPSession(app.page);
  await browser.send('Emulation.setPageScaleFactor', { pageScaleFactor: 1.01 }); // an iPhone zooms in on small texts
  await press('plus', 3);
  await expect(brie).toHaveValue('5');
  await press('minus', 7); // it goes off at 0
  await expect(brie).toBeFocused();
  await expect(brie).toHaveValue('');

  await expect(async () => {
    await app.page.setViewportSize({ width: 390, height: 844 }); // Android's back key closes it, and leaves the focus
    await press('plus', 1); // in vain right after the rows have moved
    await expect(brie).not.toBeFocused({ timeout: 500 }); // and it stays closed
  }).toPass();
});

test('touches at the edges of a picture or a text count', async ({ app }) => {
  await openTabletInventory(app, 'counter', 'Paper goods');
  await app.press('Cards');
  const napkins = field(app, 'Paper napkins, CS');
  await touchEdges(app, app.control('Paper napkins, CS, plus'));
  await expect(napkins).toHaveValue('6');
  await napkins.click();
  await touchEdges(app, app.control('1'));
  await expect(napkins).toHaveValue('1111');
});

test('a touch in the middle of a temperature opens its scales', async ({ app }) => {
  await openReceiving(app, 'manager', 'phone');
  await continueReceipt(app, 'PO-TRUCK');
  const scale = app.control('Whole milk, temperature, Fahrenheit');
  await touch(app, await centreOf(scale));
  await expect(scale).toHaveAttribute('aria-expanded', 'true');
});

async function clickSlowly(app: App, { x, y }: { x: number; y: number }, meanwhile: () => Promise<unknown>) {
  await app.page.mouse.move(x, y);
  await app.page.mouse.down();
  await meanwhile();
  await app.page.mouse.up();
}

for (const [word, press] of Object.entries({ touch, click: clickSlowly }))
  test(`a ${word} of the cart counts, though its total arrives meanwhile`, async ({ app }) => {
    await openGuide(app, 'phone', ['Main order guide', 'Frozen', 'Meat and fish', 'Fish and seafood']);
    const total = await holdBack(app, '**/cartsummaryinfo?*');
    await app.page
      .getByRole('button', { name: /, CS, plus$/ })
      .first()
      .click();
    await total.asked;
    await press(app, await centreOf(cartButton(app)), async () => {
      total.letGo();
      await expect(cartButton(app)).toHaveAccessibleName(/, 1 item$/);
    });
    await expect(app.control('DELETE ALL ITEMS')).toBeVisible();
  });

test('an order that is put into the cart leaves the others free, and a second tap leaves it there', async ({
  app,
}) => {
  await openHistory(app, 'phone');
  const reorder = app.control('PO# PO-SHORT, Reorder');
  const place = await centreOf(reorder);
  const answer = await holdBack(app, '**/addordertocart?*');
  await touch(app, place);
  await answer.asked;
  await touch(app, place, async () => {
    answer.letGo();
    await expect(reorder).toHaveCount(0);
    await expect(loader(app)).toHaveCount(0);
  });
  await app.page.waitForTimeout(500);
  await expect(app.control('PO# PO-SHORT, Remove From Cart')).toBeVisible();

  const next = 'PO# PO-INVOICED, Reorder';
  await app.control(next).scrollIntoViewIfNeeded();
  const opened = tapOnceGone(app, next, await centreOf(app.control('PO# PO-SPLIT')));
  await app.press(next);
  await opened;
  await expect(app.control('Back')).toBeVisible();
});
