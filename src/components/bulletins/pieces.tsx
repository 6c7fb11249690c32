import { StyleSheet, View } from 'react-native';

import { colors, widthScale } from '#/foundation/theme';

import { showHome } from '../navigation';

// Pieces that the lists of announcements share, apart from their rows.

export const showBulletinBoard = () => showHome('NotificationBoard', { fromDashboard: true });

export const Separator = () => <View style={styles.separator} />;

const styles = StyleSheet.create({
  separator: { height: 1, marginHorizontal: widthScale(16), backgroundColor: colors.grayScale1 },
});
