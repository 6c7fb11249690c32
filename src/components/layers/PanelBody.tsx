import { PropsWithChildren, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { isTablet } from '#/foundation/device';
import { heightScale, widthScale } from '#/foundation/theme';

import { FieldScrollView } from '../fields/FieldScrollView';

/** What dialogs and sheets hold: as high as it needs to be, and scrolling where the screen is too short for it. */
export function PanelBody({ children }: PropsWithChildren) {
  const [room, setRoom] = useState(0);
  const [needed, setNeeded] = useState(0);
  return (
    <FieldScrollView
      style={styles.body}
      contentContainerStyle={styles.content}
      insetBottom={false}
      alwaysBounceVertical={false}
      onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.height)}
      onContentSizeChange={(_, height) => setNeeded(height)}
      // So that arrow keys can scroll a long text; a short one is no stop for the Tab key.
      tabIndex={needed > room + 1 ? 0 : undefined}
    >
      {children}
    </FieldScrollView>
  );
}

/** For a long list, which scrolls by itself. */
export const PanelList = ({ children }: PropsWithChildren) => <View style={styles.list}>{children}</View>;

const styles = StyleSheet.create({
  body: { flexGrow: 0, flexShrink: 1 },
  content: {
    paddingHorizontal: widthScale(isTablet ? 24 : 16),
    paddingTop: heightScale(12),
    paddingBottom: heightScale(20),
    gap: heightScale(16),
  },
  list: { flex: 1 },
});
