import { StyleSheet, Text } from 'react-native';

import { Dialog } from '#/components/layers/Dialog';
import { colors, FONT_FAMILY, textSize } from '#/foundation/theme';
import { translate } from '#/texts';

type EmailVerficationProps = {
  label: string;
  message?: string;
  onPressNo: () => void;
  onClickUpdate: () => void;
};

/** Warns that a new address will be verified by e-mail. */
export function EmailVerfication({ label, message, onPressNo, onClickUpdate }: EmailVerficationProps) {
  const buttons = [
    { text: translate('Cancel'), outlined: true, onPress: onPressNo },
    { text: translate('update'), onPress: onClickUpdate },
  ];
  return (
    <Dialog title={label} onClose={onPressNo} buttons={buttons}>
      <Text style={styles.message}>{message}</Text>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  message: {
    color: colors.blackShade,
    fontFamily: FONT_FAMILY.LatoRegular,
    fontSize: textSize(14),
    lineHeight: textSize(20),
  },
});
