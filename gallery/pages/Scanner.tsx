/*
 * Shows the barcode scanner in a place 480 high, with and without its error; its messages change
 * nothing.
 */
import { Scanner } from '#/components/search/barcode/Scanner';

import { noted, show } from '../show';

export default show(Scanner, {
  hears: { setSearch: noted, toggleScanner: noted, onPressKeyboard: noted },
  wide: true,
  height: 480,
  states: {
    'by itself': {},
    'after an unknown code': { isError: true },
  },
});
