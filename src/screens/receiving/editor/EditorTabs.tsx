import { StyleSheet } from 'react-native';

import { TabStrip } from '#/components/controls/TabStrip';
import { colors, textSize } from '#/foundation/theme';
import { titled } from '#/texts';

import { chargeRows, getCounts } from './charges';
import type { Receipt } from './receipt';
import { useReceiptState } from './useReceiptState';

export function EditorTabs({ receipt }: { receipt: Receipt }) {
  const tab = useReceiptState(receipt, (state) => state.tab);
  const items = useReceiptState(receipt, (state) => state.totalElements);
  const stored = useReceiptState(receipt, (state) => state.totals?.receiptAdjustments);
  const typed = useReceiptState(receipt, (state) => state.typedCharges);
  const charges = getCounts(chargeRows(stored ?? [], typed));
  return (
    <TabStrip
      tabs={[
        { id: 0, text: titled('items'), count: items },
        { id: 1, text: titled('additionalCharges'), count: charges },
      ]}
      selected={tab === 'items' ? 0 : 1}
      onSelect={(id) => void receipt.selectTab(id === 0 ? 'items' : 'charges')}
      style={styles.strip}
      textStyle={styles.text}
      selectedStyle={styles.selected}
      barStyle={styles.bar}
    />
  );
}

const styles = StyleSheet.create({
  strip: { borderBottomWidth: 1, borderBottomColor: colors.borderGray },
  text: { color: colors.grayScale3, fontSize: textSize(14) },
  selected: { backgroundColor: colors.paleTeal },
  bar: { backgroundColor: colors.seaGreen },
});
