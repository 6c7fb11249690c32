/*
 * Shows the count tabs while counting, while choosing and without counts.
 */
import { Tabs } from '#/screens/inventory/tablet/Tabs';

import { show } from '../show';

export default show(Tabs, {
  hears: {
    // The pressed tab becomes the selected one, starting from 1.
    changeTab: ([selectedTab]) => ({ selectedTab }),
    // Any press leads to sort 2. `as const` keeps the literal type, where a plain 2 would widen to
    // number.
    showSortModel: () => ({ selectedSortId: 2 as const }),
  },
  common: { selectedTab: 1 },
  states: {
    'while counting': {
      counts: { all: 3, uncounted: 2, counted: 1 },
      showSort: true,
      selectedSortId: 1,
    },
    'while choosing': {
      counts: { all: 2, uncounted: 0, counted: 1 },
      hideUncounted: true,
      thirdLabel: 'Selected',
    },
    'no rows': { counts: null },
  },
  wide: true,
});
