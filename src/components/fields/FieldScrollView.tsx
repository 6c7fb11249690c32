import { Ref } from 'react';
import { ScrollView, ScrollViewProps, StyleProp, StyleSheet, ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { os } from '#/foundation/device';

import { useIsInOverlay } from '../layers/Overlay';

export type FieldScrollProps = {
  /** False where it does not reach the screen's lower edge: above a bar of buttons, in a sheet or in a dialog. */
  insetBottom?: boolean;
  contentContainerStyle?: StyleProp<ViewStyle>;
};

type FieldScrollViewProps = ScrollViewProps & FieldScrollProps & { ref?: Ref<ScrollView> };

/** The scroll view for whatever holds a text field: it keeps the field above the keyboard and the system's bar. */
export function FieldScrollView({ insetBottom, contentContainerStyle, ...props }: FieldScrollViewProps) {
  return <ScrollView {...useFieldScrolling({ insetBottom, contentContainerStyle })} {...props} />;
}

/**
 * What `FieldScrollView` and `FieldList` share. On Android, and in every overlay, `OverlayHost` makes room for the
 * keyboard; on an iOS screen the scroll view does.
 */
export function useFieldScrolling({ insetBottom = true, contentContainerStyle }: FieldScrollProps) {
  const isInOverlay = useIsInOverlay();
  const aboveSystemBar = useBottomInset(contentContainerStyle);
  return {
    contentContainerStyle: insetBottom ? aboveSystemBar : contentContainerStyle,
    automaticallyAdjustKeyboardInsets: !isInOverlay,
    keyboardShouldPersistTaps: 'handled',
    // A browser treats every scroll as a drag, even the one that brings the next field into view.
    keyboardDismissMode: os === 'web' ? 'none' : 'on-drag',
    removeClippedSubviews: false, // on Android it detaches the field that Next goes to
  } as const;
}

/** A `contentContainerStyle` that ends above the system's bar, for any list that reaches the screen's lower edge. */
export function useBottomInset(style?: StyleProp<ViewStyle>): StyleProp<ViewStyle> {
  const { bottom } = useSafeAreaInsets();
  const { padding, paddingVertical, paddingBottom } = StyleSheet.flatten(style) ?? {};
  const own = paddingBottom ?? paddingVertical ?? padding;
  return [style, { paddingBottom: (typeof own === 'number' ? own : 0) + bottom }];
}
