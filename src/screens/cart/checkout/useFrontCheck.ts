import { useRoute } from '@react-navigation/native';

import { navigation } from '#/components/navigation';

/** Gives a check for after an `await`. It also holds once the screen has closed. */
export function useFrontCheck(): () => boolean {
  const { key } = useRoute();
  return () => navigation.getCurrentRoute()?.key === key;
}
