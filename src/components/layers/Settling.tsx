import { PropsWithChildren, useEffect, useState } from 'react';
import { StyleProp, View, ViewStyle } from 'react-native';

/** In ms; the second tap of a double tap comes up to 300 ms after the first. */
export const doubleTapTime = 400;

/** False in the first moments of a component: a tap in them was meant for what stood there before. */
export function useSettled(): boolean {
  const [isSettled, setSettled] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(true), doubleTapTime);
    return () => clearTimeout(timer);
  }, []);
  return isSettled;
}

/** For a control that changes its meaning in its place: with each new `key`, it takes no press in the first moments. */
export const Settling = ({ style, children }: PropsWithChildren<{ style?: StyleProp<ViewStyle> }>) => (
  <View collapsable={false} pointerEvents={useSettled() ? 'box-none' : 'none'} style={style}>
    {children}
  </View>
);
