import { StyleSheet, Text } from 'react-native';

import { colors, normalize, textBold } from '#/foundation/theme';

/** A number or a few words that go with a title, on a grey background. */
export const Pill = ({ children }: { children: string }) => <Text style={styles.pill}>{children}</Text>;

const styles = StyleSheet.create({
  pill: {
    flexShrink: 0,
    paddingHorizontal: 10,
    paddingVertical: 3,
    borderRadius: normalize(12),
    overflow: 'hidden',
    backgroundColor: colors.grayScale1,
    ...textBold(12),
  },
});
