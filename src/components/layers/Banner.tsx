import { useEffect, useState } from 'react';
import { ActivityIndicator, Animated, StyleProp, StyleSheet, ViewStyle } from 'react-native';

import { os } from '#/foundation/device';
import type { ImageName } from '#/foundation/images';
import { colors, heightScale } from '#/foundation/theme';
import { TextKey, translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { NoticeCard } from './NoticeCard';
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
  const [shown] = useState(() => new Animated.Value(0));
  useEffect(() => {
    Animated.timing(shown, { toValue: 1, duration: 500, useNativeDriver: os !== 'web' }).start();
  }, [shown]);
  const translateY = shown.interpolate({ inputRange: [0, 1], outputRange: [-20, 0] });

  return (
    <Overlay layer="banner" style={[styles.band, { paddingTop: heightScale(top) }]}>
      <Animated.View
        pointerEvents="box-none"
        style={[styles.place, { opacity: shown, transform: [{ translateY }] }]}
      >
        <NoticeCard
          icon={icon}
          color={color}
          text={(type === 2 && message) || translate(text)}
          onClose={shouldShowCross ? onCrossPress : undefined}
          style={width}
        >
          {ShouldShowLoader && (
            <ActivityIndicator
              size="small"
              color={colors.black}
              accessibilityLabel={a11yLabel('loading')}
              style={styles.spinner}
            />
          )}
        </NoticeCard>
      </Animated.View>
    </Overlay>
  );
}

const styles = StyleSheet.create({
  band: { justifyContent: 'flex-start' },
  place: { width: '100%', alignItems: 'center' },
  spinner: { marginHorizontal: 16 },
});
