/*
 * Shows the screen header in the combinations of icons and texts that screens ask for. Flags
 * switch the parts on, and their presses all go to `noted`. The cart states differ in the summary:
 * left out, one item, none, or figures long enough to crowd the title.
 */
import { Header } from '#/components/frames/Header';

import { noted, show } from '../show';

/**
 * Spread into the states with a cart, so that both flags are set together.
 */
const cart = { showCart: true, showCartItems: true };

/**
 * Order numbers 1 and 12 cover the singular and the plural; the empty title checks that the icons
 * keep their places.
 */
export default show(Header, {
  hears: {
    goBack: noted,
    onLeftCrossPress: noted,
    onPressPlus: noted,
    onPressCross: noted,
    onCartPress: noted,
    onPressRightText: noted,
    onPressDelete: noted,
    onPressEdit: noted,
  },
  common: { headerText: 'Weekly dairy' },
  states: {
    'with the cart': { showBack: true, ...cart },
    'with figures of its own': { showBack: true, ...cart, cartSummary: { itemCount: 1, totalPrice: 9.5 } },
    'with an empty cart': { showBack: true, ...cart, cartSummary: { itemCount: 0, totalPrice: 0 } },
    'with one order': { showBack: true, orderNum: 1 },
    'with several orders': { showBack: true, orderNum: 12 },
    'of a panel': { showCross: true },
    'of a form': { leftCross: true, rightText: 'SAVE' },
    'of a form that is not complete': { leftCross: true, rightText: 'SAVE', rightTextDisabled: true },
    'with a plus': { showBack: true, showPlus: true },
    'of a receipt': { showBack: true, showReceiptIcons: true, showEditIcon: true },
    'without a title': { headerText: '', showBack: true },
    'longest text': {
      headerText: 'Weekly dairy, bread and produce for the harbour kitchen and both of its food trucks',
      showBack: true,
      ...cart,
      cartSummary: { itemCount: 1204, totalPrice: 1234567.891 },
    },
  },
});
