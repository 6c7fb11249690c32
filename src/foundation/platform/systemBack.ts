import { BackHandler } from 'react-native';

/** Keeps the system's back button from leaving the app. Returns the function that lets it go. */
export function holdBack(): () => void {
  const back = BackHandler.addEventListener('hardwareBackPress', () => true);
  return () => back.remove();
}
