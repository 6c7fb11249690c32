import { StyleSheet, Text } from 'react-native';

import { colors, textRegular } from '#/foundation/theme';
import { translate } from '#/texts';

/** The line below a field that must be filled. Hidden, it keeps its space: the form does not jump. */
export const RequiredMark = ({ isHidden = false }: { isHidden?: boolean }) => (
  <Text aria-hidden={isHidden} style={styles.mark}>
    <Text style={styles.star}>{isHidden ? ' ' : '*'}</Text>
    {!isHidden && translate('Required').replace('*', '')}
  </Text>
);

const styles = StyleSheet.create({
  mark: { marginTop: 2, marginHorizontal: 12, ...textRegular(12, colors.grayScale3) },
  star: { color: colors.errorText },
});
