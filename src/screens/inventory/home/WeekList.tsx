import { RefObject } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { FiscalWeek } from '#/api/inventory';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { Overlay } from '#/components/layers/Overlay';
import { PopOver } from '#/components/layers/PopOver';
import { isTablet } from '#/foundation/device';
import { colors, FONT_FAMILY, textRegular, widthScale } from '#/foundation/theme';
import { fiscalLines, getFiscalLabel } from '#/offline/weekLabel';
import { isClosed, isSameWeek } from '#/offline/weeks';
import { translate } from '#/texts';

type WeekListProps = {
  weeks: readonly FiscalWeek[];
  chosen: FiscalWeek | null;
  field: RefObject<View | null>;
  /** Also called for closed weeks. */
  onChoose: (week: FiscalWeek) => void;
  onClose: () => void;
};

/** The fiscal weeks to choose from: at the foot of a phone, below the field on a tablet. */
export function WeekList({ weeks, chosen, field, onChoose, onClose }: WeekListProps) {
  const { bottom } = useSafeAreaInsets();
  const name = translate('FiscalWeek');
  const list = (
    <ScrollView role="radiogroup" aria-label={name} style={styles.list}>
      {weeks.map((week) => {
        const { uperLabel, lowerLabel } = fiscalLines(week);
        const isChosen = isSameWeek(week, chosen);
        const look = isClosed(week) && styles.closed;
        return (
          <Pressable
            key={week.fiscalInventoryId}
            role="radio"
            aria-checked={isChosen}
            onPress={() => onChoose(week)}
            style={({ pressed }) => [styles.row, (isChosen || pressed) && styles.chosen]}
          >
            {isTablet ? (
              <Text style={[styles.upper, styles.centred, look]}>{getFiscalLabel(week)}</Text>
            ) : (
              <>
                <Text style={[styles.upper, look]}>{uperLabel}</Text>
                <Text style={[styles.lower, look]}>{lowerLabel}</Text>
              </>
            )}
          </Pressable>
        );
      })}
    </ScrollView>
  );
  if (isTablet)
    return (
      <PopOver name={name} anchor={field} width={widthScale(380)} onClose={onClose}>
        {list}
      </PopOver>
    );
  return (
    <Overlay
      name={name}
      shade="transparent"
      closesBeside
      onClose={onClose}
      style={[styles.place, { paddingBottom: bottom + 12 }]}
    >
      <View style={styles.box}>{list}</View>
    </Overlay>
  );
}

const styles = StyleSheet.create({
  place: { justifyContent: 'flex-end', paddingHorizontal: 8 },
  box: {
    width: '100%',
    borderRadius: 8,
    overflow: 'hidden',
    backgroundColor: colors.white,
    boxShadow: '0 4px 24px rgba(0, 24, 106, 0.35)',
  },
  list: { maxHeight: 256, borderRadius: 8 },
  row: {
    minHeight: TOUCH_TARGET,
    justifyContent: 'center',
    paddingHorizontal: 16,
    paddingVertical: 6,
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
  },
  chosen: { backgroundColor: '#EEEEEE' },
  upper: textRegular(14),
  lower: textRegular(12, colors.grayScale3),
  centred: { textAlign: 'center' },
  closed: { color: colors.grayScale3, fontFamily: FONT_FAMILY.LatoItalic },
});
