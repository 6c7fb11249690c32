import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';

import { useTapCover } from '#/components/layers/TapCover';

/** Whether inventory is removed. Returning to the home from a removal resets it to taking inventory. */
export function useRemoveMode(onReturn?: () => void) {
  const mode = useState(false);
  const [isRemoving, setIsRemoving] = mode;
  useTapCover(isRemoving); // the second tap would switch back
  const home = useNavigation();
  const end = useEffectEvent(() => {
    if (isRemoving) onReturn?.();
    setIsRemoving(false);
  });
  useEffect(() => home.addListener('focus', () => end()), [home]);
  return mode;
}
