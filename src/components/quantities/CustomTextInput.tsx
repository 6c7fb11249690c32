import { useContext, useEffect, useEffectEvent, useId, useLayoutEffect, useRef, useState } from 'react';
import { Keyboard, StyleProp, TextInput, TextInputProps, TextStyle } from 'react-native';

import { useStableCallback } from '#/foundation/atom';
import { os } from '#/foundation/device';
import { select, selectsAll, selectText } from '#/foundation/platform/fieldFocus';
import { colors } from '#/foundation/theme';
import { titled, translate } from '#/texts';

import { TextEntry } from '../fields/TextEntry';
import { inputFocusRegistry, Position } from './inputFocusRegistry';
import { KeypadContext } from './KeyboardBottomView';
import { edited, isDeletedFrom, isSlip, keyOf, leads } from './keys';
import { useScreenKey } from './useKeypadRows';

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
  /** What a device shows here while it may not have heard of the text yet: a key may join that. Else null. */
  const shown = useRef<string | null>(null);
  /**
   * What stands behind the caret after a key of the keypad. It holds until the field itself is touched: a device reports
   * the caret late, and the parent may put another text there, such as the 0 of an emptied field.
   */
  const behindCaret = useRef<number | null>(null);
  const named = useRef(''); // the newest key: Backspace before its change, a digit of Android's keyboards maybe after it
  const isPressed = useRef(false); // and its caret has not moved yet
  const [isSelected, setSelected] = useState(false); // by Android, when the focus came
  const replacesAll = () => caret.current.start !== caret.current.end;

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
    if (chosen.get() === id) shown.current = null;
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
  /**
   * A device types into the field with the focus, also what is meant for another one. Then the old text comes back: late
   * while the app is busy.
   */
  function change(typed: string) {
    const isNext = typed.slice(0, -1) === text.current || isDeletedFrom(text.current, typed, named.current);
    if (inputFocusRegistry.isMeant(id) && (shown.current === null || isNext)) {
      shown.current = null;
      if (!isSlip(typed, takesMinus)) return type(typed);
      chosen.set(id);
      setTimeout(selectHeld); // the old text is back then, to be replaced by the next key
      return;
    }
    const before = shown.current ?? (replacesAll() ? '' : text.current);
    shown.current = typed;
    inputFocusRegistry.press(keyOf(typed, before, text.current, named.current));
  }
  const press = useEffectEvent((key: string) => {
    const typed = isSlip(key, takesMinus) ? null : edited(text.current, caret.current, key);
    if (!typed) return;
    type(typed.text);
    behindCaret.current = typed.behindCaret;
    if (os === 'web' || hasKeypad) return selectHeld();
    // The old number is still there, selected, and goes with a key that comes before the text. The caret follows that.
    shown.current ??= '';
    caret.current = held()!;
  });
  const stay = useStableCallback(() => {
    behindCaret.current = shown.current = null;
    return (isPressed.current = inputFocusRegistry.stay(id));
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
        behindCaret.current = shown.current = null;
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
        const key = (named.current = event.nativeEvent.key);
        if (!isSlip(key, takesMinus)) touch(); // the same digit again is no change
        const isSame = key === text.current && shown.current === null && replacesAll();
        if (os === 'android' && isSame && !inputFocusRegistry.isMeant(id)) change(key); // nor does Android tell of it
      }}
      onSelectionChange={({ nativeEvent: { selection } }) => {
        if (shown.current === null && inputFocusRegistry.isMeant(id)) caret.current = held() ?? selection;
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
