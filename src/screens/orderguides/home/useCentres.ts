import { useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';

import type { CategoryTreeNode, CategoryTreeRequest } from '#/api/orderGuides';
import { usePagedList } from '#/components/search/usePagedList';
import { useOnReconnect } from '#/components/useOnReconnect';
import { toast } from '#/foundation/messages';
import { getAccountIds } from '#/session/accounts';
import { whenOnline } from '#/session/rights';
import { fetchOgCategoryTree, fetchOrderGuides } from '#/store/orderGuideActions';
import { useAppSelector } from '#/store/store';
import { useRequest } from '#/store/useRequest';
import { translate } from '#/texts';

import { sortCentres } from './categories';

type Options = {
  /** The home may ask for its centres. */
  canLoad?: () => boolean;
  /** Called when the centres start loading. */
  onLoad?: () => void;
  onLoaded?: () => void;
};

/** The distribution centres of a home, and the tree of one of their guides. The route tells guides from catalogs. */
export function useCentres({ canLoad, onLoad, onLoaded }: Options = {}) {
  const fromCatalog = useRoute().name === 'CatalogHome';
  const run = useRequest();
  const unitId = useAppSelector((state) => state.inventoryReducer.selectedUnit?.unitId);
  const [isOpening, setOpening] = useState(false);
  const list = usePagedList(async () => {
    if (unitId === undefined) return null;
    const body = { selectedAccountIds: getAccountIds() };
    const answer = await run('centres', fetchOrderGuides(unitId, body, fromCatalog));
    return answer?.ok ? { content: sortCentres(answer.data) } : null;
  });

  const load = whenOnline(async () => {
    if (canLoad?.() === false) return;
    onLoad?.();
    const loaded = await list.reload();
    if (loaded) onLoaded?.();
    if (loaded === false) toast.error(translate('somethingWentWrong'));
  });
  const loadAtOpening = useEffectEvent(() => void load());
  useEffect(() => loadAtOpening(), []);
  useOnReconnect(load);

  /** Null when it failed, or the home has unmounted. */
  async function fetchTree(guide: CategoryTreeRequest): Promise<CategoryTreeNode[] | null> {
    if (unitId === undefined) return null;
    setOpening(true);
    const answer = await run('tree', fetchOgCategoryTree(unitId, guide, fromCatalog));
    if (answer === null) return null;
    setOpening(false);
    if (!answer.ok) toast.error(translate('somethingWentWrong'));
    return answer.ok ? answer.data : null;
  }

  return {
    fromCatalog,
    title: translate(fromCatalog ? 'Catalog' : 'OrderGuides'),
    rows: list.rows,
    /** No centres are known because their request failed. */
    failed: list.failed && list.rows.length === 0,
    loading: list.loading,
    busy: list.loading || isOpening,
    load: () => void load(),
    fetchTree,
  };
}
export type Centres = ReturnType<typeof useCentres>;
