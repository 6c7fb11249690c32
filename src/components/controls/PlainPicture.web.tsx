import { addressOf, images } from '#/foundation/images';

import type { PlainPictureProps } from './PlainPicture';

/**
 * A single element, rendered once. An `Image` is three layers and renders three times, which slows down typing beside
 * it.
 */
export const PlainPicture = ({ picture, edge }: PlainPictureProps) => (
  <span
    style={{
      flex: 'none',
      width: edge,
      height: edge,
      background: `url("${addressOf(images[picture])}") center / contain no-repeat`,
    }}
  />
);
