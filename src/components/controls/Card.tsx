import { PropsWithChildren } from 'react';
import { StyleProp, StyleSheet, View, ViewStyle } from 'react-native';

import { colors, normalize, widthScale } from '#/foundation/theme';

export function Card({
  mainViewStyle,
  children,
}: PropsWithChildren<{ mainViewStyle?: StyleProp<ViewStyle> }>) {
  return <View style={[styles.card, mainViewStyle]}>{children}</View>;
}

const styles = StyleSheet.create({
  card: {
    padding: widthScale(10),
    borderWidth: 1,
    borderColor: 'rgb(230,230,230)',
    borderRadius: normalize(10),
    backgroundColor: colors.white,
    boxShadow: '0 5px 10px rgba(0, 0, 0, 0.1)',
  },
});
