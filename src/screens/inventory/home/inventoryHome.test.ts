import type { FiscalWeek } from '#/api/inventory';
import { setDateLanguage } from '#/foundation/day';
import { progressOf } from '#/offline/progress';
import { setI18nConfig } from '#/texts';

import { weekLabel } from './FiscalDateView';
import { nextStep } from './inventorySession';

jest.mock('#/foundation/storage', () => jest.requireActual('../../../../test/memoryStorage'));

describe('what an arrival asks for, once its counts are up', () => {
  const known = { flushed: 'none', isDue: false, isInformed: true } as const;
  test.each([
    { name: 'everything is known', expected: 'nothing' },
    { name: 'counts have just been sent', flushed: 'sent', expected: 'summary' },
    { name: 'no summary or weeks so far', isInformed: false, expected: 'summary' },
    { name: 'the copy is out of date', isDue: true, expected: 'download' },
    { name: 'counts are stuck', flushed: 'failed', isDue: true, isInformed: false, expected: 'nothing' },
    { name: 'no connection', flushed: 'offline', isInformed: false, expected: 'nothing' },
    { name: 'automatic sync is off', flushed: 'off', isDue: true, expected: 'nothing' },
  ] as const)('$name: $expected', ({ name: _, expected, ...changes }) => {
    expect(nextStep({ ...known, ...changes })).toBe(expected);
  });
});

describe('the label of a fiscal week', () => {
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
  ])('$language', ({ language, phone, tablet }) => {
    setI18nConfig({ languageTag: language, isRTL: false });
    setDateLanguage(language);
    expect(weekLabel(week, 'phone')).toEqual(phone);
    expect(weekLabel(week, 'tablet')).toBe(tablet);
  });
});

test('a location without products counts as completed', () => {
  const location = (productProgressCurrent: number, productProgressTarget: number) => ({
    productProgressCurrent,
    productProgressTarget,
  });
  expect(progressOf([location(5, 10), location(4, 4), location(0, 0)])).toEqual({
    items: { done: 9, all: 14 },
    locations: { done: 2, all: 3 },
  });
});
