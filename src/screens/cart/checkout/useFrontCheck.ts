import { useRoute } from '@react-navigation/native';

import { navigation } from '#/components/navigation';

/**
 * Returns a check, for use after an `await`, of whether the screen is in front. It still works after the screen has
 * closed.
 */
export function useFrontCheck(): () => boolean {
  const { key } = useRoute();
  return () => navigation.getCurrentRoute()?.key === key;
}
