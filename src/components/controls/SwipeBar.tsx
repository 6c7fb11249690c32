import { useEffect, useState } from 'react';
import {
  Animated,
  GestureResponderEvent,
  PanResponder,
  Pressable,
  StyleSheet,
  Text,
  View,
  ViewStyle,
} from 'react-native';

import { os } from '#/foundation/device';
import { images } from '#/foundation/images';
import { atom } from '#/foundation/atom';
import { leavesFocus } from '#/foundation/platform/fieldFocus';
import { colors, FONT_FAMILY, heightScale, normalize, textSize, widthScale } from '#/foundation/theme';

import { DecorativeImage } from './DecorativeImage';
import { TOUCH_TARGET } from './IconButton';

type SwipeBarProps = {
  label: string;
  /** What comes into view behind the bar. */
  behind: string;
  /** How far to the right the bar must be dragged; let go before, it springs back. */
  distance: number;
  disabled?: boolean;
  onRelease: () => void;
};

/** A bar that is dragged to the right to confirm, so that nothing is sent by an accidental touch. */
export function SwipeBar({ label, behind, distance, disabled = false, onRelease }: SwipeBarProps) {
  const { offset, handlers, setHandle } = useSwipe(distance, onRelease);
  // A device then tells it no more of the finger that is on it.
  useEffect(() => {
    if (disabled) offset.setValue(0);
  }, [disabled, offset]);
  const color = disabled ? colors.disbaledButton : colors.buttonBgColor;
  return (
    <View style={styles.frame}>
      {!disabled && (
        <View aria-hidden style={[StyleSheet.absoluteFill, styles.behind]}>
          <Text style={[styles.text, styles.behindText]}>{behind.toUpperCase()}</Text>
        </View>
      )}
      <Animated.View style={[sideways, { transform: [{ translateX: offset }] }]} {...(!disabled && handlers)}>
        <Pressable
          role="button"
          disabled={disabled}
          onPress={(event) => !isByHand(event) && onRelease()}
          accessibilityActions={[{ name: 'activate' }]}
          onAccessibilityAction={() => !disabled && onRelease()}
          onAccessibilityTap={disabled ? undefined : onRelease} // without it iOS simulates a touch
          style={[styles.bar, { borderColor: color }]}
        >
          <View ref={setHandle} style={[styles.handle, { backgroundColor: color }]}>
            {[0, 1, 2].map((arrow) => (
              <DecorativeImage key={arrow} source={images.RightArrow} style={styles.arrow} />
            ))}
          </View>
          <Text style={[styles.text, styles.label, { color: disabled ? colors.grey : colors.blackShade }]}>
            {label.toUpperCase()}
          </Text>
        </Pressable>
      </Animated.View>
    </View>
  );
}

/** A press with a finger or a mouse does not confirm. Keyboards and screen readers can't swipe, so their press does. */
function isByHand({ nativeEvent }: GestureResponderEvent): boolean {
  return 'detail' in nativeEvent ? Number(nativeEvent.detail) > 0 : 'touches' in nativeEvent;
}

type Finger = { startPageX: number; currentPageX: number };
type Noted = { touchHistory?: { touchBank: Finger[] } }; // React Native's types leave it out

/** A browser tells the bar of its moves also when it came down elsewhere, or before the bar was there. */
const isMouse = ({ nativeEvent }: GestureResponderEvent) =>
  'type' in nativeEvent && String(nativeEvent.type).startsWith('mouse');

function useSwipe(distance: number, onRelease: () => void) {
  const [offset] = useState(() => new Animated.Value(0));
  const [latest] = useState(() => atom({ distance, onRelease }));
  useEffect(() => latest.set({ distance, onRelease }), [latest, distance, onRelease]);

  const [handle] = useState(() => atom<View | null>(null));
  const [pan] = useState(() => {
    const springBack = () => Animated.spring(offset, { toValue: 0, useNativeDriver: os !== 'web' }).start();
    let finger = 0; // or mouse, that has come down on the bar
    /** The gesture's own distance leaves out the way before it was recognised, and takes in what other fingers do. */
    const travelled = ({ touchHistory }: GestureResponderEvent & Noted) => {
      const { startPageX, currentPageX } = touchHistory!.touchBank[finger]!;
      return Math.max(0, currentPageX - startPageX);
    };
    return PanResponder.create({
      // A thumb moves in an arc: a device's list would take it for scrolling before the bar has seen a swipe. And while
      // another finger rests on the screen and trembles, a browser's gesture has no distance.
      onStartShouldSetPanResponderCapture: (event) => {
        finger = Number(event.nativeEvent.identifier);
        return isMouse(event) || handle.get()!.contains(event.target);
      },
      onMoveShouldSetPanResponder: (event, { dx, dy }) => !isMouse(event) && dx > 4 && dx > Math.abs(dy),
      onPanResponderTerminationRequest: () => false, // otherwise the surrounding list would take over the gesture
      onPanResponderMove: (event) => offset.setValue(travelled(event)),
      onPanResponderRelease: (event) => {
        springBack();
        // Of a page that two fingers have enlarged, less is to be seen. The finger's way stays as long.
        const scale = globalThis.visualViewport?.scale ?? 1;
        if (travelled(event) >= latest.get().distance / scale) latest.get().onRelease();
      },
      onPanResponderTerminate: springBack,
    });
  });
  // A browser would drag along what is selected there, in place of the bar.
  return { offset, handlers: { ...leavesFocus, ...pan.panHandlers }, setHandle: handle.set };
}

/** Otherwise a browser treats a swipe to the right as "back". Devices don't know this style property. */
const sideways: ViewStyle & { touchAction: string } = { touchAction: 'pan-y' };

export const swipeBarHeight = Math.max(TOUCH_TARGET, heightScale(48));

const styles = StyleSheet.create({
  frame: { borderRadius: normalize(8), overflow: 'hidden' },
  behind: {
    justifyContent: 'center',
    paddingHorizontal: 16,
    borderRadius: normalize(8),
    backgroundColor: colors.buttonBgColor,
  },
  bar: {
    minHeight: swipeBarHeight,
    flexDirection: 'row',
    borderWidth: 1,
    borderRadius: normalize(8),
    backgroundColor: colors.white,
  },
  handle: {
    pointerEvents: 'box-only', // a phone's browser would offer to save the picture below the finger
    width: widthScale(50),
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    borderTopLeftRadius: normalize(7),
    borderBottomLeftRadius: normalize(7),
  },
  arrow: { width: 14, height: 20, marginHorizontal: -2, resizeMode: 'contain', tintColor: colors.white },
  text: { userSelect: 'none', fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(14) },
  behindText: { color: colors.white },
  label: { flex: 1, alignSelf: 'center', padding: 8, textAlign: 'center' },
});
