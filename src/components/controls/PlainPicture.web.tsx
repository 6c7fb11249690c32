import { addressOf, images } from '#/foundation/images';

import type { PlainPictureProps } from './PlainPicture';

/** One element, drawn once. An `Image` is three layers, drawn three times, and every digit typed beside it pays for them. */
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
