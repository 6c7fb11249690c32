import { ReactNode, RefObject, useLayoutEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View, ViewStyle } from 'react-native';

import { colors, normalize } from '#/foundation/theme';

import { Overlay } from './Overlay';

type PopOverProps = {
  name: string;
  /** The control that it opens below. */
  anchor: RefObject<View | null>;
  /** Which edges of the pop-over and its anchor line up. */
  edge?: 'left' | 'right';
  onClose: () => void;
  /** In points. */
  width: number;
  children: ReactNode;
};

/** A small panel below the control that opened it. A press outside it closes it. */
export function PopOver({ name, anchor, edge = 'right', onClose, width, children }: PopOverProps) {
  const window = useWindowDimensions();
  const [place, setPlace] = useState<ViewStyle | null>(null);
  useLayoutEffect(() => {
    anchor.current?.measureInWindow((x, y, anchorWidth, height) => {
      const across: ViewStyle =
        edge === 'left'
          ? { alignItems: 'flex-start', paddingLeft: x }
          : { alignItems: 'flex-end', paddingRight: Math.max(8, window.width - x - anchorWidth) };
      setPlace({ ...across, paddingTop: y + height + 4 });
    });
  }, [anchor, edge, window.width, window.height]);

  if (!place) return null;
  return (
    <Overlay name={name} shade="transparent" closesBeside onClose={onClose} style={[styles.corner, place]}>
      <View style={[styles.box, { width }]}>{children}</View>
    </Overlay>
  );
}

const styles = StyleSheet.create({
  corner: { justifyContent: 'flex-start', paddingHorizontal: 8, paddingBottom: 8 },
  box: {
    maxWidth: '100%',
    maxHeight: '100%',
    borderRadius: normalize(8),
    backgroundColor: colors.white,
    boxShadow: '0 8px 24px rgba(0, 24, 106, 0.25)',
  },
});
