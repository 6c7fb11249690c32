import { prepareZXingModule } from 'barcode-detector';
import decoder from 'zxing-wasm/reader/zxing_reader.wasm';

// Both packages come with expo-camera, which names their versions.

/** The decoder would be fetched from a foreign host; this app brings it along. */
export function prepareDecoder(): void {
  prepareZXingModule({ overrides: { locateFile: () => decoder } });
}
