/*
 * Runs the filter panel against the real store with canned answers in place of the server. A load
 * thunk waits, dispatches a success or error action, and the panel reads the resulting record from
 * the store. Both states use that same record, so the failing one clears it before opening.
 * Applied filters are told to the page and then handed to the panel's hook.
 */
import { useState } from 'react';

import { Button } from '#/components/controls/Button';
import type { FilterRow } from '#/components/filters/FilterBlock';
import { FilterPanel, useFilterPanel } from '#/components/filters/FilterPanel';
import { isTablet } from '#/foundation/device';
import type { ProductFacets } from '#/api/products';
import { chosenOf, FilterCategorySet } from '#/store/filterPanel';
import { clearFilters } from '#/store/orderGuideActions';
import { productFilter, ProductFilterKey } from '#/store/orderGuides';
import { store, Thunk, useAppSelector } from '#/store/store';

import type { Page, Tell } from '../show';

/**
 * Counts from 1: numbered(2, 'Brand') gives 'Brand 1' and 'Brand 2'.
 */
const numbered = (count: number, name: string) =>
  Array.from({ length: count }, (_, index) => `${name} ${index + 1}`);

/**
 * 'Vegan' appears twice, with ids 1 and 3, to exercise the `oncePerName` row below.
 */
const facets: ProductFacets = {
  brands: numbered(11, 'Brand'),
  statuses: numbered(10, 'Status').map((name, index) => ({ productStatusId: index + 1, name })),
  attributes: ['Vegan', 'Gluten free', 'Vegan'].map((name, index) => ({ attributeId: index + 1, name })),
  distributors: [
    { distributorId: 1, distributorName: 'Harbour Wholesale, the northern distribution center' },
  ],
  maxPrice: 480,
};

/**
 * The rows in display order; each key names a category of the product filter.
 */
const order: FilterRow<ProductFilterKey>[] = [
  { key: 'distributors', title: 'Distributor' },
  { key: 'attributes', title: 'Attributes', oncePerName: true },
  { key: 'statuses', title: 'Status' },
  { key: 'brands', title: 'Brand' },
  { key: 'priceRange', title: 'PriceRange', aside: true },
  { key: 'inventory', title: 'Inventory', only: 'InventoryItemsOnly', aside: true },
];

/**
 * Builds a thunk that stands for a request: the outcome is read from the end of the action type,
 * and a failure resolves with `ok: false` instead of throwing.
 */
const answering =
  (type: string, payload: unknown): Thunk<Promise<{ ok: boolean }>> =>
  async (dispatch) => {
    // The pause of 300 ms leaves time to see the panel loading.
    await new Promise((resolve) => setTimeout(resolve, 300));
    // Dispatched before returning, so the store already holds the answer when the caller sees
    // `ok`.
    dispatch({ type, payload });
    return { ok: type.endsWith('_SUCCESS') };
  };
const success = answering('GET_FILTER_LIST_SUCCESS', facets);
const failure = answering('GET_FILTER_LIST_ERROR', { message: 'No filters today' });

/**
 * Reduces the chosen options to the data to apply: ids for attributes, names for brands, and a
 * pair for prices whose ends are undefined when no range is set.
 */
const toData = ({ attributes, brands, priceRange }: FilterCategorySet<ProductFilterKey>) => ({
  attributeIds: chosenOf(attributes).map(({ id }) => id),
  brands: chosenOf(brands).map(({ name }) => name),
  prices: [priceRange?.minPrice, priceRange?.maxPrice],
});

/**
 * Makes one host component per loader. It is called once for each state at module load, so the
 * component keeps its identity and its state between renders.
 */
const stateOf = (load: ReturnType<typeof answering>) =>
  function Host({ tell }: { tell: Tell }) {
    const record = useAppSelector((state) => state.orderGuideReducer.filters);
    const { filterData, appyFilter } = useFilterPanel<ReturnType<typeof toData>>(clearFilters);
    // On phones it is a screen, not a layer. The states share the store's one panel: a failure would empty the other.
    const [open, setOpen] = useState(!isTablet && load === success);
    function start() {
      // Without this the options loaded by the success state would still be in the store and the
      // failure would not show.
      if (load === failure) store.dispatch(clearFilters({ collapseAndClear: true }));
      setOpen(true);
    }
    // On tablets the button stays beside the panel; on phones it gives way to the panel while that
    // is open. It is filled once there is filter data.
    return (
      <>
        {(isTablet || !open) && (
          <Button buttonText={isTablet ? 'Open' : 'Show'} onButtonPress={start} isEmptyButton={!filterData} />
        )}
        {open && (
          <FilterPanel
            {...{ record, load, order, toData }}
            actions={productFilter.actions}
            needsNet
            appyFilter={(filter) => {
              // Reported first, so the page shows the filter as the panel gave it.
              tell('appyFilter', filter);
              appyFilter(filter);
            }}
            onPressCross={() => setOpen(false)}
          />
        )}
      </>
    );
  };

export default {
  height: isTablet ? undefined : 640,
  states: { 'of a product list': stateOf(success), 'without options': stateOf(failure) },
} satisfies Page;
