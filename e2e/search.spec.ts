import { App, enter, everyCall, expect, fail, field, holdBack, loader, test, wentWrong } from './app';
import { expectSurvivesBadReplies } from './badReplies';
import { caseFields, productPages } from './guides';
import { casesOf, uploads } from './inventory';
import { itemLoads, openList } from './lists';
import { continueReceipt, openReceiving, scan } from './receiving';
import {
  assignTo,
  expectResultsFor,
  launch,
  milkCode,
  searchFor,
  startRemovingOffline,
  unknownCode,
  watchSearches,
} from './search';
import { hears } from './speech';
import { openTabletInventory } from './tabletInventory';

const recents = (app: App) => app.page.getByRole('button', { name: /, (\d+ items|Dist #: .+)$/ });

async function expectRecents(app: App, ...names: RegExp[]): Promise<void> {
  await expect(recents(app)).toHaveCount(names.length);
  for (const [index, name] of names.entries())
    await expect(recents(app).nth(index)).toHaveAccessibleName(name);
}

/** Nothing that is searched for a list is remembered, and the list loads again afterwards. */
async function searchForList(app: App): Promise<void> {
  await searchFor(app, 'lemons');
  await expectResultsFor(app, 'lemons');
  await app.press('Back');
  await expect(app.text('Recent Searches')).toBeVisible();
  await expect(recents(app)).toHaveCount(0);
  await Promise.all([app.page.waitForResponse(itemLoads), app.press('Back')]);
}

for (const form of ['phone', 'tablet'] as const) {
  test(`a text finds products and is remembered once, also over a restart (${form})`, async ({ app }) => {
    await app.signIn('manager', form);
    const searches = watchSearches(app);
    await launch(app, 'Text Search');
    await app.network.route(productPages, fail, { times: 1 });
    await searchFor(app, 'chicken');
    await expect(app.text(wentWrong)).toBeVisible();
    await app.page.getByRole('searchbox').press('Enter');
    await expectResultsFor(app, 'chicken');
    expect(searches.map(({ searchText }) => searchText)).toEqual(['chicken', 'chicken']);
    await app.press('Back');

    // The quantity is still waiting to be sent when the next search starts.
    await searchFor(app, 'green tea, alder');
    await app.page.getByRole('button', { name: /, CS, plus$/ }).click();
    await app.press('Back');
    await searchFor(app, 'GREEN TEA, ALDER');
    await expect(caseFields(app)).toHaveValue('1');
    await app.press('Back');

    await searchFor(app, 'zzz');
    if (form === 'phone') {
      await expect(app.text('No products available')).toBeVisible();
      await app.press('Back');
    } else {
      await expect(app.text('Sorry, there are no results found for "zzz"')).toBeVisible();
      await app.press('Recent Searches');
    }
    await expectRecents(app, /^zzz, 0 items/, /^green tea, alder, Dist #/, /^chicken, \d\d+ items/);
    await app.press('zzz, Delete');
    await expect(recents(app)).toHaveCount(2);

    await app.restart();
    await launch(app, 'Text Search');
    await expect(recents(app)).toHaveCount(2);
    await recents(app).last().click();
    await expectResultsFor(app, 'chicken');
    await app.press('Back');
    await expectRecents(app, /^chicken/, /^green tea/);
  });

  test(`a typed code finds its product, and Back is ready for the next (${form})`, async ({ app }) => {
    await app.signIn('manager', form);
    await app.press('Search');
    await app.network.route(productPages, fail, { times: 1 });
    await scan(app, milkCode);
    await expect(app.text(wentWrong)).toBeVisible();
    await app.press('SEARCH');
    await expectResultsFor(app, milkCode);
    await app.press('Back');
    await expect(field(app, 'Barcode number')).toHaveValue('');
    await app.press('Recent Barcode Scan Searches');
    await expectRecents(app, new RegExp(`^${milkCode}, Dist #`));

    await app.page.keyboard.press('Escape');
    await app.press('Recent Barcode Scan Searches');
    await recents(app).click();
    await expectResultsFor(app, milkCode);
    if (form === 'tablet') return;

    // The list's own scanner offers the code, too, and searches in place.
    await app.press('Clear');
    await app.press('Scan barcode');
    await app.press('Recent Barcode Scan Searches');
    await recents(app).click();
    await expect(app.page.getByRole('searchbox')).toHaveValue(milkCode);
  });

  test(`a voice search goes on after silence, a failed request and words without hits (${form})`, async ({
    app,
  }) => {
    await hears(app, '', 'hummus', 'zzz', 'green tea, alder', '');
    await app.signIn('manager', form);
    await app.network.route(productPages, fail, { times: 1 });
    await launch(app, 'Voice search');
    await expect(app.text(form === 'phone' ? /^No speech detected/ : /hear you/)).toBeVisible();
    await app.press(form === 'phone' ? 'YES' : 'Voice search');
    await expect(app.text(wentWrong)).toBeVisible();
    await app.press('Voice search');
    await expect(
      app.text(form === 'phone' ? 'No products available' : /no results found for "zzz"/),
    ).toBeVisible();
    await app.press(form === 'phone' ? 'OK' : 'Voice search');
    await expectResultsFor(app, 'green tea, alder');
    await app.press('Back');
    await expect(app.text('Do you want to search again?')).toBeVisible();
    await app.press('Yes');

    if (form === 'tablet') {
      await app.press('Recent Voice Searches');
      await expectRecents(app, /^Green tea, Alder, Dist #/);
      await recents(app).click();
      await expectResultsFor(app, 'Green tea, Alder');
      await app.press('Back');
    }
    await app.press(form === 'phone' ? 'NO' : 'No');
    await expect(app.greeting('.+')).toBeVisible();
  });

  test(`a receipt's unknown barcode is given to a product that a text finds (${form})`, async ({ app }) => {
    await openReceiving(app, 'manager', form);
    await continueReceipt(app, 'PO-TRUCK');
    async function suggest() {
      await app.press('Suggest Barcode and add item to the Receipt');
      await app.press('CONTINUE');
      await expect(app.page.getByRole('searchbox', { name: /^Search for orderable/ })).toBeVisible();
    }
    await scan(app, unknownCode);
    await suggest();
    await expect(app.text('Recent Searches').or(app.control('Scan barcode'))).toHaveCount(0);

    await app.press('Back');
    await app.control('Enter the barcode number').first().click();
    await enter(field(app, 'Barcode number'), unknownCode);
    await app.press('SEARCH');
    await suggest();
    const searches = watchSearches(app);
    await assignTo(app, 'hummus');
    expect(searches).toMatchObject([
      { searchText: 'hummus', findByES: false, selectedAccountIds: { length: 2 } },
    ]);
    await expect(app.text(/^The barcode has been assigned and/)).toBeVisible();
    await scan(app, unknownCode);
    await expect(app.page.getByRole('textbox', { name: /, price$/ }).first()).toHaveAccessibleName(/^Hummus/);
  });
}

test("an empty shopping list's scanner is still there after its hits, and Add Items is not remembered", async ({
  app,
}) => {
  await openList(app, 'phone', 'Summer terrace');
  await app.press('Search');
  await scan(app, milkCode);
  await expectResultsFor(app, milkCode);
  await Promise.all([app.page.waitForResponse(itemLoads), app.press('Back')]);
  await expect(loader(app)).toHaveCount(0);
  await expect(field(app, 'Barcode number')).toHaveValue('');
  await app.press('Close');
  await expect(app.control('Turn the light on')).toBeVisible();
  await app.press('Close');

  await app.control(/^Add Items/).click();
  await searchForList(app);
});

test("a tablet's empty shopping list searches the catalog, and loads again afterwards", async ({ app }) => {
  await openList(app, 'tablet', 'Summer terrace');
  await launch(app, 'Text Search');
  await searchForList(app);
});

test("offline, a tablet's Remove mode finds an item by its typed code", async ({ app }) => {
  await openTabletInventory(app);
  await app.page.getByRole('switch', { name: 'Remove Inventory' }).click();
  await app.network.setOffline(true);
  await app.press('Search');
  await scan(app, milkCode);
  await app.control('Whole milk, CS, plus').first().waitFor();
  await app.press('Back');
  await expect(app.control('Turn the light on')).toBeVisible();
});

test('the text search says that a reply is bad, and lists products without details', async ({ app }) => {
  await app.signIn('manager', 'phone');
  await launch(app, 'Text Search');
  await expectSurvivesBadReplies(app, {
    address: productPages,
    open: () => searchFor(app, 'lemons'),
    leave: async () => {},
    emptyText: 'No products available',
  });
  await expectResultsFor(app, 'lemons');
  await app.press('Back');
  await expectRecents(app, /^lemons, \d+ items/);
});

test('a browser that is still asking for the microphone counts no silence', async ({ app }) => {
  await app.page.addInitScript(() => {
    class Recognizer extends EventTarget {
      start() {
        Object.assign(window, { allow: () => this.dispatchEvent(new Event('start')) });
      }
      abort() {}
    }
    Object.assign(window, { SpeechRecognition: Recognizer, webkitSpeechRecognition: Recognizer });
  });
  await app.page.clock.install();
  await app.signIn('manager', 'phone');
  await launch(app, 'Voice search');
  await app.page.waitForFunction('window.allow !== undefined');
  await app.page.clock.fastForward(5000);
  await expect(app.text(/^Tell me/)).toBeVisible();
  await app.page.evaluate('allow()');
  await app.page.clock.fastForward(4000);
  await expect(app.text(/^No speech detected/)).toBeVisible();
});

test('a voice search that is closed before its answer opens nothing', async ({ app }) => {
  await hears(app, 'chicken');
  await app.signIn('manager', 'phone');
  const { letGo } = await holdBack(app, productPages);
  await launch(app, 'Voice search');
  await expect(app.text('Searching for "chicken"')).toBeVisible();
  await app.press('Close');
  const answered = app.page.waitForResponse(productPages);
  letGo();
  await (await answered).finished();
  await launch(app, 'Text Search');
  await app.press('Back');
  await expect(app.greeting('.+')).toBeVisible();
});

test('offline, text, code and voice end in a removal, which an earlier upload does not disturb', async ({
  app,
}) => {
  const takeOne = () =>
    app.page
      .getByRole('button', { name: /, CS, plus$/, disabled: false })
      .first()
      .click();
  await hears(app, 'zzz', '2000 001 000 205', 'zzz');
  await startRemovingOffline(app);
  await app.press('Search');
  await expect(app.page.getByRole('searchbox', { name: 'Search Items' })).toBeVisible();
  const requests: string[] = [];
  app.network.on('request', (request) => everyCall.test(request.url()) && requests.push(request.url()));

  await searchFor(app, 'zzz');
  await expect(app.text('Sorry, there are no results found for "zzz"')).toBeVisible();
  await searchFor(app, 'sea salt, fine');
  await takeOne();
  await app.press('REMOVE & NEXT');
  await expect(app.page.getByRole('searchbox')).toHaveValue('');
  await expect(app.page.getByRole('searchbox')).toBeFocused();

  await scan(app, unknownCode);
  const prompt = app.page.getByRole('dialog', { name: 'No Results Found' });
  await expect(prompt.getByRole('button')).toHaveCount(1);
  await app.press('Close');
  await enter(field(app, 'Barcode number'), milkCode);
  await app.press('SEARCH');
  await expect(field(app, 'Whole milk, CS')).toBeVisible();
  await app.press('Back');
  await expect(app.control('Turn the light on')).toBeVisible();
  await app.press('Close');

  await app.press('Voice search');
  await expect(app.text(/no results found for "zzz"/)).toBeVisible();
  await app.press('Voice search');
  await expect(field(app, 'Whole milk, CS')).toBeVisible();
  await app.press('Back');
  await expect(app.text(/no results found for "zzz"/)).toBeVisible(); // it has listened again
  await expect(loader(app)).toHaveCount(0);
  expect(requests).toEqual([]);

  await app.press('Close');
  await searchFor(app, 'sea salt, fine');
  await takeOne();
  await expect(async () => {
    await caseFields(app).last().scrollIntoViewIfNeeded();
    await expect(app.text('Sea salt, fine, Norwood')).toBeVisible({ timeout: 500 }); // on the second page
  }).toPass();
  const earlier = app.page.waitForResponse(uploads);
  await app.network.setOffline(false);
  await (await earlier).finished();
  await expect(app.text('Your data is not being synced')).toHaveCount(0);
  const own = app.page.waitForRequest(uploads);
  await app.press('REMOVE & FINISH');
  expect(casesOf(await own)).toEqual([0]);
  await expect(app.text('The inventory has been updated.')).toBeVisible();
});
