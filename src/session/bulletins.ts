import type { Bulletin } from '#/api/announcements';
import type { Id } from '#/api/endpoint';
import { atom } from '#/foundation/atom';
import { acknowledgeBulletinsAction, fetchBulletins, saveBulletins } from '#/store/notificationActions';
import { asList } from '#/store/read';
import { unitIdOf } from '#/store/signedIn';
import { store } from '#/store/store';

const known = () => asList(store.getState().notificationReducer.bulletin);

/** When they were last asked for: what their age is reckoned from. */
export const bulletinsAskedAt = atom(new Date());

/** Asks for the announcements of the current unit. When they fail to come, the last ones stay. */
export async function loadBulletins(): Promise<void> {
  const unitId = unitIdOf();
  bulletinsAskedAt.set(new Date());
  if (unitId !== null) await store.dispatch(fetchBulletins(unitId));
}

/** Tells the service that the user has read them. They show as read everywhere at once; false when it refuses. */
export async function reportRead(ids: readonly Id[]): Promise<boolean> {
  const answer = await store.dispatch(acknowledgeBulletinsAction(ids));
  if (!answer.ok) return false;
  if (answer.outdated) return true;
  const read = (one: Bulletin) => (ids.includes(one.id) ? { ...one, unRead: false } : one);
  store.dispatch(saveBulletins(known().map(read)));
  return true;
}
