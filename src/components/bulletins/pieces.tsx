import { StyleSheet, View } from 'react-native';

import { colors, widthScale } from '#/foundation/theme';

import { showHome } from '../navigation';

// What the lists of announcements have in common beside their rows.

export const showBulletinBoard = () => showHome('NotificationBoard', { fromDashboard: true });

export const Separator = () => <View style={styles.separator} />;

const styles = StyleSheet.create({
  separator: { height: 1, marginHorizontal: widthScale(16), backgroundColor: colors.grayScale1 },
});
