import { ImagePickerResult, launchCameraAsync, launchImageLibraryAsync } from 'expo-image-picker';

const pickers = { camera: launchCameraAsync, library: launchImageLibraryAsync };

/**
 * Lets the camera or the library answer once with a file, which `fetch` can then read. They have closed by then, and
 * still load and compress: the answer comes when the returned function is called.
 */
export function holdPhotograph(from: keyof typeof pickers, uri: string): () => void {
  let answer = (_result: ImagePickerResult) => {};
  jest.mocked(pickers[from]).mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const fetchOthers = globalThis.fetch;
  globalThis.fetch = async (address, options) =>
    address === uri ? new Response('a picture') : fetchOthers(address, options);
  return () => answer({ canceled: false, assets: [{ uri, width: 4, height: 3 }] });
}

/** The camera answers at once. */
export const nextPhotographIs = (uri: string): void => holdPhotograph('camera', uri)();
