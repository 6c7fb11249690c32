import { NavigationContext, useNavigation } from '@react-navigation/native';
import { useContext } from 'react';

/**
 * Wraps what a press does, so that it happens only while its screen is in front: a second press, or work that ends
 * late, finds the screen already left. Then the wrapped function returns undefined.
 */
export function useWhenInFront() {
  const screen = useContext(NavigationContext);
  return <Values extends unknown[], Result>(act: (...values: Values) => Result) =>
    (...values: Values): Result | undefined =>
      (screen?.isFocused() ?? true) ? act(...values) : undefined;
}

/** Goes back only once: a second press, or work that ends late, does not also close the screen below. */
export function useGoBack(): () => void {
  const { goBack } = useNavigation();
  return useWhenInFront()(goBack);
}
