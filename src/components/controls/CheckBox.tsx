import { ReactNode } from 'react';
import { Pressable, StyleProp, StyleSheet, Text, ViewStyle } from 'react-native';

import { images } from '#/foundation/images';
import { normalize, textRegular, widthScale } from '#/foundation/theme';

import { DecorativeImage } from './DecorativeImage';
import { TOUCH_TARGET } from './IconButton';
import { pressedBySpace } from './spaceBar';

const pictures = { true: 'EnabledCheckbox', false: 'DisabledCheckbox', mixed: 'IntermediateBox' } as const;

type CheckBoxProps = {
  label: string;
  /** "mixed" is a group of which only some are chosen. */
  checked: boolean | 'mixed';
  onPress: () => void;
  disabled?: boolean;
  /** Rendered in the label's place where one text is not enough; null shows only the box. */
  children?: ReactNode;
  /** Positions the control. */
  style?: StyleProp<ViewStyle>;
};

/** Box and label are one control. */
export function CheckBox({ label, checked, onPress, disabled = false, children, style }: CheckBoxProps) {
  return (
    <Pressable
      role="checkbox"
      aria-label={label}
      aria-checked={checked}
      disabled={disabled}
      onPress={onPress}
      {...(!disabled && pressedBySpace(onPress))}
      style={({ pressed }) => [styles.control, (pressed || disabled) && styles.faint, style]}
    >
      <DecorativeImage source={images[pictures[`${checked}`]]} style={styles.box} />
      {children === undefined ? <Text style={styles.label}>{label}</Text> : children}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  control: {
    minWidth: TOUCH_TARGET,
    minHeight: TOUCH_TARGET,
    flexDirection: 'row',
    alignItems: 'center',
    gap: widthScale(8),
    paddingHorizontal: (TOUCH_TARGET - normalize(22)) / 2,
  },
  faint: { opacity: 0.5 },
  box: { width: normalize(22), height: normalize(22), resizeMode: 'contain' },
  label: { flexShrink: 1, ...textRegular(14) },
});
