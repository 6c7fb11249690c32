import { enter, expect } from '../app';
import { milkCode, searchFor, unknownCode } from '../search';
import { hears } from '../speech';
import { tour } from './tour';

tour('Search', async ({ app, form, isTablet, text, label, stop }) => {
  const launch = async (way: string | RegExp) => {
    await app.press(text('Search'));
    await app.press(way);
  };
  const results = app.page.getByRole('textbox', { name: /, CS$/ }).first();
  async function comeBackFromResults() {
    await expect(results).toBeVisible();
    await app.press(label('back'));
  }
  async function lookUp(code: string) {
    await enter(app.page.getByRole('textbox', { name: text('BarcodeNumber') }), code);
    await app.press(text('Search'));
  }
  await hears(app, 'green tea, alder', 'zzz');
  await app.signIn('manager', form);

  await launch(text('TextSearch'));
  for (const words of ['chicken', 'green tea, alder']) {
    await searchFor(app, words);
    await comeBackFromResults();
  }
  await app.press(label('clear'));
  await expect(app.text('chicken')).toBeVisible();
  await stop('text');
  if (isTablet) {
    await searchFor(app, 'zzz');
    await expect(app.text(text('forBetterResultsPlease'))).toBeVisible();
    await app.press(text('RecentSearches'));
    await stop('no results');
  }
  await app.press(label('back'));

  await launch(label('scanBarcode'));
  await app.control(text('BarcodeEnterMessage')).first().click();
  await lookUp(milkCode);
  await comeBackFromResults();
  await app.press(text('BarcodeRecentSearches'));
  await stop('typed code');
  await lookUp(unknownCode);
  await expect(app.text(text('pleaseAssignBarcode'))).toBeVisible();
  await stop('unknown code');
  await app.press(label('close'));
  await app.press(label('scanBarcode'));
  await app.press(text('BarcodeRecentSearches'));
  await expect(app.text(text('accessToCameraNeeded'))).toBeVisible();
  await stop('no camera');
  await app.press(label('close'));

  await launch(label('voiceSearch'));
  await comeBackFromResults();
  await expect(app.text(text('doYouWantToSearchAgain'))).toBeVisible();
  await stop('voice, again');
  await app.press(text('Yes'));
  await expect(app.text(text(isTablet ? 'noVoiceSearchFound' : 'noProductsAvailable'))).toBeVisible();
  if (isTablet) await app.press(text('recentVoiceSearches'));
  await stop('voice, nothing found');
});
