import { useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';

import type { CategoryTreeRequest, DistributionCenterEntry } from '#/api/orderGuides';
import { succeeded } from '#/api/toastFailure';
import { useBusy } from '#/components/useBusy';
import { useLoad } from '#/components/useLoad';
import { useOnReconnect } from '#/components/useOnReconnect';
import { getAccountIds, ofAccounts } from '#/store/accounts';
import { whenOnline } from '#/store/online';
import { fetchOgCategoryTree, fetchOrderGuides } from '#/store/orderGuideActions';
import { useUnitId } from '#/store/signedIn';
import { useRequest } from '#/store/useRequest';
import { translate } from '#/texts';

import { sortCentres } from './categories';

type Options = {
  /** Called when the centres start loading. */
  onLoad?: () => void;
  onLoaded?: () => void;
};

/** The distribution centres of a home, and the tree of one of their guides. The route tells guides from catalogs. */
export function useCentres({ onLoad, onLoaded }: Options = {}) {
  const fromCatalog = useRoute().name === 'CatalogHome';
  const run = useRequest();
  const unitId = useUnitId();
  const opening = useBusy();
  const list = useLoad<readonly DistributionCenterEntry[]>();
  const rows = list.data ?? [];

  const load = whenOnline(async () => {
    onLoad?.();
    const request = () => fetchOrderGuides(unitId, { selectedAccountIds: getAccountIds() }, fromCatalog);
    if (await list.load(ofAccounts(request, []))) onLoaded?.();
  });
  const loadAtOpening = useEffectEvent(() => void load());
  useEffect(() => loadAtOpening(), []);
  useOnReconnect(load);

  /** Nothing when it failed, the home has unmounted, or another guide is being opened. */
  const fetchTree = (guide: CategoryTreeRequest) =>
    opening.run(async () => {
      const answer = succeeded(await run('tree', fetchOgCategoryTree(unitId, guide, fromCatalog)));
      return answer && answer.data;
    });

  return {
    fromCatalog,
    title: translate(fromCatalog ? 'Catalog' : 'OrderGuides'),
    rows: sortCentres(rows),
    /** No centres are known because their request failed. */
    failed: list.isStale && rows.length === 0,
    loading: list.loading,
    busy: list.loading || opening.busy,
    load: () => void load(),
    fetchTree,
  };
}
export type Centres = ReturnType<typeof useCentres>;
