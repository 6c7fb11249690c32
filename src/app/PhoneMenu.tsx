import { useEffect, useState } from 'react';
import { Animated, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { IconButton, TOUCH_TARGET } from '#/components/controls/IconButton';
import { EnterpriseLogo } from '#/components/frames/EnterpriseLogo';
import { useBadges } from '#/components/frames/useBadges';
import { useSignOut } from '#/components/frames/useSignOut';
import { allowedHomes, markFromMenu, openFromMenu } from '#/components/homes';
import { Loader } from '#/components/layers/Loader';
import { menuOpen, openUnitSwitch } from '#/components/navigation';
import { Overlay } from '#/components/layers/Overlay';
import { useSettled } from '#/components/layers/TapCover';
import { useBusy } from '#/components/useBusy';
import { appVersion, os } from '#/foundation/device';
import { screenKey } from '#/foundation/codes';
import { images } from '#/foundation/images';
import { useAtom } from '#/foundation/atom';
import { pause } from '#/foundation/pause';
import { getItem } from '#/foundation/storage';
import {
  colors,
  enterpriseTheme,
  FONT_FAMILY,
  menuColors,
  normalize,
  screenHeight,
  screenWidth,
  textBold,
  textSize,
  widthScale,
} from '#/foundation/theme';
import { useRights } from '#/session/rights';
import { asList } from '#/store/read';
import { servesSeveral, useLoginInfo } from '#/store/signedIn';
import { useAppSelector } from '#/store/store';
import { titled, translate } from '#/texts';
import { countText } from '#/texts/countText';
import { a11yLabel } from '#/texts/labels';

/** The phone's menu over the homes: who and where the user is, the homes that the rights allow, and sign-out. */
export function PhoneMenu() {
  return useAtom(menuOpen) ? <OpenMenu /> : null;
}

function OpenMenu() {
  const insets = useSafeAreaInsets();
  const may = useRights();
  const badges = useBadges();
  const accounts = useAppSelector((state) => state.dashBoardReducer.accounts);
  const info = useLoginInfo();
  const theme = enterpriseTheme(info, menuColors);
  const { motion, fold } = useFolding();
  const { busy, leave } = useSignOut();
  const homes = allowedHomes(may, accounts);
  const [room, setRoom] = useState(0);

  return (
    <Overlay name={a11yLabel('menu')} shade="transparent">
      <Animated.View
        style={[StyleSheet.absoluteFill, motion.sheet]}
        pointerEvents={useSettled(openingTime) ? 'auto' : 'none'} // until then other entries pass below the finger
      >
        <DecorativeImage
          source={images.DrawerBottom}
          style={[styles.ground, { tintColor: theme.secondary }]}
        />
        <DecorativeImage source={images.DrawerTop} style={[styles.ground, { tintColor: theme.primary }]} />
        <View style={[styles.content, { paddingTop: insets.top + 16, paddingBottom: insets.bottom + 12 }]}>
          <View style={styles.top}>
            <EnterpriseLogo size={normalize(72)} />
            <Unit color={theme.text} onPress={() => fold(openUnitSwitch)} />
          </View>
          <Greeting fullName={info?.fullName} color={theme.text} />
          <ScrollView
            style={styles.entries}
            onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.height)}
          >
            {homes.map((home) => (
              <Entry
                key={home.route}
                height={heightOfEntries(homes.length, room)}
                picture={images[home.icon]}
                label={translate(home.label)}
                color={theme.text}
                badge={home.badge && badges[home.badge]}
                onPress={() => {
                  markFromMenu(home.menuKey);
                  fold(() => openFromMenu(home));
                }}
              />
            ))}
            <View style={[styles.rule, { backgroundColor: theme.text }]} />
          </ScrollView>
          <View>
            <Entry
              picture={images.Power}
              label={translate('Logout')}
              color={theme.text}
              onPress={() => {
                markFromMenu(screenKey.DASHBOARD); // the next sign-in begins there
                void leave();
              }}
            />
            <Text style={[styles.version, { color: theme.text }]}>V. {appVersion}</Text>
          </View>
        </View>
      </Animated.View>
      <Animated.View
        style={[styles.closer, { bottom: insets.bottom + 16, backgroundColor: theme.primary }, motion.closer]}
      >
        <IconButton picture="Cross" name={a11yLabel('close')} color={theme.text} onPress={() => fold()} />
      </Animated.View>
      {busy && <Loader />}
    </Overlay>
  );
}

const openingTime = 600; // in ms

/**
 * The sheet grows out of the upper left corner while the round button rises from below. Both animate back before
 * anything else happens; until then, further presses do nothing.
 */
function useFolding() {
  const { run } = useBusy();
  const [open] = useState(() => new Animated.Value(0));

  useEffect(() => {
    Animated.timing(open, { toValue: 1, duration: openingTime, useNativeDriver: os !== 'web' }).start();
  }, [open]);

  const fold = (then?: () => void) =>
    run(async () => {
      Animated.timing(open, { toValue: 0, duration: 500, useNativeDriver: os !== 'web' }).start();
      await pause(300);
      menuOpen.set(false);
      then?.();
    });

  const between = (from: number, to: number) =>
    open.interpolate({ inputRange: [0, 1], outputRange: [from, to] });
  const motion = {
    sheet: {
      opacity: between(0.01, 1),
      transform: [
        { translateX: between(-screenWidth, 0) },
        { translateY: between(-screenHeight, 0) },
        { scale: between(0.01, 1) },
      ],
    },
    closer: { opacity: open, transform: [{ translateY: between(2400, 0) }] },
  };
  return { motion, fold };
}

function Unit({ color, onPress }: { color: string; onPress: () => void }) {
  const unit = useAppSelector((state) => state.inventoryReducer.selectedUnit);
  const accounts = useAppSelector((state) => asList(state.dashBoardReducer.accounts).length);
  const canSwitch = useAppSelector((state) => servesSeveral(state.dashBoardReducer.userDetails?.unitId));
  if (!unit) return null;
  return (
    <Pressable role="button" disabled={!canSwitch} onPress={onPress} style={styles.unit}>
      <Text numberOfLines={2} style={[styles.unitName, { color }, canSwitch && styles.underlined]}>
        {unit.unitName || 'Unit Name'}
      </Text>
      <Text style={[styles.unitLine, { color }]}>{unit.unitCode}</Text>
      <Text style={[styles.unitLine, { color }]}>{countText(accounts, 'account', 'accounts')}</Text>
    </Pressable>
  );
}

function Greeting({ fullName, color }: { fullName?: string | null; color: string }) {
  const [stored, setStored] = useState<string | null>(null);
  useEffect(() => void getItem('userFullName').then(setStored), []);
  return (
    <View style={[styles.greeting, { borderColor: color }]}>
      <Text style={[styles.hello, { color }]}>
        {titled('Hi')}, {fullName || stored}
      </Text>
    </View>
  );
}

const entryHeight = 44;

/** Where they do not all fit, the lower edge cuts one in half, so that the list is seen to continue. */
const heightOfEntries = (count: number, room: number) =>
  count * entryHeight > room
    ? Math.max(entryHeight, room / (Math.floor(room / entryHeight - 0.5) + 0.5))
    : entryHeight;

type EntryProps = {
  height?: number;
  picture: number | object;
  label: string;
  color: string;
  badge?: number;
  onPress: () => void;
};

function Entry({ height = entryHeight, picture, label, color, badge, onPress }: EntryProps) {
  return (
    <Pressable
      role="button"
      aria-label={badge ? `${label}, ${badge}` : label}
      onPress={onPress}
      style={[styles.entry, { minHeight: height }]}
    >
      <DecorativeImage source={picture} style={[styles.icon, { tintColor: color }]} />
      <Text style={[styles.label, { color }]}>{label}</Text>
      {Boolean(badge) && (
        <View style={styles.badge}>
          <Text style={styles.badgeText}>{badge}</Text>
        </View>
      )}
    </Pressable>
  );
}

const badgeSize = normalize(24);

const styles = StyleSheet.create({
  ground: {
    position: 'absolute',
    top: -5,
    left: 0,
    right: 0,
    bottom: 0,
    width: '100%',
    height: '101%',
    resizeMode: 'stretch',
  },
  content: { flex: 1, paddingHorizontal: widthScale(20) },
  top: { flexDirection: 'row', alignItems: 'center', gap: widthScale(14) },
  unit: { flex: 1, minHeight: TOUCH_TARGET, justifyContent: 'center' },
  unitName: { fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(14) },
  underlined: { textDecorationLine: 'underline' },
  unitLine: { fontFamily: FONT_FAMILY.LatoRegular, fontSize: textSize(13), marginTop: 2 },
  greeting: { borderTopWidth: 1, borderBottomWidth: 1, paddingVertical: 10, marginTop: 14 },
  hello: { fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(16) },
  entries: { flex: 1, marginTop: 6 },
  entry: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: widthScale(14),
  },
  icon: { width: normalize(20), height: normalize(20), resizeMode: 'contain' },
  label: { fontFamily: FONT_FAMILY.LatoRegular, fontSize: textSize(14), flexShrink: 1 },
  badge: {
    minWidth: badgeSize,
    height: badgeSize,
    borderRadius: badgeSize / 2,
    borderWidth: 1.5,
    borderColor: colors.white,
    backgroundColor: colors.blueShade,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 4,
  },
  badgeText: textBold(12, colors.white),
  rule: { height: 1, width: '50%', marginVertical: 8 },
  version: { fontFamily: FONT_FAMILY.LatoRegular, fontSize: textSize(12), marginTop: 2 },
  closer: { position: 'absolute', right: widthScale(20), borderRadius: TOUCH_TARGET, padding: 6 },
});
