import { Image } from 'react-native';

import { ImageName, images } from '#/foundation/images';

export type PlainPictureProps = { picture: ImageName; edge: number };

/** A square picture in its own colours, which screen readers pass over. */
export const PlainPicture = ({ picture, edge }: PlainPictureProps) => (
  <Image source={images[picture]} alt="" resizeMode="contain" style={{ width: edge, height: edge }} />
);
