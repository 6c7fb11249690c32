import { getItem } from '#/foundation/storage';

// Whole Unix seconds. The stamp tells the service how old the device's copy is; a row changed on the device carries the
// stamp of that time as its mark, until the service has confirmed it. Without a stamp the copy is not complete or not in
// step, and a download is owed.

/** The stamp of a copy that is complete now. A second is added: what changes in this one is newer. */
export const newStamp = (now = Date.now()): string => String(Math.round((now + 1000) / 1000));

/** Read anew for every edit. Never 0 and never empty: such a row would not be sent. */
export const editMark = async (): Promise<number> => markFrom(await getItem('lastSyncUnixTimestamp'));

export const markFrom = (stamp: string | number | null | undefined): number =>
  Number(stamp) > 0 ? Number(stamp) : Math.floor(Date.now() / 1000);
