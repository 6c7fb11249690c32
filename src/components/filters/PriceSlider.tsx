import { useEffect, useState } from 'react';
import { PanResponder, StyleSheet, Text, View } from 'react-native';

import { atom } from '#/foundation/atom';
import { colors, normalize, textRegular } from '#/foundation/theme';
import { keepsTouch } from '#/foundation/touch';
import { currencyFormat } from '#/session/prices';
import { anyPrice } from '#/store/filterPanel';
import { a11yLabel } from '#/texts/labels';

import { TOUCH_TARGET } from '../controls/IconButton';

type Range = { minPrice: number; maxPrice: number };

const { minPrice: least, maxPrice: most } = anyPrice;

/**
 * Two bounds that can't pass each other, moved by finger, mouse or keys. The parent is notified once a change is
 * complete.
 */
export function PriceSlider({ range, onRelease }: { range: Range; onRelease: (range: Range) => void }) {
  const [moved, setMoved] = useState<Range | null>(null);
  const [width, setWidth] = useState(0);
  const { minPrice, maxPrice } = moved ?? range;
  const place = (price: number) => ((price - least) / (most - least)) * width;

  const thumb = (bound: keyof Range, from: number, to: number) => ({
    value: bound === 'minPrice' ? minPrice : maxPrice,
    from,
    to,
    pricePerPoint: width > 0 ? (most - least) / width : 0,
    onMove: (price: number) => setMoved({ minPrice, maxPrice, [bound]: price }),
    onRelease(price: number) {
      setMoved(null);
      onRelease({ minPrice, maxPrice, [bound]: price });
    },
  });
  const low = <Thumb key="low" name={a11yLabel('lowestPrice')} {...thumb('minPrice', least, maxPrice)} />;
  const high = <Thumb key="high" name={a11yLabel('highestPrice')} {...thumb('maxPrice', minPrice, most)} />;
  return (
    <View>
      <Text style={styles.text}>{`${currencyFormat(minPrice)} - ${currencyFormat(maxPrice)}`}</Text>
      <View style={styles.track} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
        <View style={styles.line} />
        <View style={[styles.chosen, { left: place(minPrice), width: place(maxPrice) - place(minPrice) }]} />
        <View style={[styles.place, { left: place(minPrice) }]}>{low}</View>
        <View style={[styles.place, { left: place(maxPrice) }, atTheEnd(maxPrice, minPrice) && styles.below]}>
          {high}
        </View>
      </View>
    </View>
  );
}

/** Where both lie on the last price, only the lower one can still move. */
const atTheEnd = (maxPrice: number, minPrice: number) =>
  minPrice === maxPrice && minPrice > (least + most) / 2;

type ThumbProps = {
  name: string;
  value: number;
  from: number;
  to: number;
  pricePerPoint: number;
  onMove: (price: number) => void;
  onRelease: (price: number) => void;
};

const stepOfKey = new Map([
  ['ArrowLeft', -1],
  ['ArrowDown', -1],
  ['ArrowRight', 1],
  ['ArrowUp', 1],
  ['PageDown', -50],
  ['PageUp', 50],
  ['Home', -Infinity],
  ['End', Infinity],
]);

function Thumb(props: ThumbProps) {
  const { name, value, from, to } = props;
  const [latest] = useState(() => atom(props));
  useEffect(() => latest.set(props), [latest, props]);
  const within = (price: number) => {
    const now = latest.get();
    return Math.round(Math.min(now.to, Math.max(now.from, price)));
  };
  const [pan] = useState(() => {
    let start = 0;
    const at = (distance: number) => within(start + distance * latest.get().pricePerPoint);
    return PanResponder.create({
      onStartShouldSetPanResponder: () => true,
      onPanResponderTerminationRequest: () => false, // the panel scrolls, but not under a held thumb
      onPanResponderGrant: () => (start = latest.get().value),
      onPanResponderMove: (_, { dx }) => latest.get().onMove(at(dx)),
      onPanResponderRelease: (_, { dx }) => latest.get().onRelease(at(dx)),
      onPanResponderTerminate: (_, { dx }) => latest.get().onRelease(at(dx)),
    });
  });
  const step = (change: number) => props.onRelease(within(value + change));
  const keys = {
    onKeyDown(event: { key: string; preventDefault: () => void }) {
      const change = stepOfKey.get(event.key);
      if (change === undefined) return;
      event.preventDefault();
      step(change);
    },
  };
  return (
    <View
      role="slider"
      tabIndex={0}
      accessible
      aria-label={name}
      aria-valuemin={from}
      aria-valuemax={to}
      aria-valuenow={value}
      aria-valuetext={currencyFormat(value)}
      accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
      onAccessibilityAction={({ nativeEvent }) => step(nativeEvent.actionName === 'increment' ? 10 : -10)}
      style={[styles.thumb, keepsTouch]}
      {...pan.panHandlers}
      {...keys}
    >
      <View style={styles.knob} />
    </View>
  );
}

const styles = StyleSheet.create({
  text: { marginBottom: 4, ...textRegular(14) },
  track: { height: TOUCH_TARGET, marginHorizontal: TOUCH_TARGET / 2, justifyContent: 'center' },
  line: { height: 4, borderRadius: 2, backgroundColor: colors.borderGray },
  chosen: { position: 'absolute', height: 4, backgroundColor: colors.blueShade },
  place: { position: 'absolute', marginLeft: -TOUCH_TARGET / 2 },
  below: { zIndex: -1 },
  thumb: {
    width: TOUCH_TARGET,
    height: TOUCH_TARGET,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: TOUCH_TARGET / 2,
  },
  knob: {
    width: normalize(22),
    height: normalize(22),
    borderRadius: normalize(11),
    borderWidth: 2,
    borderColor: colors.blueShade,
    backgroundColor: colors.white,
  },
});
