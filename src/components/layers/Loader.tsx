import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { colors } from '#/foundation/theme';
import { a11yLabel } from '#/texts/labels';

import { Overlay } from './Overlay';

/** Covers the screen for as long as it is mounted. The back key does nothing meanwhile. */
export function Loader() {
  return (
    <Overlay layer="loader" shade="rgba(0,0,0,0.5)">
      <View style={styles.box}>
        <ActivityIndicator size="large" color={colors.black} accessibilityLabel={a11yLabel('loading')} />
      </View>
    </Overlay>
  );
}

const styles = StyleSheet.create({
  box: {
    width: 100,
    height: 100,
    borderRadius: 10,
    backgroundColor: colors.white,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
