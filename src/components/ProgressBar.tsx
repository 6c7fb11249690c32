import { StyleProp, StyleSheet, Text, View, ViewStyle } from 'react-native';

import { isTablet } from '#/foundation/device';
import { colors, FONT_FAMILY, heightScale, textSize } from '#/foundation/theme';

type ProgressBarProps = {
  progress: number;
  total: number;
  label?: string;
  /** Draws the bar alone. */
  hideProgressText?: boolean;
  filledStyle?: StyleProp<ViewStyle>;
  unfilledStyle?: StyleProp<ViewStyle>;
  viewStyle?: StyleProp<ViewStyle>;
};

/** Full where there is nothing to do, and never quite full before all is done. */
export function ProgressBar({ progress, total, label, hideProgressText, ...looks }: ProgressBarProps) {
  const [filled, unfilled] = shares(progress, total);
  return (
    <View style={looks.viewStyle}>
      {!hideProgressText && (
        <View style={styles.texts}>
          <Text style={styles.label}>{label}</Text>
          <Text style={styles.progress}>
            {`${progress}/`}
            <Text style={styles.total}>{total}</Text>
          </Text>
        </View>
      )}
      <View style={styles.band}>
        <View style={[styles.filled, looks.filledStyle, { flexGrow: filled }]} />
        <View
          style={[styles.unfilled, looks.unfilledStyle, { flexGrow: unfilled }, unfilled !== 1 && styles.joined]}
        />
      </View>
    </View>
  );
}

function shares(progress: number, total: number): [filled: number, unfilled: number] {
  const ratio = Number.isNaN(progress / total) ? 1 : progress / total;
  if (!Number.isFinite(ratio)) return [0, 1];
  return [ratio, ratio > 0.98 && ratio !== 1 ? 0.03 : 1 - ratio];
}

const part = { flexBasis: 0, height: isTablet ? heightScale(4) : 5, borderRadius: 8 };
const styles = StyleSheet.create({
  texts: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline', marginBottom: 3 },
  label: {
    color: isTablet ? colors.grey : colors.black,
    fontFamily: FONT_FAMILY.LatoBold,
    fontSize: textSize(isTablet ? 8 : 10),
  },
  progress: { color: colors.black, fontFamily: FONT_FAMILY.LatoRegular, fontSize: textSize(14) },
  total: { fontSize: textSize(10) },
  band: { flexDirection: 'row', borderRadius: 8, backgroundColor: colors.white },
  filled: { ...part, backgroundColor: '#eb812a' },
  unfilled: { ...part, backgroundColor: colors.white },
  joined: { borderTopLeftRadius: 0, borderBottomLeftRadius: 0 },
});
