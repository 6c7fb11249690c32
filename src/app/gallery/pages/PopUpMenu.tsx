import { PopUpMenu } from '#/components/BottomSheet';

import { closes, show } from '../show';

const entries = (names: readonly string[]) =>
  names.map((displayName) => ({ displayName, onPressAction: () => {} }));

export default show(PopUpMenu, {
  hears: { onCancelPress: closes },
  opens: true,
  states: {
    'four actions': { data: entries(['Duplicate', 'Rename', 'Make private', 'Delete']) },
    'one action': { data: entries(['Add New Location']) },
    empty: { data: [] },
    'in other colours': { data: entries(['Add item note']), textColor: '#038487', cancelColor: '#2C3A3A' },
    'more than fit': { data: entries(Array.from({ length: 30 }, (_, index) => `Location ${index + 1}`)) },
  },
});
