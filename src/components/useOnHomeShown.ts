import { useEffect, useEffectEvent } from 'react';

import { homeVisits } from './navigation';

/** Calls back when the user goes straight to a home: what they had left open on it is not what they came for. */
export function useOnHomeShown(onShown: () => void): void {
  const tell = useEffectEvent(onShown);
  useEffect(() => homeVisits.subscribe(() => tell()), []);
}
