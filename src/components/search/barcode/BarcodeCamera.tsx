import { Camera, CameraView } from 'expo-camera';
import { useEffect, useEffectEvent, useState } from 'react';
import { AppState, StyleSheet } from 'react-native';

import { prepareDecoder } from './barcodeDecoder';

// Loaded lazily: camera and decoder are large.

type BarcodeCameraProps = {
  light: boolean;
  /** Pauses the reading, not the picture. */
  paused: boolean;
  onCode: (code: string) => void;
  /** There is no camera, or it may not be used. */
  onMissing: () => void;
  /** The app has gone to the background, and the camera is off until it is back. */
  onBackground: () => void;
};

export function BarcodeCamera({ light, paused, onCode, onMissing, onBackground }: BarcodeCameraProps) {
  const [ready, setReady] = useState(false);
  const start = useEffectEvent(() =>
    Promise.all([Camera.requestCameraPermissionsAsync(), prepareDecoder()]).then(
      ([{ granted }]) => (granted ? setReady(true) : onMissing()),
      () => onMissing(),
    ),
  );
  useEffect(() => void start(), []);

  const [isInBackground, setInBackground] = useState(false);
  const follow = useEffectEvent((state: string) => {
    setInBackground(state === 'background');
    if (state === 'background') onBackground();
  });
  useEffect(() => {
    const listener = AppState.addEventListener('change', (state) => follow(state));
    return () => listener.remove();
  }, []);

  if (!ready || isInBackground) return null;
  return (
    <CameraView
      style={styles.camera}
      enableTorch={light}
      barcodeScannerSettings={settings}
      onBarcodeScanned={paused ? undefined : ({ type, data }) => onCode(asPrinted(type, data))}
      onMountError={onMissing}
    />
  );
}

const settings = {
  barcodeTypes: ['ean13', 'ean8', 'upc_a', 'upc_e', 'code128', 'code39', 'itf14'],
} satisfies React.ComponentProps<typeof CameraView>['barcodeScannerSettings'];

/** Some decoders put a 0 before the twelve digits of a UPC, which makes it an EAN. */
const asPrinted = (type: string, code: string) =>
  type === 'ean13' && /^0\d{12}$/.test(code) ? code.slice(1) : code;

const styles = StyleSheet.create({ camera: { flex: 1 } });
