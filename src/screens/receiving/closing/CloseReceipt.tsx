import { ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { FiscalWeek } from '#/api/inventory';
import type { CloseReceiptDialogResult } from '#/api/receiving';
import { CheckBox } from '#/components/controls/CheckBox';
import { FieldScrollView } from '#/components/fields/FieldScrollView';
import { FormButtons } from '#/components/fields/FormButtons';
import { FormFrame } from '#/components/fields/FormFrame';
import { MaterialTouchable } from '#/components/fields/MaterialTouchable';
import { OptionPicker } from '#/components/pickers/OptionPicker';
import { TextField } from '#/components/fields/TextField';
import { dialogTexts } from '#/components/layers/Dialog';
import { isTablet } from '#/foundation/device';
import { sameId } from '#/foundation/sameId';
import { colors, FONT_FAMILY, textSize } from '#/foundation/theme';
import { getFiscalLabel } from '#/offline/weekLabel';
import { findNextOpenWeek } from '#/session/fiscalWeek';
import { hasPermission, useRights } from '#/session/rights';
import { titled, translate } from '#/texts';

import { Caption, DeliveryNotes } from '../DeliveryNotes';

type CloseReceiptProps = {
  invoiceNumber: string;
  receivedBy: string;
  isFiscalEnabled: boolean;
  /** The open weeks; null when they failed to load. */
  fiscalWeekData: readonly FiscalWeek[] | null;
  orderId: number | null;
  /** What was confirmed the last time, and did not lead to a close. */
  closeReceiptDataToSend?: CloseReceiptDialogResult;
  onPressDone: (result: CloseReceiptDialogResult) => void;
  onPressCross: () => void;
};

export const mayAddToInventory = (may = hasPermission) =>
  may('MANAGE_INVENTORY_LIST') && may('VIEW_INVENTORY_LIST');

/** Asks who has received the delivery, and whether it goes into the inventory. */
export function CloseReceipt(props: CloseReceiptProps) {
  const { isFiscalEnabled, fiscalWeekData, onPressCross } = props;
  const weeks = fiscalWeekData ?? [];
  const offersInventory = mayAddToInventory(useRights());
  const [entries, setEntries] = useState(() => props.closeReceiptDataToSend ?? firstEntries(props));
  const change = (changed: Partial<CloseReceiptDialogResult>) =>
    setEntries((now) => ({ ...now, ...changed }));

  const { deliveryNote, invoiceNumber, receivedBy } = entries;
  const lacksWeeks = isFiscalEnabled && weeks.length === 0;
  const addInInventory = entries.addInInventory && offersInventory && !lacksWeeks;
  const needsWeek = addInInventory && isFiscalEnabled;
  const week = weeks.find(({ fiscalInventoryId }) => sameId(fiscalInventoryId, entries.fiscalInventoryId));

  const confirm = () =>
    props.onPressDone({
      deliveryNote: deliveryNote.trim(),
      ...{ invoiceNumber, receivedBy, addInInventory },
      ...(needsWeek && { fiscalInventoryId: week?.fiscalInventoryId }),
    });

  return (
    <FormFrame title={translate('closeReceipt')} onClose={onPressCross} width={532} overScreen leftCross>
      <FieldScrollView insetBottom={false} style={styles.page} contentContainerStyle={styles.body}>
        <View style={styles.head}>
          <Text style={dialogTexts.message}>{translate('createReceiptMessage')}</Text>
          {offersInventory && (
            <CheckBox
              label={translate('addItemsToInventory')}
              checked={addInInventory}
              disabled={lacksWeeks}
              onPress={() => change({ addInInventory: !addInInventory })}
              style={styles.checkBox}
            />
          )}
          {offersInventory && lacksWeeks && fiscalWeekData && (
            <Text style={styles.notice}>{`*${translate('allFiscalWeeksClosedMsg')}`}</Text>
          )}
        </View>
        <Row caption={translate('receivedBy')}>
          <TextField
            label={titled('userNameLabel')}
            value={receivedBy}
            onChangeText={(text) => change({ receivedBy: text })}
            {...requiredText}
          />
        </Row>
        <Row caption={translate('invoiceHash')}>
          <TextField
            label={titled('invoiceNumber')}
            value={invoiceNumber}
            onChangeText={(text) => change({ invoiceNumber: text })}
            editable={!(props.invoiceNumber && props.orderId)}
            {...requiredText}
          />
        </Row>
        {needsWeek && (
          <WeekRow
            weeks={weeks}
            week={week}
            onChoose={(fiscalInventoryId) => change({ fiscalInventoryId })}
          />
        )}
        <View style={styles.row}>
          <DeliveryNotes value={deliveryNote} onChangeText={(text) => change({ deliveryNote: text })} />
        </View>
      </FieldScrollView>
      <FormButtons
        isBar
        atEnd
        buttons={[
          isTablet && { text: translate('CANCELCAPS'), outlined: true, onPress: onPressCross },
          {
            text: translate('closeReceipt').toUpperCase(),
            disabled: !deliveryNote || !invoiceNumber || !receivedBy || (needsWeek && !week),
            onPress: confirm,
          },
        ]}
      />
    </FormFrame>
  );
}

const requiredText = { autoCorrect: false, showStar: true, changeColorOnFocus: true };

const firstEntries = ({
  invoiceNumber,
  receivedBy,
  fiscalWeekData,
}: CloseReceiptProps): CloseReceiptDialogResult => ({
  ...{ deliveryNote: '', invoiceNumber, receivedBy, addInInventory: false },
  fiscalInventoryId: findNextOpenWeek(fiscalWeekData ?? [])?.fiscalInventoryId,
});

type RowProps = { caption: string; isRequired?: boolean; isStacked?: boolean; children: ReactNode };

const Row = ({ caption, isRequired, isStacked = false, children }: RowProps) => (
  <View style={[styles.row, !isStacked && styles.beside]}>
    <View style={!isStacked && styles.caption}>
      <Caption text={isTablet ? `${caption}:` : caption} isRequired={isRequired} />
    </View>
    <View style={!isStacked && styles.field}>{children}</View>
  </View>
);

type WeekRowProps = { weeks: readonly FiscalWeek[]; week?: FiscalWeek; onChoose: (id: number) => void };

function WeekRow({ weeks, week, onChoose }: WeekRowProps) {
  const [isPicking, setPicking] = useState(false);
  return (
    <Row caption={translate('fiscalWeekInventoryWillbeAddedTo')} isRequired isStacked={!isTablet}>
      <MaterialTouchable
        label={translate('SelectFiscalWeek')}
        value={week ? getFiscalLabel(week) : ''}
        onPressInput={() => setPicking(true)}
        inputFocus={isPicking}
        changeColorOnFocus
        showStar
        showDropDown
      />
      {isPicking && (
        <OptionPicker
          name={translate('SelectFiscalWeek')}
          options={weeks.map((one) => ({ value: one.fiscalInventoryId, label: getFiscalLabel(one) }))}
          selected={(week ?? weeks[0])?.fiscalInventoryId ?? null}
          onClose={() => setPicking(false)}
          onDone={(id) => {
            onChoose(id);
            setPicking(false);
          }}
        />
      )}
    </Row>
  );
}

const styles = StyleSheet.create({
  page: { backgroundColor: colors.white },
  body: { paddingHorizontal: 16 },
  head: { paddingVertical: 12 },
  checkBox: { alignSelf: 'flex-start', paddingHorizontal: 0 },
  notice: { color: colors.errorText, fontFamily: FONT_FAMILY.LatoItalic, fontSize: textSize(13) },
  row: { gap: 14, paddingVertical: 16, borderTopWidth: 1, borderTopColor: colors.grayScale1 },
  beside: { flexDirection: 'row', alignItems: 'center' },
  caption: { width: '30%' },
  field: { flex: 1 },
});
