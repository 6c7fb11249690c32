/*
 * Checks the texts that label a fiscal week, on a phone's two lines and on a tablet's single one,
 * in English and in French. The sample week crosses a year's end, so only the post date of the
 * tablet label shows a year.
 */
import type { FiscalWeek } from '#/api/inventory';
import { setDateLanguage } from '#/foundation/day';
import { setI18nConfig } from '#/texts';

import { fiscalLines, getFiscalLabel } from './weekLabel';

const week: FiscalWeek = {
  fiscalInventoryId: 1,
  weekStartDate: '2025-12-28T00:00:00',
  weekEndDate: '2026-01-03T00:00:00Z', // that day everywhere, also west of Greenwich
  postDate: '2026-01-06',
  periodNumber: 3,
  periodWeekNumber: 2,
  inventoryStatus: 'OPEN',
};
afterEach(() => {
  setI18nConfig({ languageTag: 'en-US', isRTL: false });
  setDateLanguage('en');
});

test.each([
  {
    language: 'en-US',
    phone: { uperLabel: 'Dec 28 to Jan 03 (Per: 3, Wk: 2)', lowerLabel: 'Post Date: Jan 06' },
    tablet: '12/28 to 01/03 (Per: 3, Wk: 2) - Post Date: 01/06/2026',
  },
  {
    language: 'fr-CA',
    phone: { uperLabel: 'déc. 28 au janv. 03 (Pér: 3, Sem: 2)', lowerLabel: 'Date de report: janv. 06' },
    tablet: '12/28 au 01/03 (Pér: 3, Sem: 2) - Date de report: 01/06/2026',
  },
])('the label of a fiscal week in $language', ({ language, phone, tablet }) => {
  // Texts and month names take their language from separate settings, so both are switched here
  // and both restored after each test.
  setI18nConfig({ languageTag: language, isRTL: false });
  setDateLanguage(language);
  expect(fiscalLines(week)).toEqual(phone);
  expect(getFiscalLabel(week)).toBe(tablet);
});
