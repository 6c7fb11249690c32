import { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { useBottomInset } from '#/components/fields/FieldScrollView';
import { colors } from '#/foundation/theme';

import { look } from './pieces';

/** Below a phone's list, clear of the system's bar. */
export function PinnedPanel({ children }: { children: ReactNode }) {
  return <View style={useBottomInset([styles.panel, look.ruleAbove])}>{children}</View>;
}

const styles = StyleSheet.create({
  panel: { gap: 12, paddingHorizontal: 16, paddingVertical: 12, backgroundColor: colors.white },
});
