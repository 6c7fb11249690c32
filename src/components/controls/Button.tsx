import {
  ImageSourcePropType,
  ImageStyle,
  Pressable,
  StyleProp,
  StyleSheet,
  Text,
  TextStyle,
  ViewStyle,
} from 'react-native';

import { colors, heightScale, normalize, textBold, widthScale } from '#/foundation/theme';

import { DecorativeImage } from './DecorativeImage';
import { TOUCH_TARGET } from './IconButton';

type ButtonProps = {
  buttonText: string;
  /** What a screen reader says, where the text doesn't tell one button from its neighbours. */
  name?: string;
  onButtonPress?: () => void;
  disabled?: boolean;
  /** The background while disabled. */
  disabledColor?: string;
  /** Outlined instead of filled. */
  isEmptyButton?: boolean;
  filledButtonStyle?: StyleProp<ViewStyle>;
  filledbuttonText?: StyleProp<TextStyle>;
  disabledEmptyButtonStyle?: StyleProp<ViewStyle>;
  disabledEmptybuttonText?: StyleProp<TextStyle>;
  icon?: ImageSourcePropType;
  iconColor?: string;

  // The app does not use these.
  trailIcon?: ImageSourcePropType;
  iconStyle?: StyleProp<ImageStyle>;
};

export function Button({ disabled = false, isEmptyButton = false, ...props }: ButtonProps) {
  const { disabledColor = colors.disbaledButton, iconColor } = props;
  const picture = (source: ImageSourcePropType) => (
    <DecorativeImage source={source} style={[styles.icon, { tintColor: iconColor }, props.iconStyle]} />
  );
  return (
    <Pressable
      role="button"
      aria-label={props.name}
      disabled={disabled}
      onPress={props.onButtonPress}
      style={({ pressed }) => [
        styles.button,
        isEmptyButton ? styles.outlined : styles.filled,
        props.filledButtonStyle,
        disabled && [{ backgroundColor: disabledColor }, props.disabledEmptyButtonStyle],
        pressed && styles.pressed,
      ]}
    >
      {props.icon !== undefined && picture(props.icon)}
      <Text
        style={[
          styles.text,
          isEmptyButton && styles.outlinedText,
          props.filledbuttonText,
          disabled && props.disabledEmptybuttonText,
        ]}
      >
        {props.buttonText}
      </Text>
      {props.trailIcon !== undefined && picture(props.trailIcon)}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: TOUCH_TARGET,
    minWidth: TOUCH_TARGET,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: widthScale(12),
    borderRadius: normalize(8),
  },
  filled: { backgroundColor: colors.buttonBgColor, paddingVertical: heightScale(8) },
  outlined: { borderWidth: 1, borderColor: colors.buttonBgColor, paddingVertical: heightScale(7) },
  pressed: { opacity: 0.7 },
  text: { flexShrink: 1, textAlign: 'center', ...textBold(16, colors.white) },
  outlinedText: { color: colors.buttonBgColor },
  icon: { width: normalize(14), height: normalize(14), marginHorizontal: 5, resizeMode: 'contain' },
});
