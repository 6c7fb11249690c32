import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';

import type { Unit, UnitListPage } from '#/api/units';
import { usePagedList } from '#/components/search/usePagedList';
import { useSearchText } from '#/components/search/useSearchText';
import { useOnReconnect } from '#/components/useOnReconnect';
import { fetchUnits } from '#/store/inventoryActions';
import { whenOnline } from '#/store/online';
import { useRequest } from '#/store/useRequest';

export type Units = ReturnType<typeof useUnitList>;

/**
 * The units that the user works for, a page at a time, and the primary one among them. A `lasting` list stays open
 * while other screens come and go: it loads again each time it is seen, and says so when there is no connection.
 */
export function useUnitList({ lasting = false } = {}) {
  const run = useRequest();
  const isFocused = useIsFocused();
  const [sought, setSought] = useState({ text: '' }); // a new object triggers a request, even for the same text
  const [{ primaryUnitDetail, prefrenceDetail }, setDetails] = useState<Partial<UnitListPage>>({});
  const list = usePagedList<Unit>(async (page) => {
    const answer = await run('units', fetchUnits(page, sought.text));
    if (!answer?.ok) return null;
    setDetails(answer.data);
    return answer.data.unitList ?? { last: true };
  });
  const search = useSearchText((text) => setSought({ text }), { needsConnection: lasting && 'text' });

  const isSeen = isFocused || !lasting;
  const load = useEffectEvent(lasting ? whenOnline(list.reload) : list.reload);
  useEffect(() => {
    if (isSeen) void load();
  }, [isSeen, sought]);
  useOnReconnect(() => {
    if (!list.loaded) void list.reload();
  });

  return {
    ...list,
    units: [...list.rows].sort(byName),
    primary: primaryUnitDetail ?? null,
    /** Of the stored choice; 0 where there is none. */
    preferenceId: prefrenceDetail?.id ?? 0,
    sought,
    search,
  };
}

/** Capitals first: the order of the characters' codes. */
function byName({ unitName: one }: Unit, { unitName: other }: Unit): number {
  return (one ?? '') < (other ?? '') ? -1 : Number((one ?? '') > (other ?? ''));
}
