import { type ImageSourcePropType, PixelRatio } from 'react-native';

const scale = Math.min(3, Math.ceil(PixelRatio.get()));

/**
 * The bundler gives a browser only the lowest-resolution file of a picture; the `@2x` and `@3x` files lie beside it.
 */
export const inFullDensity = <Name extends string>(
  pictures: Record<Name, ImageSourcePropType>,
): Record<Name, ImageSourcePropType> => {
  if (scale === 1) return pictures;
  const finer = { ...pictures };
  for (const name in finer) {
    const source = finer[name];
    if (typeof source !== 'object' || !('uri' in source) || !source.uri) continue;
    finer[name] = { ...source, uri: source.uri.replace(/\.png(?=$|[?&])/, `@${scale}x.png`) };
  }
  return finer;
};
