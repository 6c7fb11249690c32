import { Camera } from 'expo-camera';
import { Linking } from 'react-native';

/** Checks the permission without prompting the user. */
export const hasCameraPermission = (): Promise<boolean> =>
  Camera.getCameraPermissionsAsync().then(
    ({ granted }) => granted,
    () => false,
  );

/** Shows the system's permission prompt, if the system still allows one. */
export const requestCameraPermission = (): Promise<'granted' | 'denied' | 'unavailable'> =>
  Camera.requestCameraPermissionsAsync().then(
    ({ granted }) => (granted ? 'granted' : 'denied'),
    () => 'unavailable',
  );

/** Opens the app's page in the device's settings; null where there is none. */
export const openSettings: (() => void) | null = () => void Linking.openSettings();
