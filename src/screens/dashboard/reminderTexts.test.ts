/*
 * Checks the wording of the week and deadline paragraphs, and that they disappear without their
 * dates.
 */
import { reminderTexts } from './reminderTexts';

// Only the zone's abbreviation is fixed, so the expected text does not depend on the machine.
jest.mock('#/foundation/device', () => ({
  ...jest.requireActual<object>('#/foundation/device'),
  getTimeZoneAbbr: () => 'EST',
}));

const deadline = new Date(2025, 0, 15, 17); // in the time of the device
/**
 * The slice cuts ".000Z" off, leaving a UTC time without a zone mark.
 */
const week = {
  weekStartDate: '2024-12-30',
  weekEndDate: '2025-01-05',
  periodNumber: 1,
  periodWeekNumber: 2,
  forcePeriodCloseDateTimeUTC: deadline.toISOString().slice(0, 19),
};

test('a week to close is named by its first day, and its deadline in the time of the device', () => {
  expect(reminderTexts(week).slice(1, 3)).toEqual([
    'Week: 12/30 to 01/05 (Per: 1, Wk: 2) 2024.',
    'The week needs to be closed by: January 15th 2025, at 5:00 pm. EST.',
  ]);
});

test('a paragraph whose date is missing is left out', () => {
  const texts = reminderTexts({ ...week, weekEndDate: undefined, forcePeriodCloseDateTimeUTC: undefined });
  // Five paragraphs less the two undated ones.
  expect(texts).toHaveLength(3);
  expect(texts.join()).not.toContain('Invalid');
});
