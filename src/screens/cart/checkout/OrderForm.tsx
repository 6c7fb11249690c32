import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { CheckBox } from '#/components/controls/CheckBox';
import { DatePicker } from '#/components/pickers/DatePicker';
import { MaterialTouchable } from '#/components/fields/MaterialTouchable';
import { OptionPicker } from '#/components/pickers/OptionPicker';
import { TextField } from '#/components/fields/TextField';
import { Day, dayOf, today } from '#/foundation/day';
import { isTablet } from '#/foundation/device';
import { FONT_FAMILY, normalize } from '#/foundation/theme';
import { fill } from '#/foundation/words';
import { translate } from '#/texts';

import { look } from '../pieces';
import { Entries, offeredDays, OrderData, withMethod } from './order';

const choices = [
  { field: 'separateInvoice', shownBy: 'showSeparateInvoices', label: 'SeparateInvoice' },
  { field: 'stockCheck', shownBy: 'showRealTimeInventory', label: 'DistributorStockCheckValidation' },
  { field: 'bypassBudget', shownBy: 'showBypassBudgetsForOrder', label: 'BypassBudgetWorkflow' },
] as const;

type OrderFormProps = { card: OrderData; locked: boolean; onChange: (entries: Partial<Entries>) => void };

/** When and how a card's order shall come. */
export function OrderForm({ card, locked, onChange }: OrderFormProps) {
  const title = translate('OrderInformation');
  return (
    <View style={styles.form}>
      <Text role="heading" style={isTablet ? look.bold : look.amount}>
        {isTablet ? title.toLocaleUpperCase() : title}
      </Text>
      {card.showPurchaseOrderNumber && (
        <TextField
          label={translate('PONumber1')}
          value={card.poNumber}
          onChangeText={(poNumber) => onChange({ poNumber })}
          maxLength={card.maximumPurchaseOrderNumberLength || undefined}
          returnKeyType="done"
          autoCorrect={false}
          editable={!locked}
        />
      )}
      <Delivery card={card} locked={locked} onChange={onChange} />
      <View>
        {choices
          .filter(({ shownBy }) => card[shownBy])
          .map(({ field, label }) => (
            <CheckBox
              key={field}
              label={translate(label)}
              checked={card[field]}
              disabled={locked}
              onPress={() => onChange({ [field]: !card[field] })}
            />
          ))}
      </View>
      {card.showSpecialInstructions && (
        <TextField
          multiline
          label={translate('AddOrderNotes')}
          value={card.orderNotes}
          onChangeText={(orderNotes) => onChange({ orderNotes })}
          height={normalize(isTablet ? 128 : 112)}
          returnKeyType="done"
          editable={!locked}
        />
      )}
      {card.leadDays != null && (
        <Text
          style={[look.small, styles.italic]}
        >{`*${fill(translate('NumberLeadDaysMessage'), card.leadDays)}`}</Text>
      )}
    </View>
  );
}

const listed = (day: Day) => day.format('MM/DD/YYYY');

function Delivery({ card, locked, onChange }: OrderFormProps) {
  const [opened, setOpened] = useState<{ picker: 'date' | 'type'; today: Day } | null>(null);
  const open = (picker: 'date' | 'type') => setOpened({ picker, today: today() }); // the form outlasts midnight
  const picker = opened?.picker;
  const { deliveryDate, deliveryType } = card;
  const dateLabel = translate('DeliveryDate');
  const typeLabel = translate('DeliveryType').replace(/^./, (first) => first.toUpperCase());
  const methods = (card.deliveryMethods ?? []).map((method) => method.localizedDeliveryMethodName);
  const field = { showDropDown: true, isDisabled: locked, style: isTablet && look.fill };
  const onClose = () => setOpened(null);
  function choose(entries: Partial<Entries>) {
    onClose();
    onChange(entries);
  }
  return (
    <View style={[styles.form, isTablet && styles.besideEachOther]}>
      <MaterialTouchable
        {...field}
        label={dateLabel}
        value={deliveryDate?.format('MM/DD/YY') ?? ''}
        inputFocus={picker === 'date'}
        onPressInput={() => open('date')}
      />
      <MaterialTouchable
        {...field}
        label={typeLabel}
        value={deliveryType}
        inputFocus={picker === 'type'}
        onPressInput={() => open('type')}
      />
      {picker === 'type' && (
        <OptionPicker
          name={typeLabel}
          closes="choice"
          options={methods.map((name) => ({ value: name, label: name }))}
          selected={deliveryType}
          onDone={(name) => choose(withMethod(card, name, today()))}
          onClose={onClose}
        />
      )}
      {picker === 'date' && card.showCustomPicker && (
        <OptionPicker
          name={dateLabel}
          closes="choice"
          options={offeredDays(card).map((day) => ({ value: listed(day), label: listed(day) }))}
          selected={deliveryDate && listed(deliveryDate)}
          onDone={(text) => choose({ deliveryDate: dayOf(text) })}
          onClose={onClose}
        />
      )}
      {opened?.picker === 'date' && !card.showCustomPicker && (
        <DatePicker
          name={dateLabel}
          value={deliveryDate ?? opened.today}
          min={opened.today}
          onDone={(day) => choose({ deliveryDate: day })}
          onClose={onClose}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: 16 },
  besideEachOther: { flexDirection: 'row' },
  italic: { fontFamily: FONT_FAMILY.LatoItalic },
});
