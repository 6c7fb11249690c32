import { AcknowledgeAnnouncement } from '#/components/bulletins/AcknowledgeAnnouncement';
import { Button } from '#/components/controls/Button';
import { saveBulletins } from '#/store/notificationActions';
import { store } from '#/store/store';

import { bulletins } from '../headerSamples';
import type { Page } from '../show';

/** There is no service to acknowledge it to: it goes by itself. */
function arrive(): void {
  store.dispatch(saveBulletins(bulletins.map((one) => ({ ...one, priority: 4 }))));
  setTimeout(() => store.dispatch(saveBulletins(bulletins)), 2000);
}

export default {
  states: {
    'for two seconds': () => (
      <>
        <Button buttonText="Open" onButtonPress={arrive} />
        <AcknowledgeAnnouncement />
      </>
    ),
  },
} satisfies Page;
