/*
 * Fits the shared filter panel to the pending orders by giving it the stored categories, the
 * sequence of its rows, the request that fills them and `toData`, which turns the chosen entries
 * into fields of the query. The tablet's list shows `OaFilter` with its own callbacks, while
 * `OaFilterScreen` wraps the same panel for use as a route.
 */
import type { PendingOrderFilters } from '#/api/approvals';
import type { FilterRow } from '#/components/filters/FilterBlock';
import { FilterPanel } from '#/components/filters/FilterPanel';
import { useGoBack } from '#/components/useGoBack';
import { chosenOf, FilterCategorySet } from '#/store/filterPanel';
import { fetchOaFilters } from '#/store/orderApprovalActions';
import { approvalFilter, ApprovalFilterKey } from '#/store/orderApprovals';
import { useAppSelector } from '#/store/store';

type OaFilterProps = {
  appyFilter: (filter: { data: PendingOrderFilters; isFilter: boolean }) => void;
  onPressCross: () => void;
};

const order: readonly FilterRow<ApprovalFilterKey>[] = [
  { key: 'accountNames', title: 'AccountName' },
  { key: 'dcNames', title: 'DCName', oncePerName: true },
  { key: 'orderedBy', title: 'OrderedBy' },
];

/** Narrows the tablet's pending orders by account, distribution center and orderer. */
export function OaFilter(props: OaFilterProps) {
  const record = useAppSelector((state) => state.orderApprovalReducer.filters);
  return (
    <FilterPanel
      {...props}
      {...{ record, order, toData }}
      actions={approvalFilter.actions}
      load={fetchOaFilters()}
    />
  );
}

/** As a route it has no list to notify: FILTER and the cross go back. */
export function OaFilterScreen() {
  const goBack = useGoBack();
  return <OaFilter appyFilter={() => {}} onPressCross={goBack} />;
}

/**
 * Accounts and distribution centers are sent by id, but orderers by name. A category in which
 * nothing is chosen becomes an empty array, so the three fields are present in each result.
 */
const toData = (categories: FilterCategorySet<ApprovalFilterKey>): PendingOrderFilters => ({
  accountIds: chosenOf(categories.accountNames).map(({ id }) => id),
  dcIds: chosenOf(categories.dcNames).map(({ id }) => id),
  submittedBy: chosenOf(categories.orderedBy).map(({ name }) => name),
});
