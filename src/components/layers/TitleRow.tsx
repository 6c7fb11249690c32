import { StyleSheet, Text, View } from 'react-native';

import { isTablet } from '#/foundation/device';
import { colors, normalize, textBold, widthScale } from '#/foundation/theme';
import { a11yLabel } from '#/texts/labels';

import { IconButton, TOUCH_TARGET } from '../controls/IconButton';

/** The head of dialogs, sheets and panels: the title, and the cross that closes them. */
export function TitleRow({ title, onClose }: { title: string; onClose?: () => void }) {
  return (
    <View style={styles.row}>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      {onClose && (
        <IconButton picture="Cross" name={a11yLabel('close')} size={isTablet ? 16 : 14} onPress={onClose} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: TOUCH_TARGET + 8,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: widthScale(isTablet ? 24 : 16),
    paddingRight: normalize(4),
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
  },
  title: {
    flex: 1,
    userSelect: 'none', // swiping a sheet down with a mouse would otherwise drag the selected text
    paddingVertical: 8,
    ...textBold(isTablet ? 20 : 16),
  },
});
