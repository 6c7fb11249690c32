import { StyleSheet, Text, View } from 'react-native';

import { IconButton, TOUCH_TARGET } from '#/components/controls/IconButton';
import { CustomTextInput } from '#/components/quantities/CustomTextInput';
import { QuantityRow } from '#/components/products/ProductCells';
import { isTablet } from '#/foundation/device';
import { capOf, cleanQuantity, numberOf } from '#/foundation/quantity';
import { colors, FONT_FAMILY, normalize, textBold, textRegular, textSize } from '#/foundation/theme';
import type { UnitKind } from '#/ordering/productRow';
import { currencyFormat } from '#/session/prices';
import { translate } from '#/texts';

import { unitText } from '../../productPieces';
import type { Item, Line } from '../lines';
import type { Receipt } from '../receipt';
import { useReceiptState } from '../useReceiptState';

type ItemProps = { receipt: Receipt; id: string; name: string; unit: UnitKind };

type ItemCounterProps = ItemProps & {
  line: Line;
  item: Item;
  mayManage: boolean;
  showNotes: (notes: string) => void;
};

const emptiedQuantity = isTablet ? '' : 0;

/** Price and received quantity of the cases, or the eaches, of a line. */
export function ItemCounter({
  receipt,
  id,
  unit,
  line,
  item,
  mayManage,
  showNotes,
  ...props
}: ItemCounterProps) {
  const { receivedQuantity, receivedPrice, rejectionReasonName, notes } = item;
  const name = `${props.name}, ${unitText(unit)}`;
  const locked = Boolean(rejectionReasonName) || !mayManage;
  const total = currencyFormat(numberOf(receivedQuantity) * (receivedPrice ?? 0), true);
  const price = item.formattedReceivedPrice ?? (receivedPrice == null ? '' : currencyFormat(receivedPrice));
  const { color } = rejectionColors[line.partiallyRejected ? 'partiallyRejected' : 'rejected'];
  const rejected = line.partiallyRejected
    ? `${item.rejectedQuantity ?? ''} ${item.unitOfMeasure ?? ''} - `
    : '';
  return (
    <View>
      <QuantityRow
        price={
          <PriceField {...{ receipt, id, name, unit, price, locked }} per={item.receivedUnitOfMeasure} />
        }
        priceWidth={textSize(104)}
        circle={{
          name,
          value: receivedQuantity,
          cap: capOf(line),
          isInventory: true,
          minusDisabledOnZero: true,
          showZeroAsMin: !isTablet,
          onChangeText: (text) => receipt.setQuantity(id, unit, text || emptiedQuantity),
          onPressCounter: (_, next) => receipt.setQuantity(id, unit, next ?? 0),
        }}
        locked={locked}
        total={isTablet ? undefined : { label: translate('Total1'), text: total }}
      />
      {rejectionReasonName ? (
        <View style={styles.rejection}>
          <Text style={[styles.reason, { color }, !line.partiallyRejected && styles.italic]}>
            {`*${rejected}${rejectionReasonName}`}
          </Text>
          {notes?.trim() ? (
            <IconButton
              picture="Info"
              name={`${name}, ${translate('itemNotes')}`}
              size={18}
              color={color}
              onPress={() => showNotes(notes)}
            />
          ) : null}
        </View>
      ) : null}
    </View>
  );
}

const longestPrice = 6;

type PriceFieldProps = ItemProps & { price: string; per: string | null | undefined; locked: boolean };

/** While it has the focus its text is the receipt's `typed`, which no answer of the service replaces. */
function PriceField({ receipt, id, name, unit, price, per, locked }: PriceFieldProps) {
  const shown = useReceiptState(receipt, (state) => state.typed[id]?.[unit]) ?? price;

  // No `maxLength`: Android would cut a long price that is only shown.
  function type(typed: string) {
    const text = cleanQuantity(typed, { shown });
    if (text.length > longestPrice && typed.length >= shown.length) return shown;
    receipt.setTyped(id, unit, text);
    return text;
  }

  return (
    <View style={[styles.priceBox, locked && styles.lockedBox]}>
      <CustomTextInput
        name={`${name}, ${translate('Price').toLowerCase()}`}
        value={shown}
        editable={!locked}
        onChangeTextValue={type}
        onFocusItem={() => receipt.beginTyping(id, unit, shown)}
        onBlurItem={() => receipt.commit(id, unit)}
        styles={[styles.price, locked && styles.lockedText]}
      />
      {per ? <Text style={styles.per}>{per}</Text> : null}
    </View>
  );
}

export const rejectionColors = {
  rejected: { color: '#B73831', backgroundColor: '#FDECEA' },
  partiallyRejected: { color: colors.warningText, backgroundColor: '#FFF4D9' },
} as const;

const styles = StyleSheet.create({
  priceBox: {
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderColor: colors.grayScale2,
    borderRadius: normalize(4),
  },
  lockedBox: { borderColor: colors.disabledGray, backgroundColor: colors.gray },
  price: {
    flex: 1,
    minWidth: TOUCH_TARGET,
    minHeight: TOUCH_TARGET,
    paddingHorizontal: 6,
    paddingVertical: 0,
    textAlign: 'right',
    ...textBold(14),
  },
  lockedText: { color: colors.grayScale3 },
  per: {
    paddingHorizontal: 6,
    borderLeftWidth: 1,
    borderLeftColor: colors.disabledGray,
    ...textRegular(12, colors.grayScale3),
  },
  rejection: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', marginTop: 4 },
  reason: { flexShrink: 1, textAlign: 'right', fontFamily: FONT_FAMILY.LatoRegular, fontSize: textSize(13) },
  italic: { fontFamily: FONT_FAMILY.LatoItalic },
});
