import { StyleSheet, Text } from 'react-native';

import { Dialog } from '#/components/layers/Dialog';
import { textRegular, textSize } from '#/foundation/theme';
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
  message: { ...textRegular(14), lineHeight: textSize(20) },
});
