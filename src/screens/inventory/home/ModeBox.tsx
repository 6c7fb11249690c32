import dayjs from 'dayjs';
import localizedFormat from 'dayjs/plugin/localizedFormat';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { InventorySummary } from '#/api/inventory';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { images } from '#/foundation/images';
import { colors, FONT_FAMILY, normalize, textSize } from '#/foundation/theme';
import { translate } from '#/texts';

dayjs.extend(localizedFormat);

type ModeBoxProps = {
  isRemoving: boolean;
  onSwitch: () => void;
  hasLocations: boolean;
  summary: InventorySummary | null;
};

/** Whether inventory is taken or removed, and when it was last closed. A press on either option switches. */
export function ModeBox({ isRemoving, onSwitch, hasLocations, summary }: ModeBoxProps) {
  const note = hasLocations ? lastClosed(summary) : translate('InventoryMustAddProductsMessage');
  const options = [
    { text: translate('takeInventory'), isMarked: !isRemoving },
    { text: translate('removeInventory'), isMarked: isRemoving },
  ];
  return (
    <View style={styles.box}>
      <View style={styles.options} role="radiogroup">
        {options.map(({ text, isMarked }) => (
          <Pressable
            key={text}
            role="radio"
            aria-checked={isMarked}
            onPress={onSwitch}
            style={({ pressed }) => [styles.option, pressed && styles.pressed]}
          >
            <DecorativeImage
              source={isMarked ? images.RadioEnabled : images.RadioDisabled}
              style={[styles.mark, isMarked && styles.marked]}
            />
            <Text style={styles.text}>{text}</Text>
          </Pressable>
        ))}
      </View>
      {note !== null && <Text style={styles.note}>{note}</Text>}
    </View>
  );
}

function lastClosed(summary: InventorySummary | null): string | null {
  const closed = dayjs(summary?.inventoryDateTime ?? NaN);
  if (!closed.isValid()) return null;
  const words = translate('lastClosedInventoryOn').replace('*', '').trim();
  return `${words} ${closed.format('ll')} ${translate('at')} ${closed.format('LT')}`;
}

const styles = StyleSheet.create({
  box: {
    paddingHorizontal: 16,
    paddingVertical: 4,
    borderWidth: 1,
    borderColor: '#DFE2E2',
    borderRadius: 8,
    backgroundColor: colors.white,
  },
  options: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 24 },
  option: { minHeight: TOUCH_TARGET, flexDirection: 'row', alignItems: 'center', gap: 8 },
  pressed: { opacity: 0.5 },
  mark: { width: normalize(20), height: normalize(20), resizeMode: 'contain' },
  marked: { tintColor: '#22B069' },
  text: { flexShrink: 1, color: '#092425', fontFamily: FONT_FAMILY.LatoRegular, fontSize: textSize(14) },
  note: {
    paddingBottom: 10,
    color: '#445354',
    fontFamily: FONT_FAMILY.LatoRegular,
    fontSize: textSize(12),
  },
});
