import { Pressable, StyleProp, StyleSheet, Text, ViewStyle } from 'react-native';

import { colors, FONT_FAMILY, textSize } from '#/foundation/theme';

import { TOUCH_TARGET } from './IconButton';

type LinkProps = {
  text: string;
  /** What a screen reader says, where the text doesn't tell the links of a list apart. */
  name?: string;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
};

/** A few words to press, in line with the texts around them. */
export const Link = ({ text, name, onPress, style }: LinkProps) => (
  <Pressable
    role="button"
    aria-label={name}
    onPress={onPress}
    style={({ pressed }) => [styles.link, pressed && styles.pressed, style]}
  >
    <Text style={styles.text}>{text}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  link: {
    minWidth: TOUCH_TARGET,
    minHeight: TOUCH_TARGET,
    maxWidth: '100%',
    alignSelf: 'flex-start',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.5 },
  text: { color: colors.blueShade, fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(13) },
});
