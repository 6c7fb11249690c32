/*
 * Serves a fixed list of four bulletins and keeps, for each user, the ids that were acknowledged.
 * The list is shared and stays unchanged: a GET lays the asking user's marks over copies of it,
 * and a PUT only adds to those marks. Both are held in memory, so they last as long as this app.
 */
import type { Bulletin } from '../../src/api/announcements';

import { Area } from '../area';

// What the enterprise tells its units.

export const bulletins: Area = (app) => {
  const sent = demoBulletins();
  /** Bulletin ids by user. */
  const read = new Map<number, Set<string>>();

  app.get('/company/v1/api/bulletin', (c) => {
    const { id, hasUrgentNews } = c.var.asker.user;
    // Undefined until this user has acknowledged something; until then unRead stays as the list
    // has it.
    const known = read.get(id);
    return c.json(
      sent.map((one): Bulletin => ({
        ...one,
        unRead: one.unRead && !known?.has(String(one.id)),
        priority: hasUrgentNews ? one.priority : 1,
      })),
    );
  });

  app.put('/company/v1/api/acknowledge/bulletins', (c) => {
    const { id } = c.var.asker.user;
    const ids = c.req.query('bulletinIds')?.split(',') ?? [];
    // Joins old and new marks, so a repeated id changes nothing. Ids stay text, as the query gives
    // them, which is why the GET compares with String(one.id).
    read.set(id, new Set([...(read.get(id) ?? []), ...ids]));
    return c.json({});
  });
};

function demoBulletins(): Bulletin[] {
  // Keeps the first 19 characters, which drops the milliseconds and the Z: the time is UTC, but no
  // longer says so.
  const hoursAgo = (hours: number) => new Date(Date.now() - hours * 3_600_000).toISOString().slice(0, 19);
  return [
    {
      id: 501,
      senderName: 'Food safety',
      subject: 'Recall: smoked salmon, lot 4471',
      body: '<p>Please take smoked salmon of <span style="text-decoration: underline">lot 4471</span> off your shelves today.</p>',
      dateTimeCreated: hoursAgo(2),
      unRead: true,
      priority: '4',
    },
    {
      id: 502,
      senderName: 'Purchasing',
      subject: 'Holiday deliveries',
      body: '<h1>Order two days ahead</h1><p>Distributors do not drive on public holidays.</p>',
      dateTimeCreated: hoursAgo(20),
      unRead: true,
      priority: '4',
    },
    {
      id: 503,
      senderName: 'Purchasing',
      subject: 'New autumn catalog',
      body: '<p>Squash, root vegetables and game are in the catalog now.</p>',
      dateTimeCreated: hoursAgo(75),
      unRead: true,
      priority: 1,
    },
    {
      id: 504,
      senderName: 'Mara Lindqvist',
      subject: 'Thank you',
      body: '<p>The last inventory was closed on time by every unit.</p>',
      dateTimeCreated: hoursAgo(400),
      unRead: false,
      priority: 2,
    },
  ];
}
