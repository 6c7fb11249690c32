import type { ReactNode } from 'react';
import { StyleProp, StyleSheet, Text, View, ViewStyle } from 'react-native';

import { isTablet } from '#/foundation/device';
import { ImageName, images } from '#/foundation/images';
import { colors, normalize, textRegular } from '#/foundation/theme';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { useAnnouncement } from '../controls/AlertText';
import { DecorativeImage } from '../controls/DecorativeImage';
import { IconButton } from '../controls/IconButton';
import { TextLink } from '../controls/TextLink';

type NoticeCardProps = {
  icon: ImageName;
  /** Of the bar and the icon. */
  color: string;
  text: string;
  /** Without it the card can't be closed. */
  onClose?: () => void;
  style?: StyleProp<ViewStyle>;
  /** At the right end. */
  children?: ReactNode;
};

/** What a toast and a banner look like. A screen reader reads it out. */
export function NoticeCard({ icon, color, text, onClose, style, children }: NoticeCardProps) {
  useAnnouncement(text);
  return (
    <View role="alert" style={[styles.card, style]}>
      <View style={[styles.bar, { backgroundColor: color }]} />
      <DecorativeImage source={images[icon]} style={[styles.icon, { tintColor: color }]} />
      <Text style={styles.text}>{text}</Text>
      {onClose &&
        (isTablet ? (
          <TextLink text={translate('close')} onPress={onClose} />
        ) : (
          <IconButton picture="Cross" name={a11yLabel('close')} size={15} onPress={onClose} />
        ))}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    width: isTablet ? '50%' : '90%',
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: normalize(8),
    backgroundColor: colors.white,
    overflow: 'hidden',
    boxShadow: '0 3px 12px rgba(0, 24, 106, 0.25)',
  },
  bar: { width: 6, alignSelf: 'stretch' },
  icon: { width: normalize(20), height: normalize(20), marginHorizontal: 12, resizeMode: 'contain' },
  text: { flex: 1, paddingVertical: 10, ...textRegular(14) },
});
