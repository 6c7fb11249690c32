import type { ImageSourcePropType } from 'react-native';

/** The platform itself picks the file that fits the screen's density. */
export const inFullDensity = <Name extends string>(
  pictures: Record<Name, ImageSourcePropType>,
): Record<Name, ImageSourcePropType> => pictures;
