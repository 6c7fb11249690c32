/*
 * Shows the notification list at full width with one unread bulletin.
 */
import { Notifications } from '#/components/bulletins/Notifications';

import { noted, show } from '../show';

export default show(Notifications, {
  hears: { closeNotificationModal: noted },
  wide: true,
  states: { 'one unread': {} },
});
