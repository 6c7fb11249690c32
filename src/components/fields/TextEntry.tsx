import { Ref, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { TextInput as SystemField, TextInputProps } from 'react-native';

import { useIsInOverlay } from '../layers/Overlay';

type TextEntryProps = TextInputProps & { ref?: Ref<SystemField> };

/** The system's text field, for all that can be typed into. A browser's needs none of this. */
export function TextEntry({ ref, value, onChangeText, ...props }: TextEntryProps) {
  const field = useRef<SystemField>(null);
  useImperativeHandle<SystemField | null, SystemField | null>(ref, () => field.current, []);

  // React Native 0.86 forgets a field that goes before it takes the focus from it, and so never does. On iOS somebody would
  // seem to type from then on; Android gives focus and keyboard to the first field that is left.
  useLayoutEffect(() => {
    const own = field.current;
    return () => own?.blur();
  }, []);

  // An overlay's content comes one render after a key. A device would put the old text back for that long, and a letter
  // typed then would replace the last. So what was typed stands until the owner has answered, or refused it.
  const isInOverlay = useIsInOverlay();
  const [typed, setTyped] = useState<string | null>(null);
  useLayoutEffect(() => {
    if (typed !== null) queueMicrotask(() => setTyped(null)); // after all renders that the key has led to
  }, [typed]);

  return (
    <SystemField
      {...props}
      ref={field}
      value={typed ?? value}
      onChangeText={(text) => {
        if (isInOverlay) setTyped(text);
        onChangeText?.(text);
      }}
      // On iOS a field of several lines that can scroll itself does not scroll the form: it stays below the keyboard.
      scrollEnabled={false}
    />
  );
}
