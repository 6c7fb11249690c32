/*
 * Shows the tablet quantity input with empty, counted, capped and read-only values, and with
 * difficult hosts.
 */
import { TabInput } from '#/components/quantities/QuantityField';

import { noted, show } from '../show';

/**
 * 'slow host' takes a change 600 ms after it is reported; 'refusing host' answers false and its
 * value stays 5.
 */
export default show(TabInput, {
  hears: { onChangeText: ([value]) => ({ value }), onFocus: noted, onBlur: noted },
  common: { name: 'Milk, case' },
  states: {
    empty: { value: null },
    'not counted yet': { value: -1 },
    filled: { value: 12 },
    focused: { value: 12 },
    'at most 999': { value: 998, cap: 999 },
    'by weight': { value: null, isInventory: true, placeholder: 'Lbs' },
    'read-only': { value: 3, isEditable: false },
    'slow host': { value: 1, slowHost: 600 },
    'refusing host': { value: 5, refusingHost: true },
  },
});
