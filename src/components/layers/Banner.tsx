import { useEffect, useState } from 'react';
import {
  ActivityIndicator,
  Animated,
  Pressable,
  StyleProp,
  StyleSheet,
  Text,
  View,
  ViewStyle,
} from 'react-native';

import { isTablet, os } from '#/foundation/device';
import { ImageName, images } from '#/foundation/images';
import { colors, FONT_FAMILY, heightScale, normalize, textSize } from '#/foundation/theme';
import { TextKey, translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { useAnnouncement } from '../controls/AlertText';
import { DecorativeImage } from '../controls/DecorativeImage';
import { IconButton, TOUCH_TARGET } from '../controls/IconButton';
import { Overlay } from './Overlay';

type Kind = { icon: ImageName; color: string; text: TextKey };

const kinds = {
  1: { icon: 'ErrorIcon', color: colors.error, text: 'noInternet' },
  2: { icon: 'Warning', color: colors.warning, text: 'dataNotSyncMessage' },
  3: { icon: 'CircleCheck', color: colors.appleGreen, text: 'connectionIsBack' },
  4: { icon: 'Refresh', color: colors.refresh, text: 'dataSyncMessage' },
} as const satisfies Record<number, Kind>;

type ToastMessageProps = {
  /** Connection lost, a warning, connection back, data being synced. */
  type: keyof typeof kinds;
  /** The distance from the top of the screen, in design units. */
  top: number;
  /** The text of a warning; the other kinds have their own. */
  message?: string;
  shouldShowCross?: boolean;
  onCrossPress?: () => void;
  ShouldShowLoader?: boolean;
  /** The card's width, where it is not the usual one. */
  styles?: StyleProp<ViewStyle>;
};

/** A banner over a screen, for as long as it is mounted. A change of kind doesn't replay its entry animation. */
export function ToastMessage(props: ToastMessageProps) {
  const { type, top, message, shouldShowCross, onCrossPress, ShouldShowLoader, styles: width } = props;
  const { icon, color, text } = kinds[type];
  const shownText = (type === 2 && message) || translate(text);
  useAnnouncement(shownText);
  const [shown] = useState(() => new Animated.Value(0));
  useEffect(() => {
    Animated.timing(shown, { toValue: 1, duration: 500, useNativeDriver: os !== 'web' }).start();
  }, [shown]);
  const translateY = shown.interpolate({ inputRange: [0, 1], outputRange: [-20, 0] });

  return (
    <Overlay layer="banner" style={[styles.band, { paddingTop: heightScale(top) }]}>
      <Animated.View
        role="alert"
        style={[styles.card, width, { opacity: shown, transform: [{ translateY }] }]}
      >
        <View style={[styles.bar, { backgroundColor: color }]} />
        <DecorativeImage source={images[icon]} style={[styles.icon, { tintColor: color }]} />
        <Text style={styles.text}>{shownText}</Text>
        {shouldShowCross && <Close onPress={onCrossPress} />}
        {ShouldShowLoader && (
          <ActivityIndicator
            size="small"
            color={colors.black}
            accessibilityLabel={a11yLabel('loading')}
            style={styles.spinner}
          />
        )}
      </Animated.View>
    </Overlay>
  );
}

const Close = ({ onPress }: { onPress?: () => void }) =>
  isTablet ? (
    <Pressable role="button" onPress={onPress} style={styles.close}>
      <Text style={styles.closeText}>{translate('close')}</Text>
    </Pressable>
  ) : (
    <IconButton picture="Cross" name={a11yLabel('close')} size={15} onPress={onPress} />
  );

const styles = StyleSheet.create({
  band: { justifyContent: 'flex-start' },
  card: {
    width: isTablet ? '50%' : '90%',
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: 8,
    borderRadius: normalize(8),
    backgroundColor: colors.white,
    boxShadow: '0 3px 12px rgba(0, 24, 106, 0.25)',
  },
  bar: { width: 4, height: 32, borderRadius: 2 },
  icon: { width: normalize(20), height: normalize(20), marginHorizontal: 12, resizeMode: 'contain' },
  text: {
    flex: 1,
    paddingVertical: 10,
    color: colors.black,
    fontFamily: FONT_FAMILY.LatoRegular,
    fontSize: textSize(14),
  },
  close: { minWidth: TOUCH_TARGET, minHeight: TOUCH_TARGET, justifyContent: 'center', paddingHorizontal: 16 },
  closeText: { color: colors.blueShade, fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(14) },
  spinner: { marginHorizontal: 16 },
});
