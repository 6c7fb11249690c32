/*
 * Shows the icon button plain, with a dot, disabled and coloured.
 */
import { IconButton } from '#/components/controls/IconButton';
import { colors } from '#/foundation/theme';

import { noted, show } from '../show';

/**
 * A null `color` differs from leaving it out: the picture then keeps its own colours.
 */
export default show(IconButton, {
  hears: { onPress: noted },
  common: { picture: 'Cart', name: 'Cart', style: { alignSelf: 'flex-start' } },
  states: {
    plain: {},
    'with a dot': { dot: true },
    disabled: { disabled: true },
    'in another colour': { picture: 'Trash', name: 'Delete', color: colors.error },
    'in its own colours': { picture: 'GreenTick', name: 'Counted', color: null },
  },
});
