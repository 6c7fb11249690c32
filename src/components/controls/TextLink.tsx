import { Pressable, StyleProp, StyleSheet, Text, ViewStyle } from 'react-native';

import { colors, textBold } from '#/foundation/theme';

import { TOUCH_TARGET } from './IconButton';

type TextLinkProps = {
  text: string;
  /** What a screen reader says, where the text doesn't tell one link from its neighbours. */
  name?: string;
  disabled?: boolean;
  /** In line with the texts around it: without room at its sides. */
  isInline?: boolean;
  isUnderlined?: boolean;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
};

/** A button that is only a blue text. */
export const TextLink = ({
  text,
  name,
  disabled = false,
  isInline = false,
  isUnderlined = false,
  onPress,
  style,
}: TextLinkProps) => (
  <Pressable
    role="button"
    aria-label={name}
    disabled={disabled}
    onPress={onPress}
    style={({ pressed }) => [styles.link, isInline && styles.inline, style, pressed && styles.pressed]}
  >
    <Text
      style={[
        styles.text,
        !isInline && styles.centred,
        isUnderlined && styles.underlined,
        disabled && styles.disabled,
      ]}
    >
      {text}
    </Text>
  </Pressable>
);

const styles = StyleSheet.create({
  link: {
    minWidth: TOUCH_TARGET,
    minHeight: TOUCH_TARGET,
    maxWidth: '100%',
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 16,
  },
  inline: { alignSelf: 'flex-start', alignItems: 'flex-start', paddingHorizontal: 0 },
  pressed: { opacity: 0.5 },
  text: textBold(14, colors.blueShade),
  centred: { textAlign: 'center' },
  underlined: { textDecorationLine: 'underline' },
  disabled: { color: colors.disbaledButton },
});
