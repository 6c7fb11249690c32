import type { Bulletin } from '#/api/announcements';
import type { PendingOrder } from '#/api/approvals';

import { request, sliceReducer } from './slice';
import { unread } from './unread';

// Announcements, the orders that wait for the user's approval, and the next inventory.

type Fields = {
  /** Days to the next scheduled inventory: 0 today, negative when it is overdue, null without one. Not read. */
  remainderDay: number | null;
};
const fields: Fields = { remainderDay: null };

export const notificationReducer = sliceReducer({
  requests: {
    ...unread.notifications,
    bulletin: request<Bulletin[]>('GET_BULLETIN'),
    orderApprovals: request<PendingOrder[]>('GET_ORDER_APPROVAL'),
  },
  fields,
  reset: 'RESET_NOTIFICATIONS',
  ofUnit: ['bulletin', 'orderApprovals', 'remainderDay'],
  setters: { SAVE_REMAINDER_DAY: 'remainderDay' },
  cases: {
    /** The last list stays: an open viewer would close on an empty one, and lose what was read. */
    GET_BULLETIN_ERROR: ({ bulletin }) => ({ bulletin: { ...bulletin, success: false, error: true } }),
    SAVE_BULLETINS: (_, known: Bulletin[]) => ({
      bulletin: { success: false, error: false, response: known },
    }),
  },
});
