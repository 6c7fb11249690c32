import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { FigureValue } from '#/components/orders/figures';
import { isTablet } from '#/foundation/device';
import { colors, FONT_FAMILY, textBold, textRegular } from '#/foundation/theme';

import type { Receipt } from '../receipt';
import { useReceiptState } from '../useReceiptState';
import { chargeFigures, information, totalFigures } from './information';

/** The rows of the information panel. The tablet's has none before header and totals are both there. */
export function ReceiptInformation({ receipt }: { receipt: Receipt }) {
  const header = useReceiptState(receipt, (state) => state.header);
  const totals = useReceiptState(receipt, (state) => state.totals);
  if (isTablet && !(header && totals)) return null;
  const groups = information(header, totals);
  return (
    <View style={styles.groups}>
      {groups.map((rows, index) => (
        <View key={rows[0]?.label} style={[styles.group, index === groups.length - 1 && styles.ruled]}>
          {rows.map((figure) => (
            <View key={figure.label} style={styles.row}>
              <Text style={[styles.label, figure.isBold && styles.bold]}>{`${figure.label}:`}</Text>
              <FigureValue of={figure} style={styles.value} />
            </View>
          ))}
        </View>
      ))}
    </View>
  );
}

/** A tablet's bar of figures: the charges above their form, the totals along the bottom. */
export function TotalsBar({ receipt, of }: { receipt: Receipt; of: 'charges' | 'totals' }) {
  const totals = useReceiptState(receipt, (state) => state.totals);
  const { bottom } = useSafeAreaInsets();
  if (!totals) return null;
  return (
    <View
      style={[styles.bar, of === 'totals' ? [styles.foot, { paddingBottom: bottom + 10 }] : styles.strip]}
    >
      {(of === 'totals' ? totalFigures : chargeFigures)(totals).map((figure) => (
        <View key={figure.label} style={styles.cell}>
          <Text style={styles.title}>{figure.label.toLocaleUpperCase()}</Text>
          <FigureValue of={figure} style={styles.figure} />
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  groups: { gap: 16, padding: 16 },
  group: { gap: 6 },
  ruled: { paddingTop: 16, borderTopWidth: 1, borderTopColor: colors.borderGray },
  row: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  label: textRegular(13, colors.grayScale3),
  bold: { color: colors.blackShade, fontFamily: FONT_FAMILY.LatoBold },
  value: { flexGrow: 1, flexShrink: 1, textAlign: 'right', ...textRegular(13) },
  bar: { flexDirection: 'row', gap: 16, paddingHorizontal: 24, paddingTop: 10 },
  strip: { paddingTop: 14 },
  foot: { borderTopWidth: 1, borderTopColor: colors.borderGray, backgroundColor: colors.white },
  cell: { flexGrow: 1, flexShrink: 1, justifyContent: 'space-between', gap: 2 },
  title: textBold(10, colors.grayScale3),
  figure: textBold(16),
});
