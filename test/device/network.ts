import { DeviceEventEmitter, Platform } from 'react-native';

/** As the system describes a Wi-Fi. Only Android gives a verdict on whether it leads anywhere. */
export const networkState = (isInternetReachable: boolean) => ({
  type: 'wifi',
  isConnected: true,
  ...(Platform.OS === 'android' && { isInternetReachable }),
});

/** The device changes to another Wi-Fi. */
export const changeNetwork = (isInternetReachable: boolean) =>
  DeviceEventEmitter.emit('netInfo.networkStatusDidChange', networkState(isInternetReachable));
