import { getItem } from '#/foundation/storage';

// Whole Unix seconds. The sync stamp tells the service how old the device's inventory is. A row changed on the device
// is marked with the current stamp until the service has confirmed it. Without a stamp the inventory is incomplete or
// outdated, and a download is required.

/**
 * The sync stamp for a download that has just completed. A second is added: what changes within this second is newer.
 */
export const newStamp = (now = Date.now()): string => String(Math.round((now + 1000) / 1000));

/** The mark for an edited row, read for every edit. Never 0 or empty: such a row would not be uploaded. */
export const editMark = async (): Promise<number> => markFrom(await getItem('lastSyncUnixTimestamp'));

export const markFrom = (stamp: string | number | null | undefined): number =>
  Number(stamp) > 0 ? Number(stamp) : Math.floor(Date.now() / 1000);
