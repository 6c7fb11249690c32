import { useEffect, useEffectEvent } from 'react';

import { homeVisits } from './navigation';

/** Calls back when the user navigates straight to a home screen, so that it can close whatever was left open on it. */
export function useOnHomeShown(onShown: () => void): void {
  const tell = useEffectEvent(onShown);
  useEffect(() => homeVisits.subscribe(() => tell()), []);
}
