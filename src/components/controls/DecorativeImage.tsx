import { Image, ImageProps } from 'react-native';

/** An `Image` that screen readers skip. An empty `alt` does that in a browser only: devices stop at it. */
export const DecorativeImage = (props: Omit<ImageProps, 'alt'>) => <Image {...props} aria-hidden />;
