import { ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { MaterialTouchable } from '#/components/fields/MaterialTouchable';
import { OptionPicker } from '#/components/pickers/OptionPicker';
import { TextField } from '#/components/fields/TextField';
import { isTablet } from '#/foundation/device';
import { normalize } from '#/foundation/theme';
import { translate } from '#/texts';

import { takesEntries } from '../checkout/checkoutCards';
import { look } from '../pieces';
import { isOther, offeredReasons } from './findings';
import type { ValidationScreen } from './useValidations';

type ApprovalReasonProps = {
  screen: ValidationScreen;
  /** On tablets it stands beside the reason, or below the typed one. */
  sendBar?: ReactNode;
};

export function ApprovalReason({
  screen: { answer, state, reason, corrections },
  sendBar,
}: ApprovalReasonProps) {
  const [showApprovalChoicePicker, setPicking] = useState(false);
  const locked = !takesEntries(state);
  const bar = sendBar && <View style={styles.bar}>{sendBar}</View>;
  return (
    <View style={styles.block}>
      <Text role="heading" style={look.bold}>
        {translate('ManagerApprovalRequired').toUpperCase()}
      </Text>
      <View style={look.row}>
        <MaterialTouchable
          showDropDown
          label={translate('SelectReason')}
          value={reason.approvedReason ?? ''}
          numberOfLines={isTablet ? 1 : undefined}
          inputFocus={showApprovalChoicePicker}
          isDisabled={locked}
          onPressInput={() => setPicking(true)}
          style={look.fill}
        />
        {!isOther(reason) && bar}
      </View>
      {isOther(reason) && (
        <>
          <TextField
            multiline
            label={translate('AddReason')}
            value={reason.approvalReason}
            onChangeText={(approvalReason) => corrections.setReason({ ...reason, approvalReason })}
            height={normalize(112)}
            returnKeyType="done"
            editable={!locked}
          />
          {bar}
        </>
      )}
      {showApprovalChoicePicker && (
        <OptionPicker
          name={translate('SelectReason')}
          closes="choice"
          options={offeredReasons(answer).map((text) => ({ value: text, label: text }))}
          selected={reason.approvedReason}
          onDone={(approvedReason) => {
            setPicking(false);
            corrections.setReason({ approvedReason, approvalReason: '' });
          }}
          onClose={() => setPicking(false)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: 16 },
  bar: { width: '60%', alignSelf: 'flex-end' },
});
