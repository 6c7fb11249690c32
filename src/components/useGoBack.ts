import { useNavigation } from '@react-navigation/native';

/** Goes back only once: a second press, or work that ends late, does not also close the screen below. */
export function useGoBack(): () => void {
  const navigation = useNavigation();
  return () => void (navigation.isFocused() && navigation.goBack());
}
