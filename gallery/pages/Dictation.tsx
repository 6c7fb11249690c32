/*
 * Shows the dictation layer listening; text and closing both end it.
 */
import { Dictation } from '#/components/search/Dictation';

import { closes, show } from '../show';

export default show(Dictation, {
  hears: { onText: closes, onClose: closes },
  opens: true,
  states: { listening: {} },
});
