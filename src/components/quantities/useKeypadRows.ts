import { NavigationRouteContext } from '@react-navigation/native';
import { useContext, useEffect, useEffectEvent } from 'react';

import { inputFocusRegistry, KeypadRows } from './inputFocusRegistry';

export const useScreenKey = () => useContext(NavigationRouteContext)?.key ?? '';

/**
 * For the list that renders the fields: lets typing continue in rows that are not rendered yet. `reveal` scrolls a row
 * into view; it may return a promise when the row must be loaded first.
 */
export function useKeypadRows({ count, reveal, allHaveFields }: KeypadRows) {
  const screen = useScreenKey();
  const revealRow = useEffectEvent(reveal);
  useEffect(
    () => inputFocusRegistry.registerRows(screen, { count, allHaveFields, reveal: (row) => revealRow(row) }),
    [screen, count, allHaveFields],
  );
}
