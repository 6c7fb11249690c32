import { NavigationRouteContext } from '@react-navigation/native';
import {
  createContext,
  ReactNode,
  useContext,
  useEffect,
  useEffectEvent,
  useId,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import {
  Keyboard,
  Pressable,
  StyleProp,
  StyleSheet,
  Text,
  TextInput,
  TextInputProps,
  TextStyle,
  View,
  ViewProps,
} from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

import { useAtom, useStableCallback } from '#/foundation/atom';
import { os } from '#/foundation/device';
import { leavesFocus, select, selectsAll, selectText } from '#/foundation/platform/fieldFocus';
import { colors, isTextEnlarged, textBold } from '#/foundation/theme';
import { isAt, keepsTouch } from '#/foundation/touch';
import { titled, translate } from '#/texts';

import { TOUCH_TARGET } from '../controls/IconButton';
import { TextEntry } from '../fields/TextEntry';
import { inputFocusRegistry, KeypadRows, Position } from './inputFocusRegistry';
import { edited, isSlip, leads } from './keys';

/** Whether the fields here are typed into with the app's keypad. */
export const KeypadContext = createContext(false);

const useScreenKey = () => useContext(NavigationRouteContext)?.key ?? '';

/**
 * For the list that renders the fields: lets typing continue in rows that are not rendered yet. `reveal` scrolls a row
 * into view; it may return a promise when the row must be loaded first.
 */
export function useKeypadRows({ count, reveal, allHaveFields }: KeypadRows) {
  const screen = useScreenKey();
  const revealRow = useEffectEvent(reveal);
  useEffect(
    () => inputFocusRegistry.registerRows(screen, { count, allHaveFields, reveal: (row) => revealRow(row) }),
    [screen, count, allHaveFields],
  );
}

type CustomTextInputProps = {
  /** For plus and minus beside it; see `inputFocusRegistry.step`. */
  id?: string;
  value: string;
  /** Takes the typed text and gives what the field shows after it. */
  onChangeTextValue: (text: string) => string;
  onFocusItem?: () => void;
  onBlurItem?: () => void;
  /**
   * The field's place in the order that the return key and the keypad follow. Fields in a dialog have none: the list
   * below them has its own order.
   */
  position?: Position;
  name: string;
  placeholder?: string;
  editable?: boolean;
  /** Only with another one than the decimal pad a minus can be typed. */
  keyboardType?: TextInputProps['keyboardType'];
  styles?: StyleProp<TextStyle>;
};

/** For Android, which leaves the system's keyboard open when the focus goes on to a field that needs none. */
function closeKeyboard() {
  const { focused, elementOf } = inputFocusRegistry;
  if (os === 'android' && !elementOf(focused.get())?.hasKeypad) Keyboard.dismiss();
}

/** A number field. With a position inside a `KeyboardBottomView`, it does not open the system keyboard. */
export function CustomTextInput({ value, position, editable = true, ...props }: CustomTextInputProps) {
  const ownId = useId();
  const { id = ownId } = props;
  const screen = useScreenKey();
  const hasKeypad = useContext(KeypadContext) && position !== undefined;
  const takesMinus = props.keyboardType !== undefined;
  const input = useRef<TextInput>(null);
  const text = useRef(value); // newer than the rendered text after two quick keys
  const caret = useRef({ start: 0, end: 0 }); // what the next key replaces
  /**
   * What stands behind the caret after a key of the keypad. It holds until the field itself is touched: a device reports
   * the caret late, and the parent may put another text there, such as the 0 of an emptied field.
   */
  const behindCaret = useRef<number | null>(null);
  const isPressed = useRef(false); // and its caret has not moved yet
  const [isSelected, setSelected] = useState(false); // by Android, when the focus came

  const { chosen, focused } = inputFocusRegistry;
  /** Where the caret belongs, whatever the system tells. */
  function held() {
    const { length } = text.current;
    if (chosen.get() === id) return { start: 0, end: length };
    if (behindCaret.current === null) return null;
    const at = Math.max(0, length - behindCaret.current);
    return { start: at, end: at };
  }
  function selectHeld() {
    // A device tells of the focus late; a browser's field knows of it only after `onFocus`.
    const range = (input.current?.isFocused() || focused.get() === id) && held();
    if (!range) return;
    caret.current = range; // iOS tells of none that was set from code
    select(input.current, range.start, range.end);
  }
  function touch() {
    behindCaret.current = null;
    inputFocusRegistry.touch(id);
  }
  function type(typed: string) {
    touch();
    text.current = props.onChangeTextValue(typed);
  }
  /** A device types into the field with the focus, also what is meant for another one. Then the old text comes back. */
  function change(typed: string) {
    if (inputFocusRegistry.isMeant(id)) {
      if (!isSlip(typed, takesMinus)) return type(typed);
      isPressed.current = true; // the old text comes back, to be replaced by the next key
      return chosen.set(id);
    }
    const { start, end } = caret.current;
    const { length } = text.current;
    const isAtCaret = typed.length === length - (end - start) + 1;
    const isAtEnd = typed.length > length; // a browser tells late that the caret is there, once the old text has come back
    const key = isAtCaret ? typed.charAt(Math.min(start, length)) : isAtEnd ? typed.slice(-1) : 'delete';
    inputFocusRegistry.press(key);
  }
  const press = useEffectEvent((key: string) => {
    const typed = isSlip(key, takesMinus) ? null : edited(text.current, caret.current, key);
    if (!typed) return;
    type(typed.text);
    behindCaret.current = typed.behindCaret;
    selectHeld();
  });
  const stay = useStableCallback(() => {
    isPressed.current = true;
    behindCaret.current = null;
    return inputFocusRegistry.stay(id);
  });

  const selectAgain = useEffectEvent(selectHeld);
  // A text that is set from code puts the caret at the end.
  useLayoutEffect(() => {
    text.current = value;
    selectAgain();
  }, [value]);
  useEffect(() => chosen.subscribe(() => selectAgain()), [chosen]);

  // Before the paint, as a field can be pressed in the very frame that shows it.
  const [row, column] = position ?? [-1, -1];
  useLayoutEffect(() => {
    if (!editable) return;
    return inputFocusRegistry.registerInputElement({
      id,
      screen: row < 0 ? id : screen, // without a position it stands alone
      hasKeypad,
      position: [row, column],
      press: (key) => press(key),
      focus() {
        if (hasKeypad) closeKeyboard();
        input.current?.focus();
      },
      isFocused: () => input.current?.isFocused() === true,
      blur: () => input.current?.blur(),
      place: (tell) => input.current?.measureInWindow((_x, y, _width, height) => tell(y, height)),
    });
  }, [id, screen, hasKeypad, row, column, editable]);
  useEffect(() => () => inputFocusRegistry.leave(id), [id]);

  return (
    <TextEntry
      ref={input}
      aria-label={props.name}
      value={value}
      onChangeText={change}
      editable={editable}
      placeholder={props.placeholder}
      placeholderTextColor={colors.grey}
      style={props.styles}
      onFocus={() => {
        setSelected(os === 'android');
        selectText(input.current);
        caret.current = { start: 0, end: text.current.length };
        behindCaret.current = null;
        inputFocusRegistry.enter(id);
        props.onFocusItem?.();
      }}
      onBlur={() => {
        setSelected(false);
        inputFocusRegistry.leave(id);
        props.onBlurItem?.();
      }}
      onKeyPress={(event) => {
        if (leads(event.nativeEvent, position !== undefined && editable)) return event.preventDefault();
        touch(); // the same digit again is no change
      }}
      onSelectionChange={({ nativeEvent: { selection } }) => {
        caret.current = held() ?? selection;
        if (selection.start !== selection.end) return; // from code: the finger may still be down
        if (isPressed.current) selectHeld();
        isPressed.current = false;
      }}
      onSubmitEditing={() => position && inputFocusRegistry.focusNextElement(hasKeypad)}
      blurOnSubmit={!position}
      returnKeyType={position ? 'next' : 'done'}
      // The number pad of iOS has no return key, and the button above it is English unless it is named.
      inputAccessoryViewButtonLabel={position ? titled('NEXT') : translate('Done')}
      keyboardType={props.keyboardType ?? 'decimal-pad'}
      inputMode={hasKeypad ? 'none' : undefined}
      disableKeyboardShortcuts={hasKeypad} // an iPad's bar with undo and paste would lie over the keypad
      autoCorrect={false}
      spellCheck={false}
      autoCapitalize="none"
      autoComplete="off"
      {...selectsAll(stay)}
      onPress={hasKeypad ? closeKeyboard : undefined}
      // Android would select the text again when typing marks or widens the field, and the next digit replace it.
      {...(isSelected && { selectTextOnFocus: false })}
    />
  );
}

type KeyboardBottomViewProps = {
  children: ReactNode;
  /** Called whenever the keypad closes, not only by Done. */
  onDonePress?: () => void;

  // The app does not use this.
  /** Off: the fields use the system's keyboard. */
  enable?: boolean;
};

/**
 * Wraps the part of a tablet screen whose quantity fields are typed into with the app's keypad. While one of them has
 * the focus, the keypad takes the lower edge, and the content the rest.
 */
export function KeyboardBottomView({ children, enable = true, onDonePress }: KeyboardBottomViewProps) {
  const screen = useScreenKey();
  const focused = useAtom(inputFocusRegistry.focused);
  const isOpen = enable && inputFocusRegistry.elementOf(focused)?.screen === screen;
  const content = useRef<View>(null);

  const close = useEffectEvent(() => onDonePress?.());
  useEffect(() => (isOpen ? () => close() : undefined), [isOpen]);

  /** Brings the focused field's row back when it lies outside the content, or at its very edge. */
  function keepInSight() {
    const element = inputFocusRegistry.elementOf(focused);
    if (!element || !isOpen) return;
    content.current?.measureInWindow((_x, top, _width, height) =>
      element.place((fieldTop, fieldHeight) => {
        if (fieldTop < top + fieldHeight || fieldTop + fieldHeight > top + height)
          inputFocusRegistry.reveal(element);
      }),
    );
  }
  const keepNextInSight = useEffectEvent(keepInSight);
  useEffect(() => keepNextInSight(), [focused]);

  return (
    <KeypadContext value={enable}>
      <View ref={content} style={styles.content} onLayout={keepInSight}>
        {children}
      </View>
      {isOpen && <Keys />}
    </KeypadContext>
  );
}

const digits = [
  ['1', '2', '3', '4', '5'],
  ['6', '7', '8', '9', '0'],
] as const;

const BOUNCE = 100; // in ms: so soon after a press, the same finger has only trembled

function Keys() {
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

const keys = new Map<View, () => void>(); // that are on
const fingers = new Map<string, View>(); // on the keypad: where each has come down, in this order
const SLIDE = 20; // as far from a key a finger may leave it

/**
 * A Pressable knows one finger at a time, and the other hand's comes down before the first has left. Android even tells the
 * first one's key of all of them, and a browser tells of no click.
 */
const pressedByEachFinger: ViewProps = {
  onTouchStart: ({ nativeEvent }) =>
    Array.from(nativeEvent.changedTouches).forEach((touch) => {
      fingers.delete(touch.identifier); // the system may have taken the last touch away
      keys.forEach((_, key) => isOn(key, touch, GAP / 2) && fingers.set(touch.identifier, key));
    }),
  onTouchEnd(event) {
    event.preventDefault(); // no click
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
      if (touch && isOn(key, touch, SLIDE)) keys.get(key)?.();
    });
  },
};

type Touch = { pageX: number; pageY: number };
const isOn = (key: View, { pageX, pageY }: Touch, margin: number) =>
  isAt({ x: pageX, y: pageY }, key, margin);

type KeyProps = {
  text: string;
  onPress: () => void;
  disabled?: boolean;
  grey?: boolean;
  style?: { backgroundColor: string };
};

/** Skipped by the Tab key: a hardware keyboard has its own digits. */
const Key = ({ text, onPress, disabled = false, grey = false, style }: KeyProps) => (
  <Pressable
    ref={(key: View) => {
      if (!disabled) keys.set(key, onPress);
      return () => void keys.delete(key);
    }}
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

const GAP = 6;

const styles = StyleSheet.create({
  content: { flex: 1 },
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
