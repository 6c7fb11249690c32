import type * as device from './cameraAccess';

// The browser is asked as expo-camera would ask it. Importing that here would move it from the scanner's code into the
// initial bundle.

export const hasCameraPermission: typeof device.hasCameraPermission = async () => {
  try {
    return (await navigator.permissions.query({ name: 'camera' })).state === 'granted';
  } catch {
    return false;
  }
};

export const requestCameraPermission: typeof device.requestCameraPermission = async () => {
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ video: true });
    stream.getTracks().forEach((track) => track.stop());
    return 'granted';
  } catch {
    return 'denied';
  }
};

export const openSettings: typeof device.openSettings = null;
