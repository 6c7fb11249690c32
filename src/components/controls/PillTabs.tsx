import { useEffect, useRef, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { isTablet } from '#/foundation/device';
import { colors, FONT_FAMILY, normalize, textSize } from '#/foundation/theme';

import { TOUCH_TARGET } from './IconButton';
import { pressedBySpace } from './spaceBar';

type PillTabsProps = {
  tabs: readonly { text: string; disabled?: boolean }[];
  /** An index; -1 while none is chosen. */
  selected: number;
  /** Also called for the tab that is already selected. */
  onSelect: (index: number) => void;
  /** The labels of the tabs that are not selected. */
  color?: string;
};

/** Tabs with a teal background under the selected one. They scroll sideways, and keep the selected one in view. */
export function PillTabs({ tabs, selected, onSelect, color = colors.greyBlack }: PillTabsProps) {
  const row = useRef<ScrollView>(null);
  const [lefts, setLefts] = useState<Record<number, number>>({});
  const left = lefts[selected];
  useEffect(() => {
    if (left !== undefined) row.current?.scrollTo({ x: Math.max(0, left - TOUCH_TARGET), animated: false });
  }, [left]);

  return (
    <ScrollView
      ref={row}
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.scroll}
      contentContainerStyle={styles.content}
    >
      <View role="tablist" style={styles.row}>
        {tabs.map(({ text, disabled = false }, index) => (
          <Pressable
            key={`${index} ${text}`}
            role="tab"
            aria-selected={index === selected}
            disabled={disabled}
            onPress={() => onSelect(index)}
            {...pressedBySpace(() => onSelect(index))}
            onLayout={({ nativeEvent: { layout } }) => setLefts((now) => ({ ...now, [index]: layout.x }))}
            style={[styles.tab, index === selected && styles.selected]}
          >
            <Text
              style={[
                styles.text,
                { color },
                index === selected && styles.selectedText,
                disabled && styles.off,
              ]}
            >
              {text}
            </Text>
          </Pressable>
        ))}
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  scroll: { flexGrow: 0, flexShrink: 0 },
  content: { flexGrow: 1 },
  row: { flexGrow: 1, flexDirection: 'row', backgroundColor: colors.white, borderRadius: normalize(8) },
  tab: {
    minWidth: TOUCH_TARGET,
    minHeight: TOUCH_TARGET,
    flexGrow: isTablet ? 0 : 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: normalize(isTablet ? 18 : 10),
    borderRadius: normalize(8),
  },
  selected: { backgroundColor: colors.paleTeal },
  text: { fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(isTablet ? 14 : 12) },
  selectedText: { color: colors.seaGreen },
  off: { color: '#00000042' },
});
