/*
 * Shows the main header as the dashboard, lists, history, receipts and inventory set it up. Flags
 * choose the icons, and most presses are just noted. Two handlers instead compute a new prop from
 * the current ones, so the drop-down and the automatic sync really switch.
 */
import { MainHeader } from '#/components/frames/MainHeader';
import { convertToTitleCase } from '#/foundation/words';
import { translate } from '#/texts';

import { noted, show } from '../show';

/**
 * Title-cased once at load, for the three account states.
 */
const accounts = convertToTitleCase(translate('accounts'));
/**
 * The two flags go together wherever the cart is shown.
 */
const cart = { showCart: true, showCartItems: true };

export default show(MainHeader, {
  hears: {
    // No state sets `isDropdownOpen`, so the first press turns undefined into true and the next
    // one into false.
    onPressDown: (_, { isDropdownOpen }) => ({ isDropdownOpen: !isDropdownOpen }),
    onPressToggle: noted,
    onBackPress: noted,
    onPressPlus: noted,
    onCartPress: noted,
    onPressAddReceipt: noted,
    onPressManualSync: noted,
    // Starts from true in the inventory state, so its first press switches to false.
    onPressAutoSync: (_, { isAutoSyncEnabled }) => ({ isAutoSyncEnabled: !isAutoSyncEnabled }),
  },
  common: { isUnitUser: true, showToggle: true },
  states: {
    'of the dashboard': { headerText: accounts, isUnitUser: false, ...cart },
    'with a cut-off near': { headerText: accounts, isUnitUser: false, shouldShowError: true, ...cart },
    'with a cut-off near, not to press': { headerText: accounts, shouldShowError: true },
    'of the shopping lists': { headerText: translate('ShoppingLists'), showPlus: true, ...cart },
    'of the order history': {
      headerText: translate('OrderHistory'),
      showToggle: false,
      back: true,
      ...cart,
    },
    'of the receipts': { headerText: translate('receiving'), showAddReceipt: true, ...cart },
    'of the inventory': {
      headerText: translate('manageInventory'),
      showPlus: true,
      manualSync: true,
      isAutoSyncEnabled: true,
    },
    'of the inventory, synced by hand': {
      headerText: translate('manageInventory'),
      showPlus: true,
      manualSync: true,
      isManualSyncActive: true,
    },
  },
});
