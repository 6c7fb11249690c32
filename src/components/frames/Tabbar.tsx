import { Keyboard, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import { appVersion } from '#/foundation/device';
import { images } from '#/foundation/images';
import {
  colors,
  enterpriseTheme,
  FONT_FAMILY,
  normalize,
  railColors,
  textBold,
  textSize,
} from '#/foundation/theme';
import { useRights } from '#/session/rights';
import { useLoginInfo } from '#/store/signedIn';
import { useAppSelector } from '#/store/store';
import { translate } from '#/texts';

import { DecorativeImage } from '../controls/DecorativeImage';
import { IconButton, TOUCH_TARGET } from '../controls/IconButton';
import { pressedBySpace } from '../controls/spaceBar';
import { allowedHomes, openFromRail } from '../homes';
import { Loader } from '../layers/Loader';
import { EnterpriseLogo } from './EnterpriseLogo';
import { useBadges } from './useBadges';
import { useSignOut } from './useSignOut';

export type RailProps = {
  /** Refuses every home but the inventory while offline, and notifies the screen, which says why. */
  internetCheck?: boolean;
  showInternetBoxAlert?: () => void;
  /** Called after every accepted tap. */
  onChangeTab?: () => void;
};

/** The tablet's side rail: an icon for each home screen, the selected one marked, and sign-out. */
export function Tabbar({ internetCheck = false, showInternetBoxAlert, onChangeTab }: RailProps) {
  const may = useRights();
  const badges = useBadges();
  const { accounts, selectedTabState } = useAppSelector((state) => state.dashBoardReducer);
  const info = useLoginInfo();
  const theme = enterpriseTheme(info, railColors);
  const { busy, leave } = useSignOut();
  const items = allowedHomes(may, accounts).filter((home) => home.onRail);
  return (
    <SafeAreaView style={[styles.rail, { backgroundColor: theme.primary }]} role="navigation">
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.items}
        showsVerticalScrollIndicator={false}
      >
        <View style={styles.logo}>
          <EnterpriseLogo size={normalize(56)} />
        </View>
        <View role="tablist" style={styles.tabs}>
          {items.map((home) => {
            const selected = home.route === selectedTabState;
            const count = home.badge ? badges[home.badge] : 0;
            const open = () => {
              Keyboard.dismiss(); // a home that is kept would hold it open on iOS
              if (openFromRail(home, internetCheck)) onChangeTab?.();
              else showInternetBoxAlert?.();
            };
            return (
              <Pressable
                key={home.route}
                role="tab"
                aria-selected={selected}
                aria-label={count ? `${translate(home.label)}, ${count}` : translate(home.label)}
                onPress={open}
                {...pressedBySpace(open)}
                style={[styles.item, selected && { backgroundColor: theme.secondary }]}
              >
                {selected && (
                  <DecorativeImage
                    source={images.ActiveLine}
                    style={[styles.line, { tintColor: theme.text }]}
                  />
                )}
                <DecorativeImage
                  source={images[home.icon]}
                  style={[styles.icon, { tintColor: theme.text }]}
                />
                {count > 0 && (
                  <View style={styles.badge}>
                    <Text style={styles.badgeText}>{count}</Text>
                  </View>
                )}
              </Pressable>
            );
          })}
        </View>
      </ScrollView>
      <View style={[styles.rule, { backgroundColor: theme.text }]} />
      <IconButton picture="Power" name={translate('Logout')} color={theme.text} onPress={leave} />
      <Text style={[styles.version, { color: theme.text }]}>V. {appVersion}</Text>
      {busy && <Loader />}
    </SafeAreaView>
  );
}

const width = Math.max(normalize(72), 72);
const badgeSize = normalize(20);

const styles = StyleSheet.create({
  rail: { width, alignItems: 'center', paddingBottom: 10 },
  logo: { marginBottom: 10 },
  items: { width, alignItems: 'center', paddingVertical: 12, gap: 4 },
  tabs: { gap: 4 },
  item: {
    width: width - 8,
    marginRight: 8,
    minHeight: Math.max(normalize(44), TOUCH_TARGET),
    alignItems: 'center',
    justifyContent: 'center',
    borderTopRightRadius: 30,
    borderBottomRightRadius: 30,
  },
  line: { position: 'absolute', left: 0, width: 4, height: '70%', resizeMode: 'stretch' },
  icon: { width: normalize(19), height: normalize(19), resizeMode: 'contain' },
  badge: {
    position: 'absolute',
    top: 2,
    right: 8,
    minWidth: badgeSize,
    height: badgeSize,
    borderRadius: badgeSize / 2,
    borderWidth: 1.5,
    borderColor: colors.white,
    backgroundColor: colors.badge,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 3,
  },
  badgeText: textBold(11, colors.white),
  rule: { height: 1, width: 28, marginVertical: 6 },
  version: { fontFamily: FONT_FAMILY.LatoRegular, fontSize: textSize(11) },
});
