import dayjs from 'dayjs';

import type { Bulletin } from '#/api/announcements';
import { utcTimeOf } from '#/foundation/day';

/** Such as "Jan 5, 2024". */
export const bulletinDate = (dateTimeCreated: string | null) =>
  utcTimeOf(dateTimeCreated)?.format('ll') ?? '';

/** Those without a time come last. */
export const byLatest = (one: Bulletin, other: Bulletin) =>
  Number(utcTimeOf(other.dateTimeCreated)) - Number(utcTimeOf(one.dateTimeCreated));

/** How long ago: "2 hours ago", or in the short format "2h ago", which becomes the date for old announcements. */
export function bulletinAge(
  dateTimeCreated: string | null,
  now: Date,
  form: 'full' | 'compact' = 'full',
): string {
  const created = utcTimeOf(dateTimeCreated);
  if (!created) return '';
  const phrase = created.from(now);
  if (form === 'full') return phrase;
  if (dayjs(now).diff(created, 'hour') >= 21) return created.format('MMM Do');
  // The words are English: "a" in "il y a 2 heures" is none of them.
  return dayjs.locale() === 'en'
    ? shortWords.reduce((text, [word, short]) => text.replace(word, short), phrase)
    : phrase;
}

const shortWords = [
  [/\ba few\b/g, 'few'],
  [/\ban?\b/g, '1'],
  [/\bseconds?\b/g, 'sec'],
  [/ minutes?\b/g, 'm'],
  [/ hours?\b/g, 'h'],
] as const;

/** What the user has to acknowledge before anything else, in turn. */
export const mustAcknowledge = (list: readonly Bulletin[]) =>
  list.filter(({ unRead, priority }) => unRead === true && (priority === 4 || priority === '4'));
