/*
 * Draws what the voice screen shows while it waits, hears and searches. The dots stand still; the
 * waves and the bar each keep one animated value for as long as they are mounted, start moving it
 * in an effect and stop it in the cleanup. Only transforms are animated, which the native driver
 * can do without a new layout; on the web it is off.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';

import { isTablet, os } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, heightScale, normalize, screenWidth, widthScale } from '#/foundation/theme';

import { DecorativeImage } from '../../controls/DecorativeImage';

// The animations of the voice screen: waiting for words, hearing them, searching for them.

const useNativeDriver = os !== 'web';

export const Dots = () => (
  <View style={styles.dots}>
    {[0, 1, 2, 3, 4, 5].map((dot) => (
      <View key={dot} style={styles.dot} />
    ))}
  </View>
);

/**
 * Also the order of drawing: the pictures fill the same box, so a later one lies over the earlier
 * ones.
 */
const waves = ['AnimationInamgeTwo', 'AnimationInamgeThree', 'AnimationInamgeOne'] as const;

/** They grow from their current size each time that more is heard. */
export function Waves({ heard }: { heard: string }) {
  // Created once through the initializer; a new value on each render would throw the waves back to
  // their lowest.
  const [level] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const cycle = Animated.sequence([
      Animated.timing(level, {
        toValue: 0.5,
        duration: 2000,
        easing: Easing.out(Easing.cubic),
        useNativeDriver,
      }),
      Animated.timing(level, { toValue: 0, duration: 200, useNativeDriver }),
    ]);
    cycle.start();
    // Runs whenever `heard` changes, too. The value stays where it stopped, so a cycle halted at
    // 0.3 is followed by one from 0.3 to 0.5.
    return () => cycle.stop();
  }, [level, heard]);

  // At rest the waves are 10 of their 155 high, at 0.5 they have their full height; a level of
  // 0.25 gives about 82.
  const scaleY = level.interpolate({ inputRange: [0, 0.5], outputRange: [10 / 155, 1] });
  return (
    <Animated.View style={[styles.waves, { transform: [{ scaleY }] }]}>
      {waves.map((wave) => (
        <DecorativeImage key={wave} source={images[wave]} style={styles.wave} />
      ))}
    </Animated.View>
  );
}

export function RunningBar() {
  const [translateX] = useState(() => new Animated.Value(0));
  useEffect(() => {
    // On a phone the first term is always the smaller: a screen of 390 has a track of 326 and
    // moves the segment by 240. Its right end then reaches 360, and the track cuts off what sticks
    // out.
    const toValue = Math.min(screenWidth - 150, barWidth);
    const run = Animated.timing(translateX, { toValue, duration: 900, delay: 100, useNativeDriver });
    const running = Animated.loop(Animated.sequence([run])); // `Animated.loop` skips the delay of a bare native animation
    running.start();
    return () => running.stop();
  }, [translateX]);

  return (
    <View style={styles.track}>
      <Animated.View style={[styles.segment, { transform: [{ translateX }] }]} />
    </View>
  );
}

/**
 * Must stand above the styles, which read it as soon as the module loads; `RunningBar` reads it
 * only once mounted.
 */
const barWidth = isTablet ? widthScale(550) : screenWidth - 64;

const styles = StyleSheet.create({
  dots: { flexDirection: 'row', gap: normalize(10) },
  dot: {
    width: normalize(6),
    height: normalize(6),
    borderRadius: normalize(3),
    backgroundColor: colors.themeSecondary,
  },
  waves: { width: isTablet ? barWidth : '100%', height: heightScale(155) },
  wave: { position: 'absolute', width: '100%', height: '100%', resizeMode: 'stretch' },
  track: { width: barWidth, height: 4, overflow: 'hidden', backgroundColor: colors.themeSecondary },
  segment: { width: 120, height: 4, backgroundColor: colors.themePrimary },
});
