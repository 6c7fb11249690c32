/*
 * Shows the order button in its looks: filled, outlined, disabled, with icons and with a long
 * caption. States name just the props that differ from the shared caption, and presses go to
 * `noted`.
 */
import { Button } from '#/components/controls/Button';
import { images } from '#/foundation/images';

import { noted, show } from '../show';

export default show(Button, {
  hears: { onButtonPress: noted },
  common: { buttonText: 'PLACE ORDER' },
  states: {
    filled: {},
    outlined: { isEmptyButton: true },
    disabled: { disabled: true },
    'disabled, outlined': { disabled: true, isEmptyButton: true },
    'disabled in a colour of its own': { disabled: true, disabledColor: '#BDBDBD' },
    'with pictures': { icon: images.Cart, trailIcon: images.RightArrow, iconColor: 'white' },
    'longest text': {
      buttonText: 'ADD EVERY PRODUCT OF THE SHOPPING LIST “WEEKLY DAIRY, BREAD AND PRODUCE” TO THE CART',
    },
  },
});
