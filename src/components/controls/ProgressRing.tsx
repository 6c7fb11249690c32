import { PixelRatio, StyleSheet, Text, View } from 'react-native';

import { isTablet } from '#/foundation/device';
import { colors, FONT_FAMILY, screenWidth, textSize } from '#/foundation/theme';
import { translate } from '#/texts';

type CircularProgressBarProps = {
  /** A percentage. Counting down days, a negative one means that the day has passed. */
  progress: number;
  /** Shows how much is counted; otherwise the days that are left. */
  isTakingInventory?: boolean;
  progressToShow?: number;
  totalToShow?: number;
  label?: string;
  /** The number of days. */
  text?: string | number;
  /** The ring's diameter. */
  size?: number;
};

/** The ring grows with the user's text size, and the texts in it with the ring. */
export function CircularProgressBar({ size = 180, ...props }: CircularProgressBarProps) {
  const diameter = Math.min(textSize(size) * PixelRatio.getFontScale(), screenWidth * 0.75);
  const scale = diameter / size;
  const round = (edge: number) => ({ width: edge, height: edge, borderRadius: edge / 2 });
  return (
    <View style={[styles.plate, round(diameter + 20)]}>
      <View style={[styles.disc, round(diameter)]}>
        <Arc diameter={diameter} {...(props.isTakingInventory ? countingArc : daysArc)(props.progress)} />
        {props.isTakingInventory ? (
          <Count {...props} scale={scale} width={size} />
        ) : (
          <>
            <Text allowFontScaling={false} style={[styles.bold, { fontSize: (isTablet ? 32 : 45) * scale }]}>
              {props.text}
            </Text>
            <Text allowFontScaling={false} style={[styles.text, { fontSize: (isTablet ? 16 : 20) * scale }]}>
              {translate('Days')}
            </Text>
          </>
        )}
      </View>
    </View>
  );
}

type CountProps = Pick<CircularProgressBarProps, 'progressToShow' | 'totalToShow' | 'label'> & {
  scale: number;
  width: number;
};

function Count({ progressToShow = 0, totalToShow = 0, label, scale, width }: CountProps) {
  const needed = `${progressToShow}/`.length * 13 + String(totalToShow).length * 9;
  const fitted = scale * Math.min(1, (width * 0.85) / needed);
  return (
    <>
      <Text allowFontScaling={false} style={[styles.bold, { fontSize: 22 * fitted }]}>
        {`${progressToShow}/`}
        <Text style={[styles.text, { fontSize: 16 * fitted }]}>{totalToShow}</Text>
      </Text>
      <Text
        allowFontScaling={false}
        style={[styles.text, { marginHorizontal: 16 * scale, fontSize: 10 * scale, lineHeight: 13 * scale }]}
      >
        {label}
      </Text>
    </>
  );
}

type ArcColors = readonly [top: string, bottom: string];
type ArcProps = {
  /** Clockwise from the top; a negative one the other way. */
  degrees: number;
  colors: ArcColors;
};

function countingArc(progress: number): ArcProps {
  const color = progress === 100 ? colors.green : colors.yellow;
  return { degrees: progress > 0 && progress <= 100 ? progress * 3.6 : 0, colors: [color, color] };
}

const daysColors = {
  overdue: [colors.greaterThanSixteenProgressColor, colors.greaterThanSixteenProgressColor],
  soon: [colors.lessThanSixteenProgressColor, colors.lessThanSixteenProgressColor],
  later: [colors.greaterThanSixteenProgressColor, colors.greaterThanSixteenProgressColorMiddle],
  far: [colors.aboveFiftyProgressColor, colors.aboveFiftyProgressColorMiddle],
} as const;

function daysArc(progress: number): ArcProps {
  if (progress < 0) return { degrees: -360, colors: daysColors.overdue };
  const band = progress > 50 ? 'far' : progress < 16 ? 'soon' : 'later';
  return { degrees: -Math.min(progress || 0, 100) * 3.6, colors: daysColors[band] };
}

const STROKE = 3;

/** Short straight strokes: at five degrees each they look like a curve. */
function Arc({ diameter, degrees, colors: [top, bottom] }: ArcProps & { diameter: number }) {
  const count = Math.ceil(Math.abs(degrees) / 5);
  const step = degrees / count;
  const length = (Math.PI * diameter * Math.abs(step)) / 360 + STROKE / 2;
  return Array.from({ length: count }, (_, index) => {
    const angle = (index + 0.5) * step;
    return (
      <View
        key={index}
        style={[
          styles.stroke,
          {
            left: (diameter - length) / 2,
            width: length,
            backgroundColor: mix(top, bottom, 1 - Math.abs(1 - Math.abs(angle) / 180)),
            transformOrigin: `${length / 2}px ${diameter / 2}px`,
            transform: [{ rotate: `${angle}deg` }],
          },
        ]}
      />
    );
  });
}

function mix(from: string, to: string, share: number): string {
  const channel = (color: string, at: number) => parseInt(color.slice(at, at + 2), 16);
  const mixed = [1, 3, 5].map((at) => Math.round(channel(from, at) * (1 - share) + channel(to, at) * share));
  return `rgb(${mixed.join()})`;
}

const styles = StyleSheet.create({
  plate: {
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.grayBlueShed,
    boxShadow: '0 6px 15px rgba(0, 0, 0, 0.2)',
  },
  disc: { alignItems: 'center', justifyContent: 'center', backgroundColor: colors.white },
  stroke: { position: 'absolute', top: 0, height: STROKE, borderRadius: STROKE / 2 },
  bold: { color: colors.black, fontFamily: FONT_FAMILY.LatoBold },
  text: { color: colors.black, textAlign: 'center', fontFamily: FONT_FAMILY.LatoRegular },
});
