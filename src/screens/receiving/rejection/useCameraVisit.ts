/*
 * Runs one visit to the camera: it opens the camera soon after mounting, collects what comes back
 * and hands photographs to the open photo list. The `taken` atom is the shared record that the
 * camera's answer, removal, Done and the cleanup all read at their latest value. Every photograph
 * that ends up outside the photo list is released here, either at once or when the screen
 * unmounts.
 */
import { RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';

import { toastFailure } from '#/api/toastFailure';
import type { StackParams } from '#/components/navigation';
import { useGoBack } from '#/components/useGoBack';
import { atom, useAtom } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { pause } from '#/foundation/pause';
import { Photograph, releasePhotographs, takePhotograph } from '#/foundation/platform/photographs';

import { mostImages, openPhotoList, refuseMoreImages } from './photoList';
import { usePicker } from './usePicker';

export type CameraVisit = ReturnType<typeof useCameraVisit>;

/** The photographs of one visit to the camera. Done hands the open rejection the ticked ones; on tablets, all. */
export function useCameraVisit() {
  const navigation = useNavigation();
  const goBack = useGoBack();
  // What the rejection can still take: with 3 images already in it, `room` is `mostImages - 3`.
  const room = mostImages - useRoute<RouteProp<StackParams, 'receiptCamera'>>().params.imageCount;
  // Not in a state: the camera answers long after the render that opened it.
  const [taken] = useState(() => atom<readonly Photograph[]>([]));
  const { busy, run, pick } = usePicker();
  const [selectedPhotos, setSelectedPhotos] = useState<readonly Photograph[]>([]);
  const [previewed, setPreviewed] = useState<Photograph | null>(null);

  async function takePicture() {
    const result = await takePhotograph();
    if (result === 'failed') toastFailure();
    // Any string means no photographs. The visit ends if nothing was taken before; otherwise the
    // screen stays with the earlier ones.
    if (typeof result === 'string') return taken.get().length === 0 ? goBack() : undefined;
    // An answer that comes after the screen was left is released here, because the cleanup may
    // already have run and would not see it.
    if (!navigation.isFocused()) return releasePhotographs(result);
    taken.set([...taken.get(), ...result]);
    setPreviewed(null);
  }

  const start = useEffectEvent(() => pick(takePicture));
  // The cleanup releases what was not handed over. `includes` compares by identity, so a
  // photograph counts as handed over only if the list holds the same object.
  useEffect(() => {
    const timer = setTimeout(() => start(), 100);
    return () => {
      clearTimeout(timer);
      const handedOver = openPhotoList()?.state.get().images ?? [];
      releasePhotographs(taken.get().filter((photo) => !handedOver.includes(photo)));
    };
  }, [taken]);

  const photos = useAtom(taken);
  return {
    ...{ photos, selectedPhotos, goBack },
    isLoading: busy,
    /** The one that was pressed, else the newest. */
    preview: previewed ?? photos.at(-1),
    showInPreview: setPreviewed,
    // This only checks that one more fits. One answer can bring several photographs, so
    // `handleDone` checks the total again.
    retake: () => (photos.length < room ? pick(takePicture) : refuseMoreImages()),

    toggleSelection: (photo: Photograph) =>
      setSelectedPhotos((now) =>
        now.includes(photo) ? now.filter((other) => other !== photo) : [...now, photo],
      ),

    removeImage(photo: Photograph) {
      // Taken out of the atom before its release, so that the cleanup does not release it a second
      // time. A tick left in `selectedPhotos` does no harm, since `handleDone` filters `photos`.
      taken.set(taken.get().filter((other) => other !== photo));
      setPreviewed(null);
      releasePhotographs([photo]);
    },

    handleDone() {
      // The order is that of taking, not of ticking.
      const kept = isTablet ? photos : photos.filter((photo) => selectedPhotos.includes(photo));
      if (kept.length > room) return refuseMoreImages();
      void run(async () => {
        openPhotoList()?.add(kept);
        await pause(2000);
        goBack();
      });
    },
  };
}
