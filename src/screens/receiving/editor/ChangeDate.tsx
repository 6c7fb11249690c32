import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { Dialog } from '#/components/layers/Dialog';
import type { Day } from '#/foundation/day';
import { isTablet } from '#/foundation/device';
import { translate } from '#/texts';

import { DayField } from '../DayField';

type ChangeDateProps = {
  label: string;
  /** Read once, when the dialog opens. */
  dateToChange: Day | null;
  /** The dialog stays until its parent unmounts it. */
  onPressYes: (day: Day) => void;
  onPressNo: () => void;
};

/** Asks for the day on which a line was delivered. Any day may be chosen. */
export function ChangeDate({ label, dateToChange, onPressYes, onPressNo }: ChangeDateProps) {
  const [day, setDay] = useState(dateToChange);
  const buttons = [
    { text: translate('CANCELCAPS'), outlined: true, onPress: onPressNo },
    {
      text: translate(isTablet ? 'changedate' : 'Change').toUpperCase(),
      disabled: day === null,
      onPress: () => day && onPressYes(day),
    },
  ];
  return (
    <Dialog title={label} onClose={onPressNo} buttons={buttons}>
      <DayField label={translate('selectDeliveryDate')} day={day} onChange={setDay} style={styles.field} />
    </Dialog>
  );
}

const styles = StyleSheet.create({ field: { marginTop: 8 } });
