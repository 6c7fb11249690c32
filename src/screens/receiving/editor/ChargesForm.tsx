import { useState } from 'react';
import { StyleSheet, Text, TextInput, TextInputProps, View } from 'react-native';

import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { TextEntry } from '#/components/fields/TextEntry';
import { isTablet, os } from '#/foundation/device';
import { selectsAll, selectText } from '#/foundation/platform/fieldFocus';
import { typedNumber } from '#/foundation/quantity';
import { colors, normalize, textBold, textRegular } from '#/foundation/theme';
import { useRights } from '#/session/rights';
import { useLoginInfo } from '#/store/signedIn';
import { translate } from '#/texts';

import { chargeRows } from './charges';
import type { Receipt } from './receipt';
import { useReceiptState } from './useReceiptState';

const amountKeyboard = isTablet && os === 'ios' ? 'numbers-and-punctuation' : 'decimal-pad';

/** The additional charges. Each is saved while it is typed. */
export function ChargesForm({ receipt }: { receipt: Receipt }) {
  const editable = useRights()('MANAGE_RECEIPTS');
  const symbol = useLoginInfo()?.currencySymbol ?? '';
  const totals = useReceiptState(receipt, (state) => state.totals);
  const typed = useReceiptState(receipt, (state) => state.typedCharges);
  const rows = chargeRows(totals?.receiptAdjustments ?? [], typed);

  const [inputs] = useState(() => new Map<string, TextInput | null>());
  const chain = rows.flatMap(({ key, label }) =>
    label ? [`${key} amount`] : [`${key} name`, `${key} amount`],
  );
  /** On phones the return key moves through the fields; on tablets, and in the last field, it closes the keyboard. */
  function inChain(id: string) {
    const next = isTablet ? undefined : chain[chain.indexOf(id) + 1];
    return {
      ref: (input: TextInput | null) => void inputs.set(id, input),
      blurOnSubmit: next === undefined,
      onSubmitEditing: () => next && inputs.get(next)?.focus(),
      editable,
      autoCorrect: false,
      placeholderTextColor: colors.grey,
    } satisfies TextInputProps & { ref: unknown };
  }

  return (
    <View style={styles.form}>
      <View style={styles.row}>
        <Text style={styles.heading}>{translate('charges').toUpperCase()}</Text>
        <Text
          style={[styles.heading, styles.right]}
        >{`${translate('amount').toUpperCase()} (${symbol})`}</Text>
      </View>
      {rows.map((row, index) => {
        const title = row.label
          ? translate(row.label)
          : `${translate('miscellaneous')} ${row.sequenceNumber}`;
        return (
          <View key={row.key} style={[styles.row, isTablet && index % 2 === 1 && styles.shaded]}>
            {row.label ? (
              <View style={[styles.box, styles.locked, styles.name]}>
                <Text style={styles.text}>{title}</Text>
              </View>
            ) : (
              <TextEntry
                {...inChain(`${row.key} name`)}
                aria-label={`${translate('miscellaneousName')} ${row.sequenceNumber}`}
                placeholder={translate('miscellaneousName')}
                value={row.name}
                onChangeText={(name) => receipt.typeCharge(row, { name })}
                onBlur={() =>
                  row.name !== row.name.trim() && receipt.typeCharge(row, { name: row.name.trim() }, false)
                }
                returnKeyType={isTablet ? 'done' : 'next'}
                style={[styles.box, styles.text, styles.name, !editable && styles.locked]}
              />
            )}
            <TextEntry
              {...inChain(`${row.key} amount`)}
              {...selectsAll()}
              aria-label={`${title}, ${translate('amount').toLowerCase()}`}
              placeholder={`${translate('addAmount')} (${symbol})`}
              value={row.amount}
              onChangeText={(text) => receipt.typeCharge(row, { amount: typedNumber(text, row.amount) })}
              onFocus={() => selectText(inputs.get(`${row.key} amount`) ?? null)}
              maxLength={10}
              keyboardType={amountKeyboard}
              inputAccessoryViewButtonLabel={translate('Done')}
              returnKeyType="done"
              style={[
                styles.box,
                styles.text,
                styles.amount,
                row.label === 'discount' && styles.discount,
                !editable && styles.locked,
              ]}
            />
          </View>
        );
      })}
      {!isTablet && (
        <View style={[styles.row, styles.total]}>
          <Text style={styles.heading}>{translate('totalAdditionalCharges').toUpperCase()}</Text>
          <Text style={styles.sum}>{totals?.formattedTotalAllAdjustments}</Text>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  form: { paddingVertical: 8 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
    paddingHorizontal: 16,
    paddingVertical: 6,
  },
  shaded: { backgroundColor: colors.offWhite },
  heading: { flex: 1, ...textBold(12, colors.grayScale3) },
  right: { textAlign: 'right' },
  box: {
    minWidth: TOUCH_TARGET,
    minHeight: TOUCH_TARGET,
    justifyContent: 'center',
    paddingHorizontal: 8,
    borderWidth: 1,
    borderColor: colors.grayScale2,
    borderRadius: normalize(4),
    backgroundColor: colors.white,
  },
  text: textRegular(14),
  name: isTablet ? { width: '50%' } : { width: '53%' },
  amount: { ...(isTablet ? { width: '25%' } : { flex: 1 }), textAlign: 'right' },
  discount: { color: colors.errorText },
  locked: { borderColor: colors.borderGray, backgroundColor: colors.gray },
  total: { marginTop: 8, paddingVertical: 14, borderTopWidth: 1, borderTopColor: colors.borderGray },
  sum: textBold(17),
});
