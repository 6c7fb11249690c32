/*
 * Shows the header of the right-hand tablet pane for a whole unit, for one level and during a
 * search.
 */
import { TabRightHeader } from '#/screens/inventory/tablet/TabRightHeader';
import { translate } from '#/texts';

import { noted, show } from '../show';

/**
 * The icon reports a view by name: 'gridView' makes `isGridView` true, and another name makes it
 * false.
 */
export default show(TabRightHeader, {
  hears: { onPressBack: noted, onPressIcon: ([view]) => ({ isGridView: view === 'gridView' }) },
  common: { label: translate('allLocations'), isGridView: true },
  states: {
    'the whole unit': {},
    'a level, beside the fiscal week': {
      label: 'Walk-in cooler, left',
      showBack: true,
      isFiscalEnable: true,
      fiscalDateValue: '12/28 to 01/03 (Per: 13, Wk: 4) - Post Date: 01/06/2027',
    },
    'during a search': { isGridView: false, isDisabled: true },
  },
  wide: true,
});
