import { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { isTablet } from '#/foundation/device';
import { colors, FONT_FAMILY, heightScale, normalize, textSize } from '#/foundation/theme';
import { a11yLabel } from '#/texts/labels';

import { IconButton } from '../../controls/IconButton';
import { FieldScrollView } from '../../fields/FieldScrollView';

type BarcodePageProps = {
  dark?: boolean;
  title?: string;
  /** The room above the title. */
  gap?: number;
  /** Opposite the cross. */
  tools: ReactNode;
  onClose: () => void;
  children: ReactNode;
};

/** The frame of the camera and of the typed code. */
export function BarcodePage({ dark = false, title, gap = 16, tools, onClose, children }: BarcodePageProps) {
  const { top } = useSafeAreaInsets();
  const color = dark ? colors.white : colors.blackShade;
  return (
    <FieldScrollView
      style={dark ? styles.dark : styles.white}
      contentContainerStyle={{ paddingTop: top, paddingBottom: 16 }}
      alwaysBounceVertical={false}
    >
      <View style={[styles.head, { marginBottom: heightScale(gap) }]}>
        <IconButton picture="Close" name={a11yLabel('close')} color={color} onPress={onClose} />
        <View style={styles.gap} />
        {tools}
      </View>
      {title !== undefined && (
        <Text role="heading" style={[styles.title, { color }]}>
          {title}
        </Text>
      )}
      {children}
    </FieldScrollView>
  );
}

export const cameraBackground = '#121212';

const styles = StyleSheet.create({
  dark: { flex: 1, backgroundColor: cameraBackground },
  white: { flex: 1, backgroundColor: colors.white },
  head: { flexDirection: 'row', padding: normalize(4) },
  gap: { flex: 1 },
  title: {
    paddingHorizontal: 16,
    textAlign: 'center',
    fontFamily: FONT_FAMILY.LatoBold,
    fontSize: textSize(isTablet ? 24 : 20),
  },
});
