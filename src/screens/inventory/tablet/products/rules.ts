import { pageSize } from '#/offline/products';
import { flushCounts, scheduleUpload } from '#/offline/sync/sync';
import { countsWritten } from '#/offline/recordCount';

import type { ProductRules } from '../../products/useProductRows';
import type { SearchRules } from '../../search/useSearchHits';

// How the tablet's lists count, search and upload.

export const shortestSearch = 3;

const tablet = {
  pageSize,
  sorts: 'level',
  emptiedGivesAll: false,
  searchesInPlace: true,
  resetsChoice: true,
  rollUp: 'tablet',
  hasKeypad: true,
  releaseAfter: 3000,
  afterCount: scheduleUpload,
  afterRelease() {
    void countsWritten().then(() => flushCounts());
    scheduleUpload(); // for a last digit whose write has not started
  },
} as const;

const lines = (typed: string, pressed: string) => ({
  typed,
  pressed,
  searched: 'fetchSearchData function called',
  cleared: 'onClearSearch function called',
});

export const tabletRules = {
  table: {
    ...tablet,
    surfaces: ['tabletTable', 'tabletTable'],
    lines: lines('updateDbAndState function called - tableview', ''),
  },
  cards: {
    ...tablet,
    surfaces: ['tabletCards', 'tabletCardsUncounted'],
    lines: lines(
      'updateDbAndState function called - cardview',
      'updateDbAndStateByCounter function called - cardview',
    ),
  },
} as const satisfies Record<string, ProductRules>;

/** Unlike the phone's, a count here asks for no manual sync: this home would start one at every digit. */
export const groupedRules: SearchRules = {
  minLength: shortestSearch,
  keepsHits: true,
  order: 'ownGroupLast',
  afterCount: scheduleUpload,
  lines: {
    typed: ['updateDbAndState function called - GroupedSearchView'],
    pressed: ['updateProductCaseCount function called - GroupedSearchView'],
  },
};
