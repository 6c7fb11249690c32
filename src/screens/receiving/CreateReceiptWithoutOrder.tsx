/*
 * Shows a side form for an account, two dates and some texts, and saves them as a new receipt or
 * as a change to an existing one. The values live in one `entries` object, which the parts of the
 * form read and change through `change`. On each render `receiptBody` turns them into the request
 * body, and the save button stays disabled while there is none. A save first checks for a
 * duplicate and sends the receipt only when that check succeeds and finds none. When an edit moves
 * the receipt to another account, the user has to confirm before either request goes out.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { succeeded, toastFailure } from '#/api/toastFailure';
import { AlertText } from '#/components/controls/AlertText';
import { FieldScrollView } from '#/components/fields/FieldScrollView';
import { FormButtons } from '#/components/fields/FormButtons';
import { FormFrame } from '#/components/fields/FormFrame';
import { MaterialTouchable } from '#/components/fields/MaterialTouchable';
import { OptionPicker } from '#/components/pickers/OptionPicker';
import { TextField } from '#/components/fields/TextField';
import { ConfirmBox } from '#/components/layers/Dialog';
import { Loader } from '#/components/layers/Loader';
import { useBusy } from '#/components/useBusy';
import { isTablet } from '#/foundation/device';
import { colors, textRegular } from '#/foundation/theme';
import { whenOnline } from '#/store/online';
import { asList } from '#/store/read';
import { duplicateReceipt, makeReceiptWithoutPo } from '#/store/receivingActions';
import { useUnitId } from '#/store/signedIn';
import { useAppSelector } from '#/store/store';
import { useRequest } from '#/store/useRequest';
import { titled, translate } from '#/texts';

import { DayField } from './DayField';
import { DeliveryNotes } from './DeliveryNotes';
import { EditedReceipt, Entries, firstEntries, isDeliveredTooEarly, receiptBody } from './withoutOrder';

type Props = {
  isEdit?: boolean;
  /**
   * Counts only together with `isEdit`; without that flag it is ignored and the entries start
   * without it.
   */
  data?: EditedReceipt;
  /**
   * Gets the account that was sent with the receipt, and the receipt id as a number.
   */
  onCreateSuccess: (receipt: { accountId: number; receiptId: number }) => void;
  onPressCross: () => void;
  /** The receipt may have been saved all the same. */
  onFailed: () => void;
};

/** Records a delivery that nobody ordered in the app, or changes what was recorded of it. */
export function CreateReceiptWithoutOrder({ isEdit = false, data, ...props }: Props) {
  const { onCreateSuccess, onPressCross, onFailed } = props;
  const run = useRequest();
  const saving = useBusy();
  // Accounts without `displayAccount` are not offered. A missing name or code leaves its side of
  // the dash empty, so a name "North" without a code reads "North-".
  const accounts = asList(useAppSelector((state) => state.dashBoardReducer.accounts))
    .filter(({ displayAccount }) => displayAccount)
    .map(({ accountId, accountName, accountCode }) => ({
      value: accountId,
      label: `${accountName ?? ''}-${accountCode ?? ''}`,
    }));
  const edited = isEdit ? data : undefined;
  // Computed once and then kept, so later changes to the account list neither reset what was typed
  // nor move the account that `onPressCreate` compares with.
  const [first] = useState(() =>
    firstEntries(
      accounts.map(({ value }) => value),
      edited,
    ),
  );
  const [entries, setEntries] = useState(first);
  const unitId = useUnitId();
  // One state serves the account picker and the confirmation, so the two can't be open together.
  const [open, setOpen] = useState<'accounts' | 'accountChange' | null>(null);
  const [isDuplicateReceipt, setDuplicate] = useState(false);
  // Merges into the latest entries, not those of the last render, so two changes made in quick
  // succession both survive.
  const change = (changed: Partial<Entries>) => setEntries((now) => ({ ...now, ...changed }));
  const body = receiptBody(entries, edited?.receiptId ?? null);

  // Works on the entries, body and unit of the render it was created in, so the duplicate check
  // and the receipt that follows describe the same values.
  async function save() {
    if (!body || entries.accountId === null) return;
    const { accountId } = entries;
    // Closes the account confirmation, if that is where the save came from, before the requests
    // start.
    setOpen(null);
    const check = { accountId, deliveryDate: body.dateDelivered, currentReceiptId: body.receiptId, unitId };
    const duplicate = succeeded(await run('save', duplicateReceipt(check)));
    // A failed check ends the save with the form still open. `onFailed` is not called, as no
    // receipt has been sent yet.
    if (!duplicate) return;
    // Data in the answer means that such a receipt exists: the delivery date is then marked and
    // nothing is saved.
    if (duplicate.data) return setDuplicate(true);
    const saved = await run('save', makeReceiptWithoutPo({ ...body, unitId }));
    // Without any answer neither callback runs, and the form stays as it is.
    if (!saved) return;
    // An answer also has to carry a usable id. Missing data becomes NaN and an empty or zero id
    // becomes 0, and both count as failure; "12" passes as 12.
    if (!saved.ok || !Number(saved.data)) {
      toastFailure();
      return onFailed();
    }
    onCreateSuccess({ accountId, receiptId: Number(saved.data) });
  }

  const onPressCreate = whenOnline(() => {
    // An edit that began with account 5 and now has 7 asks first. One that began without an
    // account saves directly, as there is nothing to move away from.
    const changesAccount = isEdit && first.accountId !== null && entries.accountId !== first.accountId;
    return changesAccount ? setOpen('accountChange') : saving.run(save);
  }, 'noInternet');

  return (
    <FormFrame
      title={translate(isEdit ? 'EditReceiptWithoutOrder' : 'CreateReceiptWithoutOrder')}
      onClose={onPressCross}
      place="right"
      width={320}
      overScreen
      leftCross
    >
      <FieldScrollView insetBottom={false} style={styles.page} contentContainerStyle={styles.fields}>
        <MaterialTouchable
          label={translate('SelectAccount')}
          value={accounts.find(({ value }) => value === entries.accountId)?.label ?? ''}
          onPressInput={() => setOpen('accounts')}
          inputFocus={open === 'accounts'}
          numberOfLines={1}
          changeColorOnFocus
          showStar
          showDropDown
        />
        <Dates entries={entries} change={change} isDuplicate={isDuplicateReceipt} />
        <Texts entries={entries} change={change} />
      </FieldScrollView>
      <FormButtons
        isBar
        buttons={[
          (isTablet || isEdit) && { text: translate('CANCELCAPS'), outlined: true, onPress: onPressCross },
          {
            text: translate(isEdit ? 'SAVE' : 'CREATE').toUpperCase(),
            disabled: !body,
            onPress: onPressCreate,
          },
        ]}
      />
      {open === 'accounts' && (
        <OptionPicker
          name={translate('SelectAccount')}
          options={accounts}
          selected={entries.accountId ?? accounts[0]?.value ?? null}
          onClose={() => setOpen(null)}
          onDone={(accountId) => {
            // The first account is merely preselected in the picker; `entries.accountId` changes
            // when the choice is confirmed here.
            change({ accountId });
            setOpen(null);
          }}
        />
      )}
      {open === 'accountChange' && (
        <ConfirmBox
          label={translate('AccountChange')}
          message={`${translate('AccountChangeMessage')}\n\n${translate('areYouSureYouWouldLikeToContinue')}`}
          onPressNo={() => setOpen(null)}
          onPressYes={whenOnline(() => saving.run(save), 'noInternet')}
        />
      )}
      {saving.busy && <Loader />}
    </FormFrame>
  );
}

/**
 * A second name for the same component, so imports under either spelling get the identical
 * function.
 */
export const CreateReceiptWithourOrder = CreateReceiptWithoutOrder;

type FieldsProps = { entries: Entries; change: (changed: Partial<Entries>) => void };

/**
 * The chosen order date is the lower limit of the delivery date, and today is the upper limit of
 * both. A duplicate takes precedence over a date that is too early when the colors are picked, and
 * it alone adds the icon and the text.
 */
function Dates({ entries, change, isDuplicate }: FieldsProps & { isDuplicate: boolean }) {
  // While this holds, the delivery picker opens at today instead of at the rejected day.
  const isTooEarly = isDeliveredTooEarly(entries);
  return (
    <>
      <DayField
        label={translate('OrderDate')}
        day={entries.orderDate}
        offered={(today) => ({ min: today.subtract(1, 'year'), max: today })}
        onChange={(orderDate) => change({ orderDate })}
        showStar
      />
      <View>
        <DayField
          label={translate('DeliveryDate')}
          day={entries.deliveryDate}
          offered={(today) => ({
            ...(isTooEarly && { startsAt: today }),
            min: entries.orderDate ?? undefined,
            max: today,
          })}
          onChange={(deliveryDate) => change({ deliveryDate })}
          borderColor={isDuplicate ? colors.warning : isTooEarly ? colors.error : undefined}
          labelColor={isDuplicate ? colors.warningText : isTooEarly ? colors.errorText : undefined}
          showWarningIcon={isDuplicate}
          showStar
        />
        {isDuplicate && <AlertText style={styles.warning}>{translate('DuplicateReceiptError')}</AlertText>}
      </View>
    </>
  );
}

function Texts({ entries, change }: FieldsProps) {
  // Needs an entry for each field name listed below, as the labels are looked up by that name.
  const labels = {
    poNumber: translate('PONumber1'),
    invoiceNumber: titled('invoiceNumber'),
    submittedBy: translate('submittedBy'),
  };
  return (
    <>
      {(['poNumber', 'invoiceNumber', 'submittedBy'] as const).map((field) => (
        <TextField
          key={field}
          label={labels[field]}
          value={entries[field]}
          onChangeText={(text) => change({ [field]: text })}
          autoCorrect={false}
          changeColorOnFocus
        />
      ))}
      <DeliveryNotes value={entries.notes} onChangeText={(notes) => change({ notes })} />
    </>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  fields: { gap: 22, padding: 16, paddingTop: 24 },
  warning: { marginTop: 6, ...textRegular(12, colors.warningText) },
});
