import { createContext, ReactNode, useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';

import { useAtom } from '#/foundation/atom';

import { inputFocusRegistry } from './inputFocusRegistry';
import { Keypad } from './Keypad';
import { useScreenKey } from './useKeypadRows';

/** Whether the fields here are typed into with the app's keypad. */
export const KeypadContext = createContext(false);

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
      {isOpen && <Keypad />}
    </KeypadContext>
  );
}

const styles = StyleSheet.create({ content: { flex: 1 } });
