import { ReactNode } from 'react';
import { KeyboardAvoidingView, StyleProp, ViewStyle } from 'react-native';

import { os } from '#/foundation/device';

type AboveKeyboardProps = { style?: StyleProp<ViewStyle>; children: ReactNode };

/**
 * The outermost view of a screen with a field in a bar that does not scroll. On Android `OverlayHost` makes room for
 * the keyboard already.
 */
export const AboveKeyboard = ({ style, children }: AboveKeyboardProps) => (
  <KeyboardAvoidingView behavior="padding" enabled={os === 'ios'} style={style}>
    {children}
  </KeyboardAvoidingView>
);
