import { ImageSourcePropType, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { isTablet } from '#/foundation/device';
import { colors } from '#/foundation/theme';

import { Button } from '../controls/Button';

type FormButton = {
  text: string;
  onPress: () => void;
  outlined?: boolean;
  icon?: ImageSourcePropType;
  disabled?: boolean;
};

type FormButtonsProps = {
  /** From left to right. */
  buttons: readonly (FormButton | false)[];
  /** A bar below what scrolls; otherwise the buttons scroll along. */
  isBar?: boolean;
  /** On tablets they keep their own width, at the right. */
  atEnd?: boolean;
};

/** The buttons that end a form, side by side and equally wide. */
export function FormButtons({ buttons, isBar = false, atEnd = false }: FormButtonsProps) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={[styles.row, isBar && [styles.bar, { paddingBottom: bottom + 12 }]]}>
      {buttons
        .filter((button) => button !== false)
        .map(({ text, onPress, outlined, icon, disabled }) => (
          <Button
            key={text}
            buttonText={text}
            onButtonPress={onPress}
            isEmptyButton={outlined}
            icon={icon}
            iconColor={outlined ? colors.buttonBgColor : colors.white}
            disabled={disabled}
            disabledColor={outlined ? colors.white : undefined}
            disabledEmptyButtonStyle={styles.off}
            disabledEmptybuttonText={outlined && styles.offText}
            filledButtonStyle={atEnd && isTablet ? styles.own : styles.sharing}
          />
        ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'flex-end', gap: 12 },
  bar: {
    paddingTop: 12,
    paddingHorizontal: 16,
    borderTopWidth: 1,
    borderTopColor: colors.grayScale1,
    backgroundColor: colors.white,
  },
  sharing: { flex: 1, paddingHorizontal: 6 },
  own: { minWidth: 160 },
  off: { borderColor: colors.disbaledButton },
  offText: { color: colors.disbaledButton },
});
