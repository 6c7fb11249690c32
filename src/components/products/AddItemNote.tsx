import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, Text, TextInput, View } from 'react-native';

import { useStableCallback } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { focusNextField, isTyping } from '#/foundation/platform/fieldFocus';
import {
  colors,
  FONT_FAMILY,
  heightScale,
  normalize,
  textBold,
  textRegular,
  textSize,
  widthScale,
} from '#/foundation/theme';
import { isPressing, pressesEnded } from '#/foundation/touch';
import { translate } from '#/texts';

import { TextEntry } from '../fields/TextEntry';
import { isTabOn } from '../quantities/keys';

const MAX_LENGTH = 56;

type AddItemNoteProps = {
  /** The saved note; a new one replaces what is being typed. */
  data?: string | null;
  /** To write a note. Otherwise the box shows the one there is, or nothing. */
  status?: boolean;
  editable?: boolean;
  /** Grey, which does not stop typing. */
  disable?: boolean;
  isItemNoteText?: boolean;
  /** A note is saved at the service: it can be cleared. */
  isApiToBeCalled?: boolean;
  sessionId?: string;
  /**
   * Called on each key. On a device, pressing a button does not blur the field, so the parent keeps this text itself.
   */
  onChangeText?: (text: string) => void;
  /** Takes the focus when it mounts, too, and not only when `status` changes: unless somebody already presses or types. */
  autoFocus?: boolean;
  /** At each blur, also when nothing was changed. */
  onChangeItemNote?: (note: { data: string | undefined; sessionId: string | undefined }) => void;
};

/** A short note on one product of an order. */
export function AddItemNote({ data, status = false, sessionId, ...props }: AddItemNoteProps) {
  const { editable = status, disable = false, isApiToBeCalled = false, onChangeItemNote } = props;
  const [known, setKnown] = useState(data);
  const [text, setText] = useState(data ?? undefined);
  const [isEmptied, setEmptied] = useState(false);
  const [focused, setFocused] = useState(false);
  if (known !== data) {
    setKnown(data);
    setText(data ?? undefined);
    setEmptied(false);
  }

  const field = useRef<TextInput>(null);
  // A box that merely mounts open, as in a list that is scrolled, leaves the focus where it is.
  const wasOpen = useRef(status && !props.autoFocus);
  const focusIfNew = useEffectEvent(() => {
    if (props.autoFocus && (isPressing() || isTyping())) return;
    if (data === undefined || data === null) field.current?.focus();
  });
  useEffect(() => {
    const isJustOpened = status && !wasOpen.current;
    wasOpen.current = status;
    if (!isJustOpened) return;
    const timer = setTimeout(() => focusIfNew(), 100);
    return () => clearTimeout(timer);
  }, [status]);

  const newest = useStableCallback(() => text?.trim());

  if (!status && (!data || isEmptied)) return null;

  const title = translate(props.isItemNoteText ? 'itemNotes' : 'notesSmall').toUpperCase();
  const color = status || editable ? colors.blackShade : colors.grayScale3;
  return (
    <View style={isTablet && status && { width: widthScale(editable ? 240 : 456), maxWidth: '100%' }}>
      <Text style={styles.title}>{title}</Text>
      <TextEntry
        ref={field}
        aria-label={title}
        value={text ?? ''}
        onChangeText={(typed) => {
          setText(typed);
          props.onChangeText?.(typed);
        }}
        maxLength={MAX_LENGTH}
        editable={editable}
        multiline
        blurOnSubmit // the return key ends the note; the browser understands only this prop for that
        onSubmitEditing={() => {}}
        returnKeyType="done"
        enablesReturnKeyAutomatically={status && !isApiToBeCalled}
        selectTextOnFocus={!status}
        onKeyPress={(event) => {
          if (!isTabOn(event.nativeEvent)) return;
          event.preventDefault();
          if (!focusNextField()) field.current?.blur();
        }}
        onFocus={() => setFocused(true)}
        onBlur={async () => {
          const note = text?.trim();
          setFocused(false);
          if (!note) {
            await pressesEnded(); // an empty box closes, and what is pressed must not move away
            if (field.current?.isFocused() || newest()) return; // it is written in again
          }
          setText(note);
          setEmptied(!note);
          onChangeItemNote?.({ data: note, sessionId });
        }}
        style={[styles.field, { color }, disable && styles.grey, focused && styles.focused]}
      />
      {(status || editable) && (
        <Text style={styles.counter}>
          {text?.length ?? 0}
          <Text style={styles.most}>{`/${MAX_LENGTH}`}</Text>
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  title: { marginBottom: 4, ...textBold(11, '#424242') },
  field: {
    minHeight: Math.max(heightScale(76), textSize(78)),
    padding: 10,
    borderWidth: 1,
    borderColor: colors.disabledGray,
    borderRadius: normalize(8),
    backgroundColor: colors.white,
    textAlignVertical: 'top',
    fontFamily: FONT_FAMILY.LatoRegular,
    fontSize: textSize(14),
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  grey: { backgroundColor: colors.gray },
  focused: { borderColor: colors.blueShade },
  counter: { marginTop: 2, textAlign: 'right', ...textRegular(12) },
  most: { color: colors.grayScale3 },
});
