import { ToastMessage } from '#/components/Banner';

import { closes, show } from '../show';

export default show(ToastMessage, {
  hears: { onCrossPress: closes },
  opens: true,
  common: { top: 20 },
  states: {
    'connection lost': { type: 1, shouldShowCross: true },
    'not synced': { type: 2 },
    'a warning of the screen': {
      type: 2,
      message: 'Some products of the list could not be added to the cart. Look at the list to see which.',
      shouldShowCross: true,
    },
    'connection back': { type: 3, shouldShowCross: true },
    syncing: { type: 4, ShouldShowLoader: true },
  },
});
