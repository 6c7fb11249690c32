/*
 * Shows the swipe bar, ready and disabled; a release is only noted.
 */
import { SwipeBar } from '#/components/controls/SwipeBar';
import { translate } from '#/texts';

import { noted, show } from '../show';

export default show(SwipeBar, {
  hears: { onRelease: noted },
  common: {
    distance: 220,
    // A getter, so the text is looked up when `show` spreads `common` at render, not at module
    // load.
    get label() {
      return translate('swipeToSubmitOrder');
    },
    get behind() {
      return translate('Hold');
    },
  },
  states: {
    ready: {},
    disabled: { disabled: true },
  },
});
