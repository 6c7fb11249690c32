import decoder from 'zxing-wasm/reader/zxing_reader.wasm';

// The decoder comes with expo-camera, which names its version and loads it by itself, but from a foreign host.

/** Loads the decoder from this app's own host. It must be there before a camera is. */
export async function prepareDecoder(): Promise<void> {
  const { prepareZXingModule } = await import('barcode-detector');
  await prepareZXingModule({ overrides: { locateFile: () => decoder }, fireImmediately: true });
}
