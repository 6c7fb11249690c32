import * as picker from 'expo-image-picker';

import { recordError } from '../analytics';
import { os } from '../device';
import { readFile } from './readFile';

// The system's camera and its library. In a browser both are a file chooser, which opens only shortly after a press,
// knows no limit and may never answer.

/** A new photograph on the device. Its name is unique; its size is in bytes. */
export type Photograph = { uri: string; type: string; fileName: string; fileSize: number };

type Result = Photograph[] | 'cancelled' | 'failed';

const options: picker.ImagePickerOptions = { mediaTypes: ['images'], quality: 0.3 };

export const takePhotograph = (): Promise<Result> =>
  collect(() =>
    picker.launchCameraAsync({
      ...options,
      cameraType: picker.CameraType.back,
      presentationStyle: picker.UIImagePickerPresentationStyle.FULL_SCREEN,
    }),
  );

/** `onPicked` is called before the files are read, which takes a while. */
export const pickPhotographs = (room: number, onPicked?: () => void): Promise<Result> =>
  collect(
    () =>
      picker.launchImageLibraryAsync({
        ...options,
        allowsMultipleSelection: true,
        selectionLimit: Math.max(1, room), // 0 would be no limit
        // Otherwise iOS hands over HEIC files, and does not compress them.
        preferredAssetRepresentationMode: picker.UIImagePickerPreferredAssetRepresentationMode.Compatible,
      }),
    onPicked,
  );

/** A browser keeps a chosen file in memory until it is released. */
export function releasePhotographs(photographs: readonly Photograph[]): void {
  if (os === 'web') for (const { uri } of photographs) URL.revokeObjectURL(uri);
}

async function collect(launch: () => Promise<picker.ImagePickerResult>, onPicked?: () => void) {
  try {
    const { assets } = await launch();
    if (!assets?.length) return 'cancelled';
    onPicked?.();
    return await Promise.all(assets.map(toPhotograph));
  } catch (error) {
    recordError(error);
    return 'failed';
  }
}

let lastNumber = 0;

/**
 * Only the address is taken from the picker. Its names may be missing or repeat, and on Android it tells type and size
 * of the original, not of the compressed copy.
 */
async function toPhotograph({ uri, mimeType }: picker.ImagePickerAsset): Promise<Photograph> {
  const found = os === 'web' ? /^image\/(\w+)/.exec(mimeType ?? '') : /\.(\w+)$/.exec(uri);
  const ending = found?.[1]?.toLowerCase() ?? 'jpeg';
  const type = (os === 'web' && mimeType) || `image/${ending === 'jpg' ? 'jpeg' : ending}`;
  const fileName = `photo-${Date.now()}-${++lastNumber}.${ending}`;
  return { uri, type, fileName, fileSize: (await readFile(uri)).size };
}
