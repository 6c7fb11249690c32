import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { images } from '#/foundation/images';
import { normalize, textRegular } from '#/foundation/theme';

import { DecorativeImage } from './DecorativeImage';
import { TOUCH_TARGET } from './IconButton';
import { pressedBySpace } from './spaceBar';

type RadioGroupProps<Value> = {
  /** What is chosen, for a screen reader. */
  name?: string;
  options: readonly { value: Value; label: ReactNode }[];
  selected: Value | null;
  onSelect: (value: Value) => void;
  /** The colour of the selected option's mark. */
  color?: string;
  /** One below the other. */
  isColumn?: boolean;
  disabled?: boolean;
};

/** A few options side by side, one of which is chosen. */
export function RadioGroup<Value>({
  name,
  options,
  selected,
  onSelect,
  color,
  isColumn,
  disabled = false,
}: RadioGroupProps<Value>) {
  return (
    <View role="radiogroup" aria-label={name} style={!isColumn && styles.options}>
      {options.map(({ value, label }, index) => (
        <Pressable
          key={index}
          role="radio"
          aria-checked={value === selected}
          disabled={disabled}
          onPress={() => onSelect(value)}
          {...(!disabled && pressedBySpace(() => onSelect(value)))}
          style={({ pressed }) => [styles.option, (pressed || disabled) && styles.pressed]}
        >
          <DecorativeImage
            source={value === selected ? images.RadioEnabled : images.RadioDisabled}
            style={[styles.mark, value === selected && { tintColor: color }]}
          />
          <Text style={styles.text}>{label}</Text>
        </Pressable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  options: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 24 },
  option: { minHeight: TOUCH_TARGET, flexDirection: 'row', alignItems: 'center', gap: 8 },
  pressed: { opacity: 0.5 },
  mark: { width: normalize(20), height: normalize(20), resizeMode: 'contain' },
  text: { flexShrink: 1, ...textRegular(14) },
});
