import { StyleSheet, Text } from 'react-native';

import type { ClosedInventoryReminder } from '#/api/inventory';
import { Dialog } from '#/components/layers/Dialog';
import { textRegular, textSize } from '#/foundation/theme';
import { titled, translate } from '#/texts';

import { reminderTexts } from './reminderTexts';

/** One fiscal week whose inventory somebody still has to close. */
export function FiscalInventoryReminder(props: { data: ClosedInventoryReminder; onPressNo: () => void }) {
  const { data, onPressNo } = props;
  return (
    <Dialog
      title={translate('closeInventoryReminder')}
      onClose={onPressNo}
      buttons={[{ text: titled('close'), onPress: onPressNo }]}
    >
      {reminderTexts(data).map((text) => (
        <Text key={text} style={styles.text}>
          {text}
        </Text>
      ))}
    </Dialog>
  );
}

const styles = StyleSheet.create({
  text: { ...textRegular(14), lineHeight: textSize(20) },
});
