import type { UnknownAction } from '@reduxjs/toolkit';
import { useState } from 'react';

import type { Id } from '#/api/endpoint';
import type { ProductFilter } from '#/api/products';
import { Atom, atom, useAtom } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { facetBody, FacetSource } from '#/ordering/productRequests';
import { getAccountIdsWithUdi } from '#/store/accounts';
import { chosenOf, FilterCategorySet, isNarrowed } from '#/store/filterPanel';
import { whenOnline } from '#/store/online';
import { clearFilters, fetchFilters } from '#/store/orderGuideActions';
import { productFilter, ProductFilterKey } from '#/store/orderGuides';
import { unitIdOf } from '#/store/signedIn';
import { sliceReducer } from '#/store/slice';
import { store, Thunk } from '#/store/store';

import { navigation } from '../navigation';
import { useConnectionLoss } from '../useConnectionLoss';
import { useGoBack } from '../useGoBack';
import type { FilterRow } from './FilterBlock';
import { FilterPanel } from './FilterPanel';

type ProductFilterSource = FacetSource & {
  /** The unit of an order that waits for approval; otherwise the selected unit is used. */
  unitId?: Id | null;
  hidden?: readonly ProductFilterKey[];
};

/** What the panel offers and what is ticked in it, as the store's own record holds it. */
const optionsReducer = sliceReducer({ requests: { filters: productFilter.record } });
const noOptions = optionsReducer(undefined, { type: 'START' });

type OpenFilter = {
  options: Atom<typeof noOptions>;
  change: (action: UnknownAction) => unknown;
  load: Thunk<Promise<{ ok: boolean }>>;
  hidden: readonly ProductFilterKey[];
  apply: (filterData: ProductFilter | null) => void;
};

/** What the phone's route shows. */
const openFilter = atom<OpenFilter | null>(null);

/**
 * The filter of a product list. The caller renders `element`, and loads its first page when `filterData` changes. The
 * options and their ticks belong to it as well: several filtered lists can lie above one another.
 */
export function useProductFilter(source: ProductFilterSource) {
  const [options] = useState(() => atom(noOptions));
  const [filterData, setFilterData] = useState<ProductFilter | null>(null);
  const [panel, setPanel] = useState<OpenFilter | null>(null);
  const isOfOrder = source.kind === 'order' || source.kind === 'replacement';
  const close = () => setPanel(null);
  useConnectionLoss(close);

  /** The store hears everything, too: a request may end the sign-in. */
  function change(action: UnknownAction) {
    options.set(optionsReducer(options.get(), action));
    return store.dispatch(action);
  }

  function open() {
    const unitId = source.unitId ?? unitIdOf();
    if (unitId === null) return;
    if (!filterData && !isOfOrder) change(clearFilters({ collapseAndClear: true }));
    if (!filterData && source.kind === 'order' && !isTablet) change(clearFilters({ isClearAll: true }));

    const accounts = { chosen: getAccountIdsWithUdi(), withHidden: getAccountIdsWithUdi(true) };
    const load = () => fetchFilters(unitId, facetBody(source, accounts))(change);
    const opened = { options, change, load, hidden: source.hidden ?? [], apply: setFilterData };
    if (isTablet) return setPanel(opened);
    openFilter.set(opened);
    navigation.navigate('Filter');
  }

  return {
    filterData,
    open: isOfOrder ? open : whenOnline(open),
    /** Drops the filter and its options: the screen shows other lines from now on. */
    reset() {
      setFilterData(null);
      change(clearFilters({ collapseAndClear: true }));
    },
    element: panel && <ProductFilterPanel {...panel} onClose={close} />,
  };
}

/** The filter's route on phones. */
export function Filter() {
  const goBack = useGoBack();
  const opened = useAtom(openFilter);
  return opened && <ProductFilterPanel {...opened} onClose={goBack} />;
}

const rows: readonly FilterRow<ProductFilterKey>[] = [
  { key: 'distributors', title: 'Distributor' },
  { key: 'attributes', title: 'Attributes', oncePerName: true },
  { key: 'statuses', title: 'Status' },
  { key: 'brands', title: 'Brand' },
  { key: 'priceRange', title: 'PriceRange', aside: true },
  { key: 'inventory', title: 'Inventory', only: 'InventoryItemsOnly', aside: true },
];

type ProductFilterPanelProps = OpenFilter & { onClose: () => void };

function ProductFilterPanel({ options, change, load, hidden, apply, onClose }: ProductFilterPanelProps) {
  return (
    <FilterPanel
      needsNet
      record={useAtom(options).filters}
      actions={productFilter.actions}
      dispatch={change}
      load={load}
      order={rows.map((row) => ({ ...row, hidden: hidden.includes(row.key) }))}
      toData={toFilterData}
      appyFilter={({ data, isFilter }) => apply(isFilter ? data : null)}
      onPressCross={onClose}
    />
  );
}

function toFilterData(categories: FilterCategorySet<ProductFilterKey>): ProductFilter {
  const idsOf = (key: ProductFilterKey) => chosenOf(categories[key]).map(({ id }) => id);
  const range = categories.priceRange && isNarrowed(categories.priceRange) ? categories.priceRange : null;
  return {
    distributorIds: idsOf('distributors'),
    attributeIds: idsOf('attributes'),
    brands: chosenOf(categories.brands).map(({ name }) => name),
    statusIds: idsOf('statuses'),
    minPrice: range?.minPrice ?? null,
    maxPrice: range?.maxPrice ?? null,
    inventoryProductsOnly: idsOf('inventory').length > 0,
  };
}
