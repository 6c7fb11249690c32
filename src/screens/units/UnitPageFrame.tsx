import { PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';

import { Header } from '#/components/frames/Header';
import { Loader } from '#/components/layers/Loader';
import { TabletFrame } from '#/components/frames/TabletFrame';
import { isTablet } from '#/foundation/device';
import { colors } from '#/foundation/theme';

type UnitPageFrameProps = PropsWithChildren<{ title?: string; back: () => void; busy: boolean }>;

/** Title and way back, for phone and tablet alike. */
export function UnitPageFrame({ title = 'title', back, busy, children }: UnitPageFrameProps) {
  if (isTablet)
    return (
      <TabletFrame task={{ title, back }} busy={busy} acknowledge={false}>
        {children}
      </TabletFrame>
    );
  return (
    <View style={styles.page}>
      <Header headerText={title} showBack goBack={back} />
      {children}
      {busy && <Loader />}
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: colors.screenBackground } });
