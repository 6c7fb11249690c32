import dayjs, { Dayjs } from 'dayjs';
import 'dayjs/locale/fr-ca';
import advancedFormat from 'dayjs/plugin/advancedFormat';
import localizedFormat from 'dayjs/plugin/localizedFormat';
import relativeTime from 'dayjs/plugin/relativeTime';

[advancedFormat, localizedFormat, relativeTime].forEach((plugin) => dayjs.extend(plugin));

// Calendar days. "2026-03-01" is that day everywhere: parsed as an instant it would be the day before, west of Greenwich.

export type Day = Dayjs;

/** Month and weekday names are French for "fr-CA", else English. */
export const setDateLanguage = (languageCode: string | null | undefined) =>
  dayjs.locale(languageCode === 'fr-CA' ? 'fr-ca' : 'en');

/**
 * The calendar day that a text names as "YYYY-MM-DD" or "MM/DD/YYYY", at local midnight; null when it names none. A time
 * of day is left out.
 */
export function dayOf(text: string | null | undefined): Day | null {
  const iso = (text ?? '').replace(/^(\d{2})\/(\d{2})\/(\d{4})/, '$3-$1-$2');
  const [, year, month, date] = /^(\d{4})-(\d{2})-(\d{2})/.exec(iso) ?? [];
  if (!year) return null;
  const day = dayjs(new Date(Number(year), Number(month) - 1, Number(date)));
  return day.month() === Number(month) - 1 ? day : null;
}

/**
 * The instant that a text of the service names; of "MM/DD/YYYY" only the day. Texts that are not quite ISO are left to
 * the JavaScript engine, and a device's reads fewer of them than a browser's.
 */
export function timeOf(text: string | null | undefined): Day | null {
  if (!text || !/^\d{4}-\d{2}-\d{2}/.test(text)) return dayOf(text);
  const time = dayjs(text.replace(/^(.{10}) /, '$1T').replace(/ (?=[+-])/, ''));
  return time.isValid() ? time : null;
}

/** The instant of a "YYYY-MM-DD HH:mm:ss" that is UTC, whatever follows it. A "T" may stand for the blank. */
export function utcTimeOf(text: string | null | undefined): Day | null {
  const [, day, time = '00:00'] = /^(\d{4}-\d\d-\d\d)(?:[T ](\d\d:\d\d(?::\d\d)?))?/.exec(text ?? '') ?? [];
  return day ? timeOf(`${day}T${time}Z`) : null;
}

/** What stands before the time in a date that the service has formatted. */
export const datePart = (formatted: string | null | undefined) => formatted?.split(' ')[0];

export const today = (now: Date = new Date()): Day => dayjs(now).startOf('day');

/** An instant as the service takes it: "2026-03-05T14:30:00Z". */
export const utcSeconds = (instant: Day): string => instant.toISOString().replace(/\.\d+Z$/, 'Z');
