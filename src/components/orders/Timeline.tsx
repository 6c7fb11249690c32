import { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { colors, normalize, textBold, textRegular, textSize } from '#/foundation/theme';

type TimelineProps = {
  /** Such as "05 Mar". */
  day?: string | null;
  time?: string | null;
  /** The dot is filled, not a ring. */
  filled?: boolean;
  /** No line leads on from this row. */
  isLast?: boolean;
  /** False leaves no room for day and time. */
  hasLabels?: boolean;
  /** The card. */
  children: ReactNode;
};

/** One row of a tablet's list by date. Rows stand without a gap, so that their lines join. */
export function Timeline({
  day,
  time,
  filled = true,
  isLast = false,
  hasLabels = true,
  children,
}: TimelineProps) {
  return (
    <View style={styles.row}>
      <View style={styles.track}>
        {!isLast && <View style={styles.line} />}
        <View style={[styles.dot, filled && styles.filled]} />
      </View>
      {hasLabels && (
        <View style={styles.labels}>
          {Boolean(day) && <Text style={styles.day}>{day}</Text>}
          {Boolean(time) && <Text style={styles.time}>{time}</Text>}
        </View>
      )}
      <View style={styles.card}>{children}</View>
    </View>
  );
}

const dot = normalize(12);
const dotTop = normalize(18);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: normalize(12) },
  track: { width: dot, alignItems: 'center' },
  line: {
    position: 'absolute',
    top: dotTop,
    bottom: -dotTop,
    width: 1,
    backgroundColor: colors.disabledGray,
  },
  dot: {
    width: dot,
    height: dot,
    marginTop: dotTop,
    borderWidth: 2,
    borderColor: colors.grayScale2,
    borderRadius: dot / 2,
    backgroundColor: colors.white,
  },
  filled: { backgroundColor: colors.grayScale2 },
  labels: { width: textSize(84), paddingTop: normalize(12) },
  day: textBold(20),
  time: { ...textRegular(13, colors.grayScale3), lineHeight: textSize(24) },
  card: { flex: 1, paddingTop: 2, paddingBottom: normalize(14) },
});
