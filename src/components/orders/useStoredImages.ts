import { useEffect, useEffectEvent, useState } from 'react';

import type { Id } from '#/api/endpoint';
import type { RejectionImageKind } from '#/api/orders';
import type { RejectionImage } from '#/api/receipts';
import { isOnline, whenOnline } from '#/store/online';
import { fetchRejectedImages } from '#/store/orderHistoryActions';
import { store } from '#/store/store';

type StoredImage = { descriptor: RejectionImage; uri: string };

type Loaded = { key: string; images: readonly StoredImage[]; loading: boolean; failed: boolean };

/**
 * The photographs that the service keeps of a rejection, in the order of their arrival. All are requested at once, and
 * again when the list names other ones. `loading` ends with the last of them, or at the first failure.
 */
export function useStoredImages(
  descriptors: readonly RejectionImage[],
  unitId: Id,
  kind: RejectionImageKind,
) {
  const key = [unitId, kind, ...descriptors.map(({ imageId }) => imageId)].join(' ');
  const start = (): Loaded => ({
    key,
    images: [],
    loading: descriptors.length > 0 && isOnline(),
    failed: false,
  });
  const [loaded, setLoaded] = useState(start);
  if (loaded.key !== key) setLoaded(start());

  const fetchAll = useEffectEvent((isCancelled: () => boolean) => {
    async function fetchOne(descriptor: RejectionImage) {
      const answer = await store.dispatch(
        fetchRejectedImages(unitId, descriptor, descriptor.receiptId, kind),
      );
      if (isCancelled()) return;
      if (!answer.ok || !answer.data.res)
        return setLoaded((now) => ({ ...now, loading: false, failed: true }));
      const image = { descriptor, uri: dataAddress(descriptor, answer.data.res) };
      setLoaded((now) => {
        const images = [...now.images, image];
        return { ...now, images, loading: now.loading && images.length < descriptors.length };
      });
    }
    if (descriptors.length > 0) whenOnline(() => descriptors.forEach((one) => void fetchOne(one)))();
  });
  useEffect(() => {
    let cancelled = false;
    fetchAll(() => cancelled);
    return () => {
      cancelled = true;
    };
  }, [key]);

  return { images: loaded.images, loading: loaded.loading, failed: loaded.failed };
}

const dataAddress = ({ imageFileName }: RejectionImage, base64: string) =>
  `data:image/${imageFileName?.split('.').at(-1) ?? 'jpeg'};base64,${base64}`;
