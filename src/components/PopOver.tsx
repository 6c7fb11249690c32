import { ReactNode, RefObject, useLayoutEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { colors, normalize } from '#/foundation/theme';

import { Overlay } from './Overlay';

type PopOverProps = {
  name: string;
  /** What it hangs below, right edge on right edge. */
  anchor: RefObject<View | null>;
  onClose: () => void;
  /** In points. */
  width: number;
  children: ReactNode;
};

/** A small panel below the control that opened it. A press beside it closes it. */
export function PopOver({ name, anchor, onClose, width, children }: PopOverProps) {
  const window = useWindowDimensions();
  const [place, setPlace] = useState<{ paddingRight: number; paddingTop: number } | null>(null);
  useLayoutEffect(() => {
    anchor.current?.measureInWindow((x, y, anchorWidth, height) =>
      setPlace({ paddingRight: Math.max(8, window.width - x - anchorWidth), paddingTop: y + height + 4 }),
    );
  }, [anchor, window.width, window.height]);

  if (!place) return null;
  return (
    <Overlay name={name} shade="transparent" closesBeside onClose={onClose} style={[styles.corner, place]}>
      <View style={[styles.box, { width }]}>{children}</View>
    </Overlay>
  );
}

const styles = StyleSheet.create({
  corner: { alignItems: 'flex-end', justifyContent: 'flex-start', paddingBottom: 8 },
  box: {
    maxHeight: '100%',
    borderRadius: normalize(8),
    backgroundColor: colors.white,
    boxShadow: '0 8px 24px rgba(0, 24, 106, 0.25)',
  },
});
