import { Pressable, StyleSheet, Text, View } from 'react-native';

import { colors, FONT_FAMILY, textSize, widthScale } from '#/foundation/theme';

import { TOUCH_TARGET } from '../controls/IconButton';
import { showHome } from '../navigation';

// What the lists of announcements have in common beside their rows.

export const showBulletinBoard = () => showHome('NotificationBoard', { fromDashboard: true });

type TextLinkProps = { text: string; disabled?: boolean; onPress: () => void };

export const TextLink = ({ text, disabled = false, onPress }: TextLinkProps) => (
  <Pressable role="button" disabled={disabled} onPress={onPress} style={styles.link}>
    <Text style={[styles.linkText, disabled && styles.disabled]}>{text}</Text>
  </Pressable>
);

export const Separator = () => <View style={styles.separator} />;

const styles = StyleSheet.create({
  link: {
    minHeight: TOUCH_TARGET,
    maxWidth: '100%',
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 16,
  },
  linkText: { color: colors.blueShade, fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(14) },
  disabled: { color: colors.disbaledButton },
  separator: { height: 1, marginHorizontal: widthScale(16), backgroundColor: colors.grayScale1 },
});
