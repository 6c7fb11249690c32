import { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { colors, textBold } from '#/foundation/theme';

type ProductCardProps = {
  /** Where the product lies, in a list of several levels. */
  path?: string;
  isChosen?: boolean;
  children: ReactNode;
};

/** The frame of one product in a list. */
export const ProductCard = ({ path, isChosen = false, children }: ProductCardProps) => (
  <View style={[styles.card, isChosen && styles.chosen]}>
    {path !== undefined && <Text style={styles.path}>{path}</Text>}
    {children}
  </View>
);

const styles = StyleSheet.create({
  card: {
    marginHorizontal: 16,
    marginBottom: 8,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderColor: '#DFE2E2',
    borderRadius: 8,
    backgroundColor: colors.white,
  },
  chosen: { backgroundColor: colors.shallowGreen, borderColor: colors.appleGreen },
  path: { paddingTop: 12, paddingRight: 24, ...textBold(13) },
});
