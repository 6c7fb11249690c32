import { Pressable, StyleSheet, Text, View } from 'react-native';

import { colors, textRegular } from '#/foundation/theme';

import { TOUCH_TARGET } from './IconButton';
import { pressedBySpace } from './spaceBar';

type ToggleProps = { label: string; value: boolean; onChange: (value: boolean) => void };

/** A switch and its label as one control: the platform's own is too small for a glove. */
export function Toggle({ label, value, onChange }: ToggleProps) {
  const toggle = () => onChange(!value);
  return (
    <Pressable
      role="switch"
      aria-label={label}
      aria-checked={value}
      onPress={toggle}
      {...pressedBySpace(toggle)}
      style={styles.control}
    >
      <View style={[styles.track, value && styles.on]}>
        <View style={styles.thumb} />
      </View>
      <Text style={styles.label}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  control: {
    minHeight: TOUCH_TARGET,
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  track: { width: 50, padding: 3, borderRadius: 15, backgroundColor: colors.grayScale2 },
  on: { alignItems: 'flex-end', backgroundColor: colors.blueShade },
  thumb: { width: 24, height: 24, borderRadius: 12, backgroundColor: colors.white },
  label: textRegular(16),
});
