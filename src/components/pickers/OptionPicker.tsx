import { useRef, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { os } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, FONT_FAMILY, normalize, textRegular } from '#/foundation/theme';

import { DecorativeImage } from '../controls/DecorativeImage';
import { TOUCH_TARGET } from '../controls/IconButton';
import { PickerPanel } from './PickerPanel';
import { pressedBySpace } from '../controls/spaceBar';

type OptionPickerProps<Value> = {
  name: string;
  options: readonly { value: Value; label: string }[];
  selected: Value | null;
  /** Done confirms the selection; with "choice", pressing an option confirms it at once. */
  closes?: 'done' | 'choice';
  hasCancel?: boolean;
  onDone: (value: Value) => void;
  /** Called when the picker closes without a choice. */
  onClose: () => void;
};

export function OptionPicker<Value extends string | number>(props: OptionPickerProps<Value>) {
  const { name, options, selected, closes = 'done', hasCancel, onDone, onClose } = props;
  const [marked, setMarked] = useState(selected);
  const list = useRef<ScrollView>(null);
  const rows = useRef<(View | null)[]>([]);
  const markedAt = options.findIndex(({ value }) => value === marked);

  // As in any group of options the Tab key stops at one of them, and the arrows go through them.
  const arrows = os === 'web' && {
    onKeyDown(event: { key: string; preventDefault: () => void }) {
      const step = event.key === 'ArrowDown' ? 1 : event.key === 'ArrowUp' ? -1 : 0;
      const next = options[markedAt + step];
      if (step === 0 || !next) return;
      event.preventDefault();
      setMarked(next.value);
      rows.current[markedAt + step]?.focus();
    },
  };
  const stop = (index: number) =>
    os === 'web' && ({ tabIndex: index === Math.max(0, markedAt) ? 0 : -1 } as const);

  return (
    <PickerPanel
      {...{ name, hasCancel, onClose }}
      onDone={() => (closes === 'choice' || marked === null ? onClose() : onDone(marked))}
    >
      <ScrollView ref={list} style={styles.list}>
        <View role="radiogroup" aria-label={name} {...arrows}>
          {options.map(({ value, label }, index) => {
            const choose = () => (closes === 'choice' ? onDone(value) : setMarked(value));
            return (
              <Pressable
                key={value}
                ref={(row) => {
                  rows.current[index] = row;
                }}
                role="radio"
                aria-checked={value === marked}
                onPress={choose}
                {...pressedBySpace(choose)}
                {...stop(index)}
                onLayout={({ nativeEvent: { layout } }) => {
                  if (value === selected)
                    list.current?.scrollTo({ y: layout.y - TOUCH_TARGET, animated: false });
                }}
                style={({ pressed }) => [styles.option, pressed && styles.pressed]}
              >
                <DecorativeImage
                  source={value === marked ? images.RadioEnabled : images.RadioDisabled}
                  style={styles.mark}
                />
                <Text style={[styles.label, value === marked && styles.marked]}>{label}</Text>
              </Pressable>
            );
          })}
        </View>
      </ScrollView>
    </PickerPanel>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 0, flexShrink: 1 },
  option: {
    minHeight: TOUCH_TARGET,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
  },
  pressed: { backgroundColor: colors.grayScale1 },
  mark: { width: normalize(20), height: normalize(20), resizeMode: 'contain' },
  label: { flex: 1, ...textRegular(16) },
  marked: { fontFamily: FONT_FAMILY.LatoBold },
});
