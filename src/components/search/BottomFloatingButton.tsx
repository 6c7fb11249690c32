import { useRef, useState } from 'react';
import { Animated, Easing, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { os } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, normalize, textBold } from '#/foundation/theme';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { DecorativeImage } from '../controls/DecorativeImage';
import { IconButton } from '../controls/IconButton';
import { Overlay } from '../layers/Overlay';

// On a quarter circle, from the left of the button to the place above it.
const ways = [
  { action: 'onPressText', name: () => translate('TextSearch') },
  { action: 'onPressMic', name: () => a11yLabel('voiceSearch'), picture: 'Mic', size: 25 },
  { action: 'onPressScan', name: () => a11yLabel('scanBarcode'), picture: 'Scan', size: 30 },
] as const;

type Way = (typeof ways)[number]['action'];

/** The button at the bottom right of a screen that fans out three ways of searching. */
export function BottomFloatingButton(props: Record<Way, () => void>) {
  const { bottom } = useSafeAreaInsets();
  const button = useRef<View>(null);
  const [place, setPlace] = useState<{ paddingLeft: number; paddingTop: number } | null>(null);
  const [spread] = useState(() => new Animated.Value(0));

  function open() {
    button.current?.measureInWindow((paddingLeft, paddingTop) => setPlace({ paddingLeft, paddingTop }));
    move(spread, 1);
  }
  function close() {
    setPlace(null);
    move(spread, 0);
  }

  return (
    <View ref={button} style={[styles.corner, { bottom: bottom + inset + 20 }]}>
      <View aria-hidden pointerEvents="none" style={StyleSheet.absoluteFill} {...{ inert: true }}>
        <Fan spread={spread} /* still visible while it collapses */ />
      </View>
      <IconButton
        picture="Search"
        name={translate('Search')}
        size={20}
        color={colors.white}
        onPress={open}
        style={styles.button}
      />
      {place && (
        <Overlay
          name={translate('Search')}
          shade="rgba(255,255,255,0.7)"
          closesBeside
          onClose={close}
          style={[styles.whole, place]}
        >
          <View>
            <Fan
              spread={spread}
              onChoose={(way) => {
                close();
                props[way]();
              }}
            />
            <IconButton
              picture="Cross"
              name={a11yLabel('close')}
              size={18}
              color={colors.white}
              onPress={close}
              style={[styles.button, styles.open]}
            />
          </View>
        </Overlay>
      )}
    </View>
  );
}

/** The buttons stand at their places from the start; only what they look like moves. So a quick press hits the right one. */
function Fan({ spread, onChoose }: { spread: Animated.Value; onChoose?: (way: Way) => void }) {
  return ways.map(({ action, name, ...look }, index) => {
    const angle = (index * Math.PI) / 4;
    const [x, y] = [radius * Math.cos(angle), radius * Math.sin(angle)];
    const from = (distance: number) => spread.interpolate({ inputRange: [0, 1], outputRange: [distance, 0] });
    const transform = [{ translateX: from(x) }, { translateY: from(y) }, { scale: spread }];
    return (
      <Pressable
        key={action}
        role="button"
        aria-label={name()}
        onPress={() => onChoose?.(action)}
        style={({ pressed }) => [styles.way, { marginLeft: -x, marginTop: -y }, pressed && styles.pressed]}
      >
        <Animated.View style={[styles.item, { opacity: spread, transform }]}>
          {'picture' in look ? (
            <DecorativeImage
              source={images[look.picture]}
              style={[styles.picture, { width: normalize(look.size), height: normalize(look.size) }]}
            />
          ) : (
            <Text style={styles.letter}>T</Text>
          )}
        </Animated.View>
      </Pressable>
    );
  });
}

function move(spread: Animated.Value, toValue: number): void {
  const easing = Easing.out(Easing.cubic);
  Animated.timing(spread, { toValue, duration: 200, easing, useNativeDriver: os !== 'web' }).start();
}

const inset = 20;
const mainSize = Math.max(48, normalize(48));
const itemSize = Math.max(50, normalize(50));
const radius = normalize(90);

const styles = StyleSheet.create({
  corner: { position: 'absolute', right: inset + 5 },
  whole: { alignItems: 'flex-start', justifyContent: 'flex-start' },
  button: {
    width: mainSize,
    height: mainSize,
    borderRadius: mainSize / 2,
    backgroundColor: colors.blueShade,
    boxShadow: '0 3px 12px rgba(0, 24, 106, 0.35)',
  },
  open: { backgroundColor: colors.black },
  way: { position: 'absolute', left: (mainSize - itemSize) / 2, top: (mainSize - itemSize) / 2 },
  item: {
    width: itemSize,
    height: itemSize,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: itemSize / 2,
    backgroundColor: colors.blueShade,
  },
  pressed: { opacity: 0.7 },
  picture: { resizeMode: 'contain', tintColor: colors.white },
  letter: textBold(20, colors.white),
});
