import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { colors, headerLogo } from '#/foundation/theme';
import { useLoginInfo } from '#/store/signedIn';

import { DecorativeImage } from '../controls/DecorativeImage';

/** The logo in a white circle of this size. If it fails to load, the app's own logo is shown. */
export function EnterpriseLogo({ size }: { size: number }) {
  const info = useLoginInfo();
  const [failed, setFailed] = useState(false);
  const inside = { width: size * 0.7, height: size * 0.7 };
  return (
    <View style={[styles.circle, { width: size, height: size, borderRadius: size / 2 }]}>
      <DecorativeImage
        source={headerLogo(failed ? null : info)}
        style={[styles.logo, inside]}
        onError={() => setFailed(true)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  circle: { alignItems: 'center', justifyContent: 'center', backgroundColor: colors.white },
  logo: { resizeMode: 'contain' },
});
