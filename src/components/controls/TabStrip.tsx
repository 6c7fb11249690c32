import { Pressable, StyleProp, StyleSheet, Text, TextStyle, View, ViewStyle } from 'react-native';

import { TOUCH_TARGET } from './IconButton';
import { pressedBySpace } from './spaceBar';
import { colors, isTextEnlarged, textBold, textSize } from '#/foundation/theme';

type TabStripProps<Id> = {
  /** A `count` stands in a circle after the text. */
  tabs: readonly { id: Id; text: string; count?: number }[];
  selected: Id;
  onSelect: (id: Id) => void;
  /** Each is only as wide as its text: for a strip that shares its line, and so has no width of its own. */
  isCompact?: boolean;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  barStyle?: StyleProp<ViewStyle>;
  selectedStyle?: StyleProp<ViewStyle>;
};

/** The tabs of a product list, on phones and tablets. They share the width as their texts need it. */
export function TabStrip<Id extends number>({ tabs, selected, onSelect, ...looks }: TabStripProps<Id>) {
  return (
    <View role="tablist" style={[styles.strip, looks.style]}>
      {tabs.map(({ id, text, count }) => (
        <Pressable
          key={id}
          role="tab"
          aria-selected={id === selected}
          onPress={() => onSelect(id)}
          {...pressedBySpace(() => onSelect(id))}
          style={({ pressed }) => [
            styles.tab,
            !looks.isCompact && styles.growing,
            id === selected && looks.selectedStyle,
            pressed && styles.pressed,
          ]}
        >
          <Text style={[styles.text, looks.textStyle, id === selected && styles.selected]}>{text}</Text>
          {count !== undefined && (
            <Text style={[styles.count, id === selected && styles.selectedCount]}>{count}</Text>
          )}
          {id === selected && <View style={[styles.bar, looks.barStyle]} />}
        </Pressable>
      ))}
    </View>
  );
}

// A growing count wraps its own text, not the strip: a second row would shift the list while the user is counting. Only
// enlarged text wraps the strip.
const styles = StyleSheet.create({
  strip: { flexDirection: 'row', flexWrap: isTextEnlarged() ? 'wrap' : 'nowrap' },
  tab: {
    minHeight: TOUCH_TARGET,
    flexShrink: 1,
    flexDirection: 'row',
    gap: 8,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 6,
  },
  growing: { flexGrow: 1 },
  pressed: { opacity: 0.5 },
  text: { flexShrink: 1, textAlign: 'center', ...textBold(13, colors.blueShade) },
  selected: { color: colors.black },
  count: {
    flexShrink: 0,
    minWidth: textSize(22),
    paddingHorizontal: 6,
    borderRadius: textSize(11),
    overflow: 'hidden',
    backgroundColor: colors.grayScale1,
    textAlign: 'center',
    ...textBold(12),
    lineHeight: textSize(22),
  },
  selectedCount: { backgroundColor: colors.seaGreen, color: colors.white },
  bar: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 3, backgroundColor: colors.blueShade },
});
