/*
 * Connects the shared filter panel to the receiving store by handing it the stored options, the
 * request that loads them and the actions of that filter. `toData` turns the chosen options into
 * the ids and names that the receipt query takes, and the result leaves through `appyFilter`.
 */
import type { ReceiptFilters, ReceiptStatuses } from '#/api/receiving';
import { FilterPanel } from '#/components/filters/FilterPanel';
import { getAccountIds } from '#/store/accounts';
import { chosenOf, FilterCategorySet } from '#/store/filterPanel';
import { receiptFilter } from '#/store/receiving';
import { fetchReceiptOrderFilters } from '#/store/receivingActions';
import { useUnitId } from '#/store/signedIn';
import { useAppSelector } from '#/store/store';

const order = [
  { key: 'dcNames', title: 'DCName', oncePerName: true },
  { key: 'accountNames', title: 'AccountName' },
  { key: 'orderedBy', title: 'OrderedBy' },
] as const;

/**
 * `orderStatuses` has no entry in `order`, yet `toData` reads it, so the type adds it by hand.
 */
type Categories = FilterCategorySet<(typeof order)[number]['key'] | 'orderStatuses'>;

/**
 * Accounts without an id drop out, because `flatMap` flattens `[]` to nothing: ids 5, null and 8
 * give [5, 8]. Distributors and orderers are sent by name alone.
 */
const toData = (categories: Categories): ReceiptFilters => ({
  accountIds: chosenOf(categories.accountNames).flatMap(({ accountId }) => accountId ?? []),
  distributorNames: chosenOf(categories.dcNames).map(({ name }) => name),
  orderedBy: chosenOf(categories.orderedBy).map(({ name }) => name),
  orderStatusIds: chosenOf(categories.orderStatuses).map(({ id }) => id),
});

type OrderFilterProps = {
  /** Of the selected tab. The options that the first opening brings serve every later one. */
  status: ReceiptStatuses;
  appyFilter: (filter: { data: ReceiptFilters; isFilter: boolean }) => void;
  onPressCross: () => void;
};

/** The filter panel of the tablet's receiving list. */
export function OrderFilter({ status, ...props }: OrderFilterProps) {
  const record = useAppSelector((state) => state.receivingReducer.receiptOrderFilter);
  const load = fetchReceiptOrderFilters(useUnitId(), {
    selectedAccountIds: getAccountIds(),
    status,
  });
  return (
    <FilterPanel {...props} {...{ record, load, order, toData }} actions={receiptFilter.actions} needsNet />
  );
}
