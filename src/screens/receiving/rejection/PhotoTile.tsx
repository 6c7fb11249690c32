import { Image } from 'expo-image';
import { ReactNode } from 'react';
import { StyleProp, StyleSheet, View, ViewStyle } from 'react-native';

import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { IconButton } from '#/components/controls/IconButton';
import { images } from '#/foundation/images';
import { colors, normalize } from '#/foundation/theme';
import { translate } from '#/texts';

export const photoName = (index: number) => `${translate('rejectionImage')}, ${index + 1}`;

/** Fills what holds it. Without a name it is skipped by screen readers. */
export const Photo = ({ uri, name = '' }: { uri: string; name?: string }) => (
  <Image source={uri} accessibilityLabel={name} cachePolicy="none" style={StyleSheet.absoluteFill} />
);

/** Shown where there is no photograph yet. */
export const NoPhoto = ({ edge }: { edge: number }) => (
  <DecorativeImage source={images.Gallery} style={[styles.noPhoto, { width: edge, height: edge }]} />
);

type PhotoTileProps = {
  /** Its place, from 0. */
  index: number;
  /** An empty tile has none. */
  onRemove?: () => void;
  removePicture: 'CircleCross' | 'CrossCircle';
  style: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** A dotted box for one photograph, with the button that removes it. */
export const PhotoTile = ({ index, onRemove, removePicture, style, children }: PhotoTileProps) => (
  <View style={[styles.tile, style]}>
    {children}
    {onRemove && (
      <View style={styles.corner}>
        <View style={styles.disc} />
        <IconButton
          picture={removePicture}
          name={`${photoName(index)}, ${translate('Remove').toLowerCase()}`}
          size={20}
          onPress={onRemove}
        />
      </View>
    )}
  </View>
);

const styles = StyleSheet.create({
  tile: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderStyle: 'dotted',
    borderColor: colors.grayScale2,
    borderRadius: normalize(8),
    overflow: 'hidden',
    backgroundColor: colors.gray,
  },
  corner: { position: 'absolute', top: 0, right: 0, alignItems: 'center', justifyContent: 'center' },
  // Keeps the cross visible on a dark photograph.
  disc: {
    position: 'absolute',
    width: normalize(24),
    height: normalize(24),
    borderRadius: normalize(12),
    backgroundColor: colors.white,
  },
  noPhoto: { resizeMode: 'contain', tintColor: colors.grayScale2 },
});
