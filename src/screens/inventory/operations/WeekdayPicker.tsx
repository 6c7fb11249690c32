/*
 * Offers the options as a row of radio tiles inside a picker panel. The device decides what a tap
 * means: on phones it passes the value straight to `onDone`, on tablets it changes the local mark,
 * which the panel's Done then hands over.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { pressedBySpace } from '#/components/controls/spaceBar';
import { PickerPanel } from '#/components/pickers/PickerPanel';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, normalize, textBold } from '#/foundation/theme';

/**
 * `selected` is null when nothing was chosen before; no tile is marked then.
 */
type WeekdayPickerProps = {
  name: string;
  options: readonly { value: number; label: string }[];
  selected: number | null;
  onDone: (value: number) => void;
  onClose: () => void;
};

/** A tile for each day. On phones a tap chooses; on tablets it marks, and Done chooses. */
export function WeekdayPicker({ name, options, selected, onDone, onClose }: WeekdayPickerProps) {
  // Takes `selected` as a start value only. The reminder form mounts the picker anew each time it
  // opens, so the mark starts from the current choice.
  const [marked, setMarked] = useState(selected);
  // Touch and space bar both go through this function, so they behave alike. On phones `marked` is
  // never changed and stays at the initial value.
  const take = isTablet ? setMarked : onDone;
  // Done without a mark just closes and leaves the caller's value alone. On a tablet, marking 3
  // and pressing Done calls `onDone(3)`.
  return (
    <PickerPanel name={name} hasCancel onClose={onClose} onDone={() => (marked ? onDone(marked) : onClose())}>
      <View role="radiogroup" aria-label={name} style={styles.tiles}>
        {options.map(({ value, label }) => (
          <Pressable
            key={value}
            role="radio"
            aria-checked={value === marked}
            onPress={() => take(value)}
            {...pressedBySpace(() => take(value))}
            style={({ pressed }) => [styles.tile, (pressed || value === marked) && styles.marked]}
          >
            <Text style={styles.label}>{label}</Text>
            <DecorativeImage
              source={images.Correct}
              style={[styles.tick, value !== marked && styles.hidden]}
            />
          </Pressable>
        ))}
      </View>
    </PickerPanel>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', paddingVertical: 16 },
  tile: {
    flex: 1,
    minWidth: TOUCH_TARGET - 4,
    alignItems: 'center',
    gap: 8,
    paddingVertical: 16,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.borderGray,
  },
  marked: { backgroundColor: colors.highlight },
  label: textBold(13),
  tick: { width: normalize(16), height: normalize(16), resizeMode: 'contain', tintColor: colors.blueShade },
  hidden: { opacity: 0 },
});
