import { setDateLanguage } from '#/foundation/day';

import { bulletinAge, mustAcknowledge } from './bulletins';

// Written in local time: where the user is, decides what day it was.
const now = new Date('2026-03-10T12:00:00');
const sent = (local: string) => new Date(local).toISOString().slice(0, 19);

test.each([
  { created: '2026-03-10T11:59:50', full: 'a few seconds ago', compact: 'few sec ago' },
  { created: '2026-03-10T11:59:00', full: 'a minute ago', compact: '1m ago' },
  { created: '2026-03-10T11:25:00', full: '35 minutes ago', compact: '35m ago' },
  { created: '2026-03-10T11:00:00', full: 'an hour ago', compact: '1h ago' },
  { created: '2026-03-09T15:01:00', full: '21 hours ago', compact: '21h ago' },
  { created: '2026-03-09T15:00:00', full: '21 hours ago', compact: 'Mar 9th' },
  { created: '2026-03-10T14:00:00', full: 'in 2 hours', compact: 'in 2h' },
])('the age of an announcement of $created', ({ created, full, compact }) => {
  expect(bulletinAge(sent(created), now)).toBe(full);
  expect(bulletinAge(sent(created), now, 'compact')).toBe(compact);
});

test('French ages keep their words', () => {
  setDateLanguage('fr-CA');
  expect(bulletinAge(sent('2026-03-10T10:00:00'), now, 'compact')).toBe('il y a 2 heures');
  setDateLanguage('en-US');
});

test('only what is unread and of the highest priority must be acknowledged, in its order', () => {
  const cases = [
    { unRead: true, priority: 4 },
    { unRead: false, priority: 4 },
    { unRead: true, priority: 3 },
    { unRead: true, priority: '04' },
    { unRead: true, priority: ' 4' },
    { unRead: 'true' as unknown as boolean, priority: 4 },
    { priority: 4 },
    { unRead: true, priority: '4' },
  ].map((one, id) => ({ id, senderName: '', subject: '', body: '', dateTimeCreated: '', ...one }));
  expect(mustAcknowledge(cases).map(({ id }) => id)).toEqual([0, 7]);
});
