import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect } from 'react';
import { AccessibilityInfo, StyleProp, Text, TextStyle } from 'react-native';

/** An error or a warning that a screen reader reads out when it appears or changes. */
export function AlertText({ children, style }: { children?: string | null; style?: StyleProp<TextStyle> }) {
  useAnnouncement(children);
  return (
    <Text role="alert" style={style}>
      {children}
    </Text>
  );
}

/** Does on devices what `role="alert"` does in a browser only. A screen behind another one stays silent. */
export function useAnnouncement(text: string | null | undefined): void {
  const screen = useContext(NavigationContext);
  useEffect(() => {
    if (text && (screen?.isFocused() ?? true)) AccessibilityInfo.announceForAccessibility(text);
  }, [screen, text]);
}
