import { launchCameraAsync } from 'expo-image-picker';

/** Lets the camera answer once with a file, which `fetch` can then read. */
export function nextPhotographIs(uri: string): void {
  jest
    .mocked(launchCameraAsync)
    .mockResolvedValueOnce({ canceled: false, assets: [{ uri, width: 4, height: 3 }] });
  const fetchOthers = globalThis.fetch;
  globalThis.fetch = async (address, options) =>
    address === uri ? new Response('a picture') : fetchOthers(address, options);
}
