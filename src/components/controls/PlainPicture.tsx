import { ImageName, images } from '#/foundation/images';

import { DecorativeImage } from './DecorativeImage';

export type PlainPictureProps = { picture: ImageName; edge: number };

/** A square picture in its own colours, which screen readers skip. */
export const PlainPicture = ({ picture, edge }: PlainPictureProps) => (
  <DecorativeImage source={images[picture]} resizeMode="contain" style={{ width: edge, height: edge }} />
);
