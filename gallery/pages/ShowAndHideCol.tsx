/*
 * Shows the column chooser, whose reported list replaces `items`, so its changes stay visible.
 */
import { ShowAndHideCol } from '#/components/frames/ShowAndHideCol';

import { noted, show } from '../show';

const columns = ['Brand', 'Pack Type', 'Price', 'Inventory Count', 'Last Inventory Quantity', 'Total Price'];

/**
 * In the second state only index 1, 'Pack Type', is checked.
 */
export default show(ShowAndHideCol, {
  hears: { filterItems: ([items]) => ({ items }), closeShowAndHideDialog: noted },
  states: {
    'all columns': { items: columns.map((text) => ({ text, checked: true })) },
    'the last column': { items: columns.map((text, index) => ({ text, checked: index === 1 })) },
  },
});
