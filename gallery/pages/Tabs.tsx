import { Tabs } from '#/screens/inventory/tablet/Tabs';

import { show } from '../show';

const counted = { caseInventoryCount: 0, eachInventoryCount: null };
const uncounted = { caseInventoryCount: null, eachInventoryCount: null };

export default show(Tabs, {
  hears: { changeTab: ([selectedTab]) => ({ selectedTab }), showSortModel: () => ({ selectedSortId: 2 }) },
  common: { selectedTab: 1 },
  states: {
    'while counting': {
      data: [counted, uncounted, uncounted],
      showSort: true,
      selectedSortId: 1,
    },
    'while choosing': {
      data: [{ ...counted, isSelected: true }, uncounted],
      hideUncounted: true,
      thirdLabel: 'Selected',
      countSelected: true,
    },
    'no rows': { data: [] },
  },
  wide: true,
});
