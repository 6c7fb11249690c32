import { ReactNode } from 'react';
import { Pressable, StyleProp, StyleSheet, View, ViewStyle } from 'react-native';

import { ImageName, images } from '#/foundation/images';
import { colors, normalize } from '#/foundation/theme';

import { DecorativeImage } from './DecorativeImage';
import { PlainPicture } from './PlainPicture';

/** The minimum height and width of everything that can be pressed, sized for a gloved finger. */
export const TOUCH_TARGET = 48;

type IconButtonProps = {
  picture: ImageName;
  /** What it does, as a screen reader says it. */
  name: string;
  onPress?: () => void;
  disabled?: boolean;
  /**
   * A small mark at the upper right: something is new or chosen. False where it may still come: the picture then stays
   * when it does, as a browser drops a click when what the mouse came down on has gone.
   */
  dot?: boolean;
  /** Null keeps the picture's own colours. Use null in long lists: in the browser each tint is a filter. */
  color?: string | null;
  /** The picture's width and height; the touch target keeps its size. */
  size?: number;
  /** Positions the button; its look is the same everywhere. */
  style?: StyleProp<ViewStyle>;
  /** Shown beside the picture, and part of the button. The accessible name includes it. */
  children?: ReactNode;
  /** -1: the Tab key passes it over. */
  tabIndex?: -1;
};

/** An icon button. The one place that knows the size of a touch target. */
export function IconButton(props: IconButtonProps) {
  const {
    picture,
    name,
    onPress,
    disabled = false,
    dot,
    color = colors.black,
    size = 22,
    style,
    children,
    tabIndex,
  } = props;
  const edge = normalize(size);
  const icon =
    color === null ? (
      <PlainPicture picture={picture} edge={edge} />
    ) : (
      <DecorativeImage
        source={images[picture]}
        style={[styles.picture, { width: edge, height: edge, tintColor: color }]}
      />
    );
  return (
    <Pressable
      role="button"
      aria-label={name}
      disabled={disabled}
      onPress={onPress}
      tabIndex={tabIndex}
      style={({ pressed }) => [styles.target, (pressed || disabled) && styles.faint, style]}
    >
      {dot === undefined ? (
        icon
      ) : (
        <View>
          {icon}
          {dot && <View style={styles.dot} />}
        </View>
      )}
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  target: {
    minWidth: TOUCH_TARGET,
    minHeight: TOUCH_TARGET,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
  },
  faint: { opacity: 0.4 },
  picture: { resizeMode: 'contain' },
  dot: {
    position: 'absolute',
    top: -2,
    right: -3,
    width: normalize(10),
    height: normalize(10),
    borderRadius: normalize(5),
    borderWidth: 1.5,
    borderColor: colors.white,
    backgroundColor: colors.badge,
  },
});
