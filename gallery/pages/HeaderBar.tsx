/*
 * Shows the bar that lays out a title between two slots. With something in the left slot the title
 * is in the middle, without it at the edge; the long title must share the width with the cart
 * button.
 */
import { CartButton, HeaderBar, HeaderTitle } from '#/components/frames/HeaderBar';
import { IconButton } from '#/components/controls/IconButton';

import { show } from '../show';

export default show(HeaderBar, {
  hears: {},
  wide: true,
  common: {
    children: <HeaderTitle>Weekly dairy</HeaderTitle>,
    right: <CartButton summary={{ itemCount: 12, totalPrice: 1284.25 }} />,
  },
  states: {
    'the title in the middle': { left: <IconButton picture="Back" name="Back" /> },
    'the title at the edge': {},
    'longest text': {
      left: <IconButton picture="Back" name="Back" />,
      children: (
        <HeaderTitle>Weekly dairy, bread and produce for the harbour kitchen and its trucks</HeaderTitle>
      ),
    },
  },
});
