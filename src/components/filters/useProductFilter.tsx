import { useEffect, useId, useState } from 'react';

import type { Id } from '#/api/endpoint';
import type { ProductFilter } from '#/api/products';
import { atom, useAtom } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { facetBody, FacetSource } from '#/ordering/productRequests';
import { getAccountIdsWithUdi } from '#/session/accounts';
import { whenOnline } from '#/session/rights';
import { chosenOf, FilterCategorySet, isNarrowed } from '#/store/filterPanel';
import { clearFilters, fetchFilters } from '#/store/orderGuideActions';
import { productFilter, ProductFilterKey } from '#/store/orderGuides';
import { store, Thunk, useAppSelector } from '#/store/store';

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

type OpenFilter = {
  load: Thunk<Promise<{ ok: boolean }>>;
  hidden: readonly ProductFilterKey[];
  apply: (filterData: ProductFilter | null) => void;
};

/** What the phone's route shows. */
const openFilter = atom<OpenFilter | null>(null);
/** The store holds one set of categories; this is the screen that they were fetched for. */
let owner: string | null = null;

const dropCategories = () => store.dispatch(clearFilters({ collapseAndClear: true }));

/** The filter of a product list. The caller renders `element`, and loads its first page when `filterData` changes. */
export function useProductFilter(source: ProductFilterSource) {
  const id = useId();
  const [filterData, setFilterData] = useState<ProductFilter | null>(null);
  const [panel, setPanel] = useState<OpenFilter | null>(null);
  const isOfOrder = source.kind === 'order' || source.kind === 'replacement';
  const close = () => setPanel(null);
  useConnectionLoss(close);
  useEffect(() => () => release(id), [id]);

  function open() {
    const unitId = source.unitId ?? store.getState().inventoryReducer.selectedUnit?.unitId;
    if (unitId === undefined) return;
    claim(id);
    if (!filterData && !isOfOrder) dropCategories();
    if (!filterData && source.kind === 'order' && !isTablet)
      store.dispatch(clearFilters({ isClearAll: true }));

    const accounts = { chosen: getAccountIdsWithUdi(), withHidden: getAccountIdsWithUdi(true) };
    const load = fetchFilters(unitId, facetBody(source, accounts));
    const opened = { load, hidden: source.hidden ?? [], apply: setFilterData };
    if (isTablet) return setPanel(opened);
    openFilter.set(opened);
    navigation.navigate('Filter');
  }

  return {
    filterData,
    open: isOfOrder ? open : whenOnline(open),
    /** Drops the filter and its categories: the screen shows other lines from now on. */
    reset() {
      setFilterData(null);
      release(id);
    },
    element: panel && <ProductFilterPanel {...panel} onClose={close} />,
  };
}

function claim(id: string): void {
  if (owner !== id) dropCategories();
  owner = id;
}

function release(id: string): void {
  if (owner === id) dropCategories();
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

function ProductFilterPanel({ load, hidden, apply, onClose }: OpenFilter & { onClose: () => void }) {
  const record = useAppSelector((state) => state.orderGuideReducer.filters);
  return (
    <FilterPanel
      needsNet
      record={record}
      actions={productFilter.actions}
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
