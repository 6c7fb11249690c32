/*
 * Shows the menu that slides up with a list of actions, from none to more than fit.
 */
import { ComponentProps } from 'react';

import { PopUpMenu } from '#/components/layers/BottomSheet';

import { closes, noted, show } from '../show';

/**
 * Leaves out `data`, so props spread later cannot replace the list built from the names.
 */
type MenuProps = Omit<ComponentProps<typeof PopUpMenu>, 'data'> & {
  names: readonly string[];
  onPressAction: (name: string) => void;
};

/**
 * Gives the actions one shared handler that receives the pressed name, which lets a single `hears`
 * entry cover them.
 */
const Menu = ({ names, onPressAction, ...props }: MenuProps) => (
  <PopUpMenu
    data={names.map((displayName) => ({ displayName, onPressAction: () => onPressAction(displayName) }))}
    {...props}
  />
);

/**
 * The shared empty list keeps `names` defined for the state that sets nothing.
 */
export default show(Menu, {
  hears: { onCancelPress: closes, onPressAction: noted },
  opens: true,
  common: { names: [] },
  states: {
    'four actions': { names: ['Duplicate', 'Rename', 'Make private', 'Delete'] },
    'one action': { names: ['Add New Location'] },
    empty: {},
    'in other colours': { names: ['Add item note'], textColor: '#038487', cancelColor: '#2C3A3A' },
    'more than fit': { names: Array.from({ length: 30 }, (_, index) => `Location ${index + 1}`) },
  },
});
