import { endpoint, get, Id, put } from './endpoint';

// Announcements.

export const getBulletins = endpoint((unitId: Id) => get.list<Bulletin>('GET_BULLETINS', { unitId }));
export const acknowledgeBulletins = endpoint((bulletinIds: Id | readonly Id[]) =>
  put('ACKNOWLEDGE_BULLETIN', { query: { bulletinIds } }),
);

export type Bulletin = {
  id: Id;
  senderName: string | null;
  subject: string | null;
  /** HTML. */
  body: string | null;
  /** In UTC, but without a zone suffix. */
  dateTimeCreated: string | null;
  unRead?: boolean | null;
  /** 4, as a number or a text, marks an announcement that must be acknowledged. */
  priority: number | string | null;
};
