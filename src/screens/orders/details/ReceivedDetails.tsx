/*
 * Shows what was received and rejected of a line, with a full version for phones and a short one
 * for tablets. The phone version gathers the unit details that exist, sets received and rejected
 * amounts side by side and adds the temperature. Its only state is the text of the notes being
 * read: setting it opens the modal, and null closes it. The tablet version is stateless and covers
 * a single unit, so its caller places one under each unit.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { OrderProduct } from '#/api/orders';
import type { ReceiptItemDetail } from '#/api/receipts';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { IconButton } from '#/components/controls/IconButton';
import { RejectModal } from '#/components/orders/RejectModal';
import { PriceLine } from '#/components/products/ProductCells';
import { images } from '#/foundation/images';
import { colors, normalize, textBold, textRegular } from '#/foundation/theme';
import { titled, translate } from '#/texts';

import { formatQuantity } from './lines';

/** On phones: what was received and rejected of a line, and how cold it was. */
export function ReceivedDetails({ line }: { line: OrderProduct }) {
  // Null means closed. The modal is tested against null and not for truth, so even an empty text
  // counts as open.
  const [rejectNotes, setRejectNotes] = useState<string | null>(null);
  // Removes null and undefined and keeps cases before eaches. A line with only receiptEachDetail
  // gives one entry; with neither, the columns are left out. The order is fixed and there are at
  // most two entries, so the index can serve as key.
  const units = [line.receiptCasesDetail, line.receiptEachDetail].filter((unit) => unit != null);
  // One unit with a rejectedQuantity, 0 included, is enough for the second column, which then
  // lists each unit. With 2 cases rejected and null for eaches it shows 2.00 and 0. Notes of
  // blanks alone get no info button. A temperature of 0 is still shown, since the test is for
  // null.
  return (
    <>
      {units.length > 0 && (
        <View style={styles.columns}>
          <View style={styles.column}>
            {units.map((unit, index) => (
              <Amount
                key={index}
                label={titled('ReceivedQty')}
                quantity={unit.receivedQuantity}
                unit={unit}
              />
            ))}
          </View>
          {units.some((unit) => unit.rejectedQuantity != null) && (
            <View style={[styles.column, styles.rejected]}>
              {units.map((unit, index) => (
                <View key={index}>
                  <Amount label={titled('rejectedQty')} quantity={unit.rejectedQuantity} unit={unit} />
                  <View style={styles.reason}>
                    {Boolean(unit.rejectionReasonName) && (
                      <Text style={styles.text}>{`${titled('rejReason')}: ${unit.rejectionReasonName}`}</Text>
                    )}
                    {Boolean(unit.notes?.trim()) && (
                      <IconButton
                        picture="Info"
                        name={`${line.productDescription ?? ''}, ${unit.unitOfMeasure ?? ''}, ${translate('rejectedNotes')}`}
                        size={18}
                        color={colors.blueShade}
                        onPress={() => setRejectNotes(unit.notes ?? '')}
                      />
                    )}
                  </View>
                </View>
              ))}
            </View>
          )}
        </View>
      )}
      {line.temperatureValue != null && (
        <View style={styles.temperature}>
          <Text style={styles.text}>{translate('temperature')}</Text>
          <Text style={styles.figure}>{`${line.temperatureValue}° ${line.temperatureScale ?? ''}`}</Text>
        </View>
      )}
      {rejectNotes !== null && (
        <RejectModal
          label={translate('rejectedNotes')}
          rejectNotes={rejectNotes}
          onClose={() => setRejectNotes(null)}
        />
      )}
    </>
  );
}

/**
 * The quantity comes apart from the unit because one detail serves two amounts, the received and
 * the rejected.
 */
type AmountProps = { label: string; quantity: number | null | undefined; unit: ReceiptItemDetail };

/**
 * The non-breaking space keeps a number and its unit on the same line. A quantity of 2 with the
 * unit CS reads 2.00 CS, and a missing quantity reads 0.
 */
const Amount = ({ label, quantity, unit }: AmountProps) => (
  <View style={styles.amount}>
    <Text style={styles.text}>
      {`${label}: `}
      <Text style={styles.figure}>{`${formatQuantity(quantity)}\u00a0${unit.unitOfMeasure ?? ''}`}</Text>
    </Text>
    <PriceLine price={unit.formattedReceivedPrice || null} unit={unit.unitOfMeasure} />
  </View>
);

/** On tablets: what was rejected of a unit, and why. */
export function UnitRejection({ unit }: { unit: ReceiptItemDetail | null | undefined }) {
  // The reason name decides whether anything is drawn, not the quantity. A missing unit is
  // accepted as well, so callers can pass a detail without checking it.
  if (!unit?.rejectionReasonName) return null;
  // The number is printed as it comes, without the two decimals used on phones, and its unit
  // follows directly: 2 and CS read 2CS.
  return (
    <View style={styles.rejection}>
      <Text style={styles.text}>
        {`${translate('rejectedQty')}: `}
        <Text
          style={[styles.figure, styles.amber]}
        >{`${unit.rejectedQuantity ?? 0}${unit.receivedUnitOfMeasure ?? ''}`}</Text>
      </Text>
      <View style={styles.reason}>
        <DecorativeImage source={images.Warning} style={styles.warning} />
        <Text style={styles.text}>{unit.rejectionReasonName}</Text>
      </View>
    </View>
  );
}

/**
 * Both columns take equal shares of the width, and a lone received column takes all of it. Text
 * may shrink, so a long reason wraps beside its icon instead of pushing it out of the row.
 */
const styles = StyleSheet.create({
  columns: { flexDirection: 'row', gap: 10 },
  column: { flex: 1, gap: 10 },
  rejected: { paddingLeft: 10, borderLeftWidth: 1, borderLeftColor: colors.rule },
  amount: { gap: 2 },
  text: { flexShrink: 1, ...textRegular(12, colors.grayScale3) },
  figure: textBold(13),
  reason: { flexDirection: 'row', alignItems: 'center' },
  temperature: { flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  rejection: { alignItems: 'flex-end', gap: 2, marginTop: 4 },
  amber: { color: colors.warningText },
  warning: {
    width: normalize(14),
    height: normalize(14),
    marginRight: 5,
    resizeMode: 'contain',
    tintColor: colors.warning,
  },
});
