/*
 * Shows the fiscal week field with a chosen week, with none, offline and read-only. The label is
 * built by the app's own formatter, so the page follows its format.
 */
import type { FiscalWeek } from '#/api/inventory';
import { isTablet } from '#/foundation/device';
import { fiscalLines, getFiscalLabel } from '#/offline/weekLabel';
import { FiscalDateView } from '#/screens/inventory/home/FiscalDateView';

import { show } from '../show';

/**
 * Seven days that run across the end of the year, with period 13, for a label that has to cope
 * with two years.
 */
const week: FiscalWeek = {
  fiscalInventoryId: 6102,
  weekStartDate: '2026-12-28T00:00:00',
  weekEndDate: '2027-01-03T00:00:00',
  postDate: '2027-01-06T00:00:00',
  periodNumber: 13,
  periodWeekNumber: 4,
  inventoryStatus: 'OPEN',
};

export default show(FiscalDateView, {
  hears: { onPress: () => ({ showFiscal: true }) },
  common: {
    fiscalDateValue: (isTablet ? getFiscalLabel : fiscalLines)(week),
    showFiscal: false,
    isConnected: true,
    fiscalDatesData: [week],
    showDropDown: true,
  },
  states: {
    'a chosen week': {},
    'without a connection': { isConnected: false },
    'no week': { fiscalDateValue: null },
    'only to read': { autoSyncEnabled: false, disable: true, showDropDown: false },
  },
});
