import decoder from 'zxing-wasm/reader/zxing_reader.wasm';

// The decoder comes with expo-camera, which names its version and loads it by itself, but from a third-party host.

let wasmBinary: ArrayBuffer | undefined;

/** Fetches the decoder from this app's own host and keeps it, for a scan without a connection. */
export const loadDecoder = (): Promise<unknown> => Promise.all([import('barcode-detector'), loadBinary()]);

async function loadBinary(): Promise<void> {
  if (wasmBinary) return;
  const response = await fetch(decoder);
  if (!response.ok) throw new Error(`The barcode decoder was answered with ${response.status}`);
  wasmBinary ??= await response.arrayBuffer();
}

/** It must be running before a camera is. */
export async function prepareDecoder(): Promise<void> {
  const [{ prepareZXingModule }] = await Promise.all([import('barcode-detector'), loadBinary()]);
  await prepareZXingModule({ overrides: { wasmBinary }, fireImmediately: true });
}
