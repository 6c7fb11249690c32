import { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { InventorySummary } from '#/api/inventory';
import { RadioGroup } from '#/components/controls/RadioGroup';
import { timeOf } from '#/foundation/day';
import { colors, textRegular } from '#/foundation/theme';
import { translate } from '#/texts';

type ModeBoxProps = {
  isRemoving: boolean;
  onSwitch: () => void;
  hasLocations: boolean;
  summary: InventorySummary | null;
  /** Below the last closing. */
  children?: ReactNode;
};

/** Whether inventory is taken or removed, and when it was last closed. A press on either option switches. */
export function ModeBox({ isRemoving, onSwitch, hasLocations, summary, children }: ModeBoxProps) {
  const note = hasLocations ? lastClosed(summary) : translate('InventoryMustAddProductsMessage');
  const options = [
    { value: false, label: translate('takeInventory') },
    { value: true, label: translate('removeInventory') },
  ];
  return (
    <View style={styles.box}>
      <RadioGroup options={options} selected={isRemoving} onSelect={onSwitch} color="#22B069" />
      {note !== null && <Text style={styles.note}>{note}</Text>}
      {children}
    </View>
  );
}

function lastClosed(summary: InventorySummary | null): string | null {
  const closed = timeOf(summary?.inventoryDateTime);
  if (!closed) return null;
  const words = translate('lastClosedInventoryOn').replace('*', '').trim();
  return `${words} ${closed.format('ll')} ${translate('at')} ${closed.format('LT')}`;
}

const styles = StyleSheet.create({
  box: {
    paddingHorizontal: 16,
    paddingVertical: 4,
    borderWidth: 1,
    borderColor: '#DFE2E2',
    borderRadius: 8,
    backgroundColor: colors.white,
  },
  note: { paddingBottom: 10, ...textRegular(12, '#445354') },
});
