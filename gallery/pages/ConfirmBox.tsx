/*
 * Shows the confirmation dialog as a question and as a notice. Both answers go to `closes`, and
 * the texts come from the app's own translations. The names to stress are separate props around
 * the message, so one or two of them can be set, and the notice drops the No button.
 */
import { ConfirmBox } from '#/components/layers/Dialog';
import { translate } from '#/texts';

import { closes, show } from '../show';

export default show(ConfirmBox, {
  hears: { onPressNo: closes, onPressYes: closes },
  opens: true,
  common: { label: translate('DeleteShoppingList'), message: translate('areYouSureYouWantToDelete') },
  states: {
    'a question': {},
    'with a name': { boldText: 'Milk' },
    'with two names': { mainBoldText: 'Milk', middleText: translate('fromShoppingList'), boldText: 'Dairy' },
    'a notice': {
      label: translate('noInternet'),
      message: translate('offlineMessage'),
      hideNoButton: true,
      yesBtnText: 'Ok',
    },
    'longest text': {
      boldText:
        'Organic free-range eggs, extra large, from farms within a hundred miles, tray of 30, 12 trays a case',
    },
  },
});
