import { useNavigation } from '@react-navigation/native';

/** Leaves the screen once: a second press, or work that ends late, does not take the screen below along. */
export function useGoBack(): () => void {
  const navigation = useNavigation();
  return () => void (navigation.isFocused() && navigation.goBack());
}
