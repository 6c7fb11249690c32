/*
 * Frames an inventory screen and offers a button for its foot. `BannerRoom` takes up space in the
 * layout and pushes the content down, while `InventoryBanners` comes last so that it is drawn
 * above whatever it overlaps. The header's props follow `showBack`, so a screen can override it.
 */
import { ComponentProps, PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Button } from '#/components/controls/Button';
import { Header } from '#/components/frames/Header';
import { colors } from '#/foundation/theme';

import { BannerRoom } from './BannerRoom';
import { InventoryBanners } from './InventoryBanners';

/** The frame of a phone's screens below the home; the props are the header's. */
export const InventoryScreen = ({
  children,
  ...header
}: PropsWithChildren<ComponentProps<typeof Header>>) => (
  <View style={styles.page}>
    <Header showBack {...header} />
    <BannerRoom />
    {children}
    <InventoryBanners />
  </View>
);

/** The one button at the foot of such a screen. */
export function FootButton({ text, ...props }: { text: string; disabled?: boolean; onPress: () => void }) {
  const { bottom } = useSafeAreaInsets();
  // The bottom inset is added to the usual 8: an inset of 34 gives 42, none gives 8.
  return (
    <View style={[styles.foot, { paddingBottom: bottom + 8 }]}>
      <Button buttonText={text} disabled={props.disabled} onButtonPress={props.onPress} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.screenBackground },
  foot: {
    padding: 8,
    borderTopWidth: 1,
    borderTopColor: colors.grayScale1,
    backgroundColor: colors.white,
  },
});
