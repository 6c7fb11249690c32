import { StyleSheet, Text, View } from 'react-native';

import { colors, FONT_FAMILY, textSize } from '#/foundation/theme';
import { setI18nConfig } from '#/texts';
import { a11yLabel } from '#/texts/labels';

setI18nConfig(); // nobody is known yet: the device's own language

/** Shown instead of the app where the browser offers neither secure storage nor a database. */
export function InsecurePage() {
  return (
    <View style={styles.page}>
      <Text role="alert" style={styles.text}>
        {a11yLabel('needsHttps')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, justifyContent: 'center', padding: 24, backgroundColor: colors.white },
  text: {
    fontFamily: FONT_FAMILY.LatoRegular,
    fontSize: textSize(16),
    lineHeight: textSize(24),
    textAlign: 'center',
    color: colors.blackShade,
  },
});
