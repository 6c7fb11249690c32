/*
 * Feeds the shared filter panel with the options of the order history and turns the ticked ones
 * into the filter its caller receives. Options and ticks live in the store, so the panel embedded
 * beside a list and the one opened as a route work on the same record. The options are requested
 * for the unit and its account ids, joined by commas.
 */
import type { OrderHistoryFilter } from '#/api/orders';
import type { FilterRow } from '#/components/filters/FilterBlock';
import { FilterPanel } from '#/components/filters/FilterPanel';
import { useGoBack } from '#/components/useGoBack';
import { getAccountIds } from '#/store/accounts';
import { chosenOf, FilterCategorySet } from '#/store/filterPanel';
import { orderFilter, OrderFilterKey } from '#/store/orderHistory';
import { fetchOrderFilters } from '#/store/orderHistoryActions';
import { useUnitId } from '#/store/signedIn';
import { useAppSelector } from '#/store/store';

type OrderFilterProps = {
  appyFilter: (filter: { data: OrderHistoryFilter; isFilter: boolean }) => void;
  onPressCross: () => void;
};

/**
 * `toData` names these keys one by one, so a row added here changes the resulting filter only once
 * it is mapped there too.
 */
const order: readonly FilterRow<OrderFilterKey>[] = [
  { key: 'accountNames', title: 'AccountName' },
  { key: 'dcNames', title: 'DCName', oncePerName: true },
  { key: 'orderStatuses', title: 'orderStatus', aside: true },
  { key: 'orderedBy', title: 'OrderedBy' },
];

/** Narrows the tablet's history by account, distribution center, status and orderer. */
export function OrderFilter(props: OrderFilterProps) {
  const record = useAppSelector((state) => state.orderHistoryReducer.orderFilters);
  const unitId = useUnitId();
  return (
    <FilterPanel
      {...props}
      {...{ record, order, toData }}
      needsNet
      actions={orderFilter.actions}
      load={(dispatch) => dispatch(fetchOrderFilters(unitId, getAccountIds().join(',')))}
    />
  );
}

/** As a route it has no list to notify: the ticks stay in the store, and both ways out go back. */
export function OrderFilterScreen() {
  const goBack = useGoBack();
  return <OrderFilter appyFilter={() => {}} onPressCross={goBack} />;
}

/**
 * Statuses are passed by id, the rest by name. Ticking the account "North" and a status with id 3
 * gives `accountNames` ["North"], `orderStatusIds` [3] and two empty lists.
 */
function toData(categories: FilterCategorySet<OrderFilterKey>): OrderHistoryFilter {
  const namesOf = (key: OrderFilterKey) => chosenOf(categories[key]).map(({ name }) => name);
  return {
    accountNames: namesOf('accountNames'),
    dcNames: namesOf('dcNames'),
    orderedBy: namesOf('orderedBy'),
    orderStatusIds: chosenOf(categories.orderStatuses).map(({ id }) => id),
  };
}
