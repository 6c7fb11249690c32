/*
 * Shows the tablet header as different screens set it up: a home, a single task and a receipt.
 * Most presses are only noted. Two of them switch a property, so the host answers with its
 * opposite and the header is drawn again with it.
 */
import { TabHeader } from '#/components/frames/TabHeader';

import { noted, show } from '../show';

export default show(TabHeader, {
  hears: {
    onUnitNamePress: noted,
    goBack: noted,
    // The second argument holds the current properties. No state sets this one, so the first press
    // turns undefined into true and the next gives false.
    onPressInfoDropdown: (_, { showReceiptInfo }) => ({ showReceiptInfo: !showReceiptInfo }),
    onPressCross: noted,
    onAlarmPress: noted,
    // Switches in the same way: the first press on the bell gives true, the second false.
    onBellPress: (_, { applyBellStyle }) => ({ applyBellStyle: !applyBellStyle }),
    onCartPress: noted,
    onTrashPress: noted,
    onPressEdit: noted,
    onPlusPress: noted,
    onPressRejectAll: noted,
    onPressMarkAsReceived: noted,
  },
  wide: true,
  states: {
    'of a home': { showUnitName: true, showBell: true },
    'with figures of its own': {
      showUnitName: true,
      showBell: true,
      summary: { itemCount: 0, totalPrice: 0 },
    },
    'without accounts': { showUnitName: true, showBell: true, accountHide: true },
    'of one task': { headerText: 'Remove inventory', showBack: true, showCross: true, hideCartView: true },
    'of a receipt': {
      headerText: 'PO-20418',
      showBack: true,
      hideCartView: true,
      showInProgressView: true,
      showReceiptIcon: true,
      showEditIcon: true,
    },
    'of a receipt that can not be closed': {
      headerText: 'PO-20418, delivered without an order on Friday afternoon by the second truck',
      showBack: true,
      hideCartView: true,
      showInProgressView: true,
      showReceiptIcon: true,
      rejectAllDisabled: true,
      canCloseReceipt: true,
    },
  },
});
