import { StyleProp, StyleSheet, Text, TextStyle, View, ViewStyle } from 'react-native';

import { isTablet } from '#/foundation/device';
import { colors, heightScale, textBold, textRegular, textSize } from '#/foundation/theme';

type ProgressBarProps = {
  progress: number;
  total: number;
  label?: string;
  /** Renders the bar alone. */
  hideProgressText?: boolean;
  filledStyle?: StyleProp<ViewStyle>;
  unfilledStyle?: StyleProp<ViewStyle>;

  // The app does not use this.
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
          style={[
            styles.unfilled,
            looks.unfilledStyle,
            { flexGrow: unfilled },
            unfilled !== 1 && styles.joined,
          ]}
        />
      </View>
    </View>
  );
}

type RectangleProgressProps = {
  progressToShow: number;
  totalToShow: number;
  label: string;

  // The app does not use these.
  containerStyle?: StyleProp<ViewStyle>;
  progressCountStyle?: StyleProp<TextStyle>;
  labelStyle?: StyleProp<TextStyle>;
};

/** A box with a count, its bar and its caption. Boxes in a row share its width. */
export function RectangleProgress({ progressToShow, totalToShow, label, ...looks }: RectangleProgressProps) {
  return (
    <View style={[styles.box, looks.containerStyle]}>
      <Text style={[styles.count, looks.progressCountStyle]}>{`${progressToShow}/${totalToShow}`}</Text>
      <ProgressBar
        hideProgressText
        progress={progressToShow}
        total={totalToShow}
        filledStyle={styles.green}
        unfilledStyle={styles.pale}
      />
      <Text style={[styles.caption, looks.labelStyle]}>{label}</Text>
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
  label: textBold(isTablet ? 8 : 10, isTablet ? colors.grayScale3 : colors.black),
  progress: textRegular(14, colors.black),
  total: { fontSize: textSize(10) },
  band: { flexDirection: 'row', borderRadius: 8, backgroundColor: colors.white },
  filled: { ...part, backgroundColor: '#eb812a' },
  unfilled: { ...part, backgroundColor: colors.white },
  joined: { borderTopLeftRadius: 0, borderBottomLeftRadius: 0 },
  box: {
    flexGrow: 1,
    flexBasis: 0,
    gap: 8,
    padding: 16,
    borderWidth: 1,
    borderColor: '#DFE2E2',
    borderRadius: 8,
    backgroundColor: colors.white,
  },
  count: textBold(16, '#445354'),
  green: { backgroundColor: '#22B069' },
  pale: { backgroundColor: '#ECECEC' },
  caption: { ...textRegular(12, '#2C3A3A'), lineHeight: textSize(16) },
});
