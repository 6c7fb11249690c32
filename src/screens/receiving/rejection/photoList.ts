/*
 * Keeps the stored and the new photographs of a rejection in an atom and enforces their limits.
 * The form creates a list and registers it, and other code reaches it through openPhotoList, which
 * gives null while none is registered. The list owns its new photographs: it releases those it
 * refuses, those removed and, at unregistering, the rest.
 */
import type { RejectionImage } from '#/api/receipts';
import { atom } from '#/foundation/atom';
import { toast } from '#/foundation/messages';
import { Photograph, releasePhotographs } from '#/foundation/platform/photographs';
import { translate } from '#/texts';

// The photographs of the open rejection, outside React: the camera's route adds to them.

export const mostImages = 10;
const mostBytes = 20 * 1024 * 1024;

export const validateImages = (images: readonly Photograph[]): boolean =>
  images.reduce((bytes, { fileSize }) => bytes + fileSize, 0) < mostBytes;

export const refuseMoreImages = () => toast.error(translate('youCanOnlyAdd10Images'));

export type PhotoList = ReturnType<typeof createPhotoList>;

export function createPhotoList(allStored: readonly RejectionImage[]) {
  const state = atom({
    stored: allStored,
    images: [] as readonly Photograph[],
    rejectionImagesToBeDeleted: [] as string[],
  });
  const count = () => state.get().stored.length + state.get().images.length;

  return {
    ...{ allStored, state, count },

    add(photographs: readonly Photograph[]) {
      // With 3 stored and 5 new there is room for 2: of 4 more, the first 2 are kept and the
      // others released. Never below 0, as a negative number would make slice count from the end.
      const room = Math.max(0, mostImages - count());
      if (photographs.length > room) refuseMoreImages();
      releasePhotographs(photographs.slice(room));
      state.set({ ...state.get(), images: [...state.get().images, ...photographs.slice(0, room)] });
    },

    removeNew(photograph: Photograph) {
      // Taken out of the state before its release, so the list never holds a released photograph.
      state.set({ ...state.get(), images: state.get().images.filter((other) => other !== photograph) });
      releasePhotographs([photograph]);
    },

    /** The service deletes by name, and so also deletes others of the same name. */
    removeStored({ imageFileName }: RejectionImage) {
      const { stored, images, rejectionImagesToBeDeleted } = state.get();
      state.set({
        stored: stored.filter((other) => other.imageFileName !== imageFileName),
        images,
        rejectionImagesToBeDeleted: [...new Set([...rejectionImagesToBeDeleted, imageFileName])],
      });
    },
  };
}

let openList: PhotoList | null = null;

export const openPhotoList = () => openList;

/** Registers the list for the camera screen. Returns the function that unregisters it. */
export function registerPhotoList(list: PhotoList): () => void {
  openList = list;
  return () => {
    // A newer form may have registered its list already, and that one must stay.
    if (openList === list) openList = null;
    releasePhotographs(list.state.get().images);
  };
}
