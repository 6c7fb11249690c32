import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { AlertText } from '#/components/controls/AlertText';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { SwipeBar, swipeBarHeight } from '#/components/controls/SwipeBar';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, normalize, screenWidth, useNarrowing, widthScale } from '#/foundation/theme';
import { TextKey, translate } from '#/texts';

import { look } from '../pieces';
import type { CardState } from './checkoutCards';

type SendBarProps = {
  state: CardState;
  label?: TextKey;
  /** In design units. On a phone it is nearly the screen's width. */
  tabletDistance: number;
  disabled: boolean;
  /** While it waits, the distributor's stock is being checked. */
  checksStock?: boolean;
  onRelease: () => void;
};

// White can't be read on the three lighter colours.
const bars = {
  held: { text: 'Hold', background: colors.blueShade, color: colors.white },
  checking: { text: 'CHECKINGINVENTORY', background: colors.warning, color: colors.black },
  placed: { text: 'OrderPlaced', background: '#7BB873', color: colors.black },
  failed: { text: 'ActionRequired', background: colors.error, color: colors.black },
} as const;

/** The swipe bar of a card that is ready, or the bar of its state. */
export function SendBar({ state, label = 'swipeToSubmitOrder', checksStock, ...props }: SendBarProps) {
  const narrowing = useNarrowing();
  if (state === 'ready')
    return (
      <SwipeBar
        label={translate(label)}
        behind={translate('Hold')}
        distance={
          isTablet ? widthScale(props.tabletDistance) * narrowing : screenWidth * narrowing - widthScale(80)
        }
        disabled={props.disabled}
        onRelease={props.onRelease}
      />
    );

  const kind =
    state === 'waiting' ? (checksStock ? 'checking' : 'held') : state === 'failed' ? state : 'placed';
  const { text, background, color } = bars[kind];
  const mark = [styles.mark, { tintColor: color }];
  return (
    <View style={[look.row, styles.bar, { backgroundColor: background }]}>
      {kind === 'checking' && <ActivityIndicator aria-hidden size="large" color={colors.white} />}
      {kind === 'placed' && <DecorativeImage source={images.Correct} style={mark} />}
      {kind === 'failed' && <DecorativeImage source={images.Cross} style={mark} />}
      <AlertText style={[look.bold, { color }]}>{translate(text).toUpperCase()}</AlertText>
      {kind === 'held' && (
        <View style={styles.arrows}>
          {[0, 1, 2].map((arrow) => (
            <DecorativeImage key={arrow} source={images.RightArrow} style={[mark, styles.arrow]} />
          ))}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    minHeight: swipeBarHeight,
    justifyContent: 'center',
    paddingHorizontal: 16,
    borderRadius: normalize(8),
  },
  mark: { width: normalize(16), height: normalize(16), resizeMode: 'contain' },
  arrows: { position: 'absolute', top: 0, right: 16, bottom: 0, flexDirection: 'row', alignItems: 'center' },
  arrow: { marginHorizontal: -3 },
});
