import { useContext, useLayoutEffect, useRef } from 'react';
import { Pressable, StyleSheet, Text, View, ViewProps } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

import { useAtom } from '#/foundation/atom';
import { leavesFocus } from '#/foundation/platform/fieldFocus';
import { isTextEnlarged, textBold } from '#/foundation/theme';
import { distanceTo, keepsTouch } from '#/foundation/touch';
import { titled, translate } from '#/texts';

import { TOUCH_TARGET } from '../controls/IconButton';
import { inputFocusRegistry } from './inputFocusRegistry';

const digits = [
  ['1', '2', '3', '4', '5'],
  ['6', '7', '8', '9', '0'],
] as const;

const BOUNCE = 100; // in ms: so soon after a press, the same finger has only trembled

/** The keys for the number that is chosen. */
export function Keypad() {
  const index = useAtom(inputFocusRegistry.index);
  const { bottom = 0 } = useContext(SafeAreaInsetsContext) ?? {};
  const moved = useRef({ go: null as unknown, at: 0 });

  function move(go: () => unknown) {
    const now = performance.now();
    if (moved.current.go === go && now - moved.current.at < BOUNCE) return;
    moved.current = { go, at: now };
    void go();
  }
  const typing = (key: string) => ({ onPress: () => inputFocusRegistry.press(key) });

  return (
    <View style={[styles.panel, { paddingBottom: bottom + GAP }]} {...leavesFocus} {...pressedByEachFinger}>
      <View style={styles.digits}>
        {digits.map((row) => (
          <View key={row[0]} style={styles.row}>
            {row.map((digit) => (
              <Key key={digit} text={digit} {...typing(digit)} />
            ))}
          </View>
        ))}
      </View>
      <View style={styles.column}>
        <Key
          grey
          text={translate('previous')}
          onPress={() => move(inputFocusRegistry.focusPreviousElement)}
          disabled={index === 0 || index === -2}
        />
        <Key grey text="." {...typing('.')} />
      </View>
      <View style={styles.column}>
        <Key
          grey
          text={titled('NEXT')}
          onPress={() => move(inputFocusRegistry.focusNextElement)}
          disabled={index === -2}
        />
        <Key grey text={translate('Delete')} {...typing('delete')} />
      </View>
      <View style={styles.column}>
        <Key text={translate('Done')} onPress={inputFocusRegistry.done} style={styles.done} />
      </View>
    </View>
  );
}

const keys = new Map<View, () => void>();
const fingers = new Map<string, View>(); // on the keypad: where each has come down, in this order
const REACH = 20; // as far from a key a finger may come down, if no other is nearer, and leave it

/**
 * A Pressable knows one finger at a time, and the other hand's comes down before the first has left. Android even tells the
 * first one's key of all of them, and a browser tells of no click.
 */
const pressedByEachFinger: ViewProps = {
  onTouchStart: ({ nativeEvent }) =>
    Array.from(nativeEvent.changedTouches).forEach((touch) => {
      fingers.delete(touch.identifier); // the system may have taken the last touch away
      const [nearest] = [...keys.keys()].sort(
        (one, other) => distanceOf(touch, one) - distanceOf(touch, other),
      );
      if (nearest && distanceOf(touch, nearest) < REACH) fingers.set(touch.identifier, nearest);
    }),
  onTouchEnd(event) {
    event.preventDefault(); // or a browser would click, too
    const leaving = Array.from(event.nativeEvent.changedTouches);
    const touches = leaving.concat(Array.from(event.nativeEvent.touches));
    const touchOf = (finger: string, among = touches) =>
      among.find(({ identifier }) => identifier === finger);
    // A finger that stays longer than the next one was first all the same: "12" must not become "21", nor Done lose a digit.
    // iOS tells two keys of two that leave together.
    const pressed = [...fingers];
    const last = pressed.findLastIndex(([finger]) => touchOf(finger, leaving));
    pressed.slice(0, last + 1).forEach(([finger, key]) => {
      const touch = touchOf(finger);
      fingers.delete(finger);
      if (touch && distanceOf(touch, key) < REACH) keys.get(key)?.();
    });
  },
};

type Touch = { pageX: number; pageY: number; clientX?: number; clientY?: number };
/** A browser may have scrolled the page itself, as iOS does for its keyboard: only `clientY` leaves that out. */
const distanceOf = ({ pageX, pageY, clientX = pageX, clientY = pageY }: Touch, key: View) =>
  distanceTo(key, { x: clientX, y: clientY });

type KeyProps = {
  text: string;
  onPress: () => void;
  disabled?: boolean;
  grey?: boolean;
  style?: { backgroundColor: string };
};

/** Skipped by the Tab key: a hardware keyboard has its own digits. */
function Key({ text, onPress, disabled = false, grey = false, style }: KeyProps) {
  const view = useRef<View>(null);
  useLayoutEffect(() => {
    const key = view.current!;
    keys.set(key, disabled ? () => {} : onPress);
    return () => void keys.delete(key);
  }, [disabled, onPress]);
  return (
    <Pressable
      ref={view}
      role="button"
      tabIndex={-1}
      disabled={disabled}
      onPress={({ nativeEvent }) => 'changedTouches' in nativeEvent || onPress()} // by a mouse or a screen reader
      style={({ pressed }) => [styles.key, grey && styles.greyKey, style, pressed && styles.pressed]}
    >
      <Text style={[styles.keyText, disabled && styles.offText]} numberOfLines={1}>
        {text}
      </Text>
    </Pressable>
  );
}

const GAP = 6;

const styles = StyleSheet.create({
  panel: {
    ...keepsTouch, // two thumbs would zoom the page
    flexDirection: 'row',
    gap: GAP,
    padding: GAP,
    borderTopLeftRadius: 10,
    borderTopRightRadius: 10,
    backgroundColor: '#f2f2f2',
  },
  digits: { flex: 5, gap: GAP },
  row: { flexDirection: 'row', gap: GAP },
  /** Enlarged words take the room that they need from the digits. */
  column: { flexGrow: 1, flexBasis: isTextEnlarged() ? 'auto' : 0, gap: GAP },
  key: {
    flexGrow: 1,
    flexBasis: 0,
    minHeight: TOUCH_TARGET + 8,
    paddingHorizontal: 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 6,
    backgroundColor: 'white',
  },
  greyKey: { backgroundColor: '#45454550' },
  done: { backgroundColor: '#e0e0e0' },
  pressed: { opacity: 0.5 },
  keyText: textBold(18, 'black'),
  offText: { color: 'grey' },
});
