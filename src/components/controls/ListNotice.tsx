import { StyleSheet, Text, View } from 'react-native';

import { colors, FONT_FAMILY, heightScale, textSize } from '#/foundation/theme';
import { translate } from '#/texts';

import { TextLink } from './TextLink';

/** Stands in the place of a list that has no rows. */
export const EmptyText = ({ children }: { children: string }) => (
  <View style={styles.notice}>
    <Text style={styles.text}>{children}</Text>
  </View>
);

/** Stands in the place of a list that could not be loaded. */
export const LoadFailed = ({ onRetry }: { onRetry: () => void }) => (
  <View style={styles.notice}>
    <Text style={styles.text}>{translate('somethingWentWrong')}</Text>
    <TextLink text={translate('retry')} onPress={() => onRetry()} />
  </View>
);

const styles = StyleSheet.create({
  notice: { alignItems: 'center', gap: 8, paddingHorizontal: 16, paddingVertical: heightScale(40) },
  text: {
    textAlign: 'center',
    color: colors.grayScale3,
    fontFamily: FONT_FAMILY.LatoRegular,
    fontSize: textSize(14),
  },
});
