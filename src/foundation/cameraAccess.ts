import { Camera } from 'expo-camera';
import { Linking } from 'react-native';

/** Asks nobody. */
export const hasCameraPermission = (): Promise<boolean> =>
  Camera.getCameraPermissionsAsync().then(
    ({ granted }) => granted,
    () => false,
  );

/** Lets the system ask the user, if it still does. */
export const requestCameraPermission = (): Promise<'granted' | 'denied' | 'unavailable'> =>
  Camera.requestCameraPermissionsAsync().then(
    ({ granted }) => (granted ? 'granted' : 'denied'),
    () => 'unavailable',
  );

/** Opens the app's page in the device's settings; null where there is none. */
export const openSettings: (() => void) | null = () => void Linking.openSettings();
