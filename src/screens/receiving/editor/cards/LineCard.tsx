import { memo, useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { TextLink } from '#/components/controls/TextLink';
import { IconButton } from '#/components/controls/IconButton';
import { openProductDetails } from '#/components/navigation';
import { ProductPicture, ProductRow } from '#/components/products/ProductCells';
import { isTablet } from '#/foundation/device';
import { colors, FONT_FAMILY, normalize, textSize } from '#/foundation/theme';
import { marksOf } from '#/ordering/productRow';
import { useRights } from '#/session/rights';
import { titled, translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { ReceivedLabel } from '../../productPieces';
import { documentQuantities, getPopupOptions, Line, lineKey } from '../lines';
import type { Receipt } from '../receipt';
import type { CardActions } from '../useReceiptActions';
import { useReceiptState } from '../useReceiptState';
import { ItemCounter, rejectionColors } from './ItemCounter';
import { LineFacts } from './LineFacts';
import { Temperature } from './Temperature';

type LineCardProps = CardActions & { receipt: Receipt; id: string };

/** One line of the receipt, which it subscribes to by itself: an edit renders neither the list nor another card. */
export const LineCard = memo(function LineCard({ receipt, id, ...actions }: LineCardProps) {
  const line = useReceiptState(receipt, (state) => state.lines.find((other) => lineKey(other) === id));
  // A card that scrolls far away is removed without a blur.
  useEffect(() => () => receipt.commitLine(id), [receipt, id]);
  return line ? <Card {...actions} receipt={receipt} line={line} /> : null;
});

type CardProps = CardActions & { receipt: Receipt; line: Line };

function Card({ receipt, line, openMenu, onPressAction, showNotes }: CardProps) {
  const mayManage = useRights()('MANAGE_RECEIPTS');
  const id = lineKey(line);
  const name = line.productName ?? '';
  const rejection = line.completeRejected ? 'rejected' : line.partiallyRejected ? 'partiallyRejected' : null;
  const tone = rejection === 'rejected' ? 'error' : 'warning';
  const counter = { receipt, id, name, line, mayManage, showNotes };

  function openDetails() {
    receipt.commitTyped();
    const trail = isTablet && { headerData: [translate('createReceipt'), translate('ProductDetails')] };
    openProductDetails({ data: line, ...trail });
  }

  return (
    <View style={isTablet ? styles.box : styles.card}>
      {rejection && !isTablet && (
        <Text style={[styles.label, rejectionColors[rejection]]}>{translate(rejection).toUpperCase()}</Text>
      )}
      <ProductRow
        picture={
          <ProductPicture
            uri={line.productImageUrl}
            badges={rejection && isTablet ? [{ text: translate(rejection), tone }] : undefined}
            onPress={openDetails}
          />
        }
        facts={
          <View style={styles.besideMenu}>
            <View style={styles.facts}>
              <Facts receipt={receipt} line={line} onPress={openDetails} />
            </View>
            {mayManage && !isTablet && (
              <IconButton
                picture="HorizontalDots"
                name={`${name}, ${a11yLabel('more').toLowerCase()}`}
                size={18}
                color={null}
                onPress={() => openMenu(line)}
              />
            )}
          </View>
        }
        quantitiesWidth={textSize(330)}
        quantities={
          <>
            <ReceivedLabel />
            {line.caseDetail && <ItemCounter {...counter} unit="cs" item={line.caseDetail} />}
            {line.eachDetail && line.showEachCartQuantity ? (
              <ItemCounter {...counter} unit="ea" item={line.eachDetail} />
            ) : null}
            <Temperature
              {...{ receipt, id, name }}
              value={line.temperatureValue}
              scale={line.temperatureScale}
              maximumQuantityCharacters={line.maximumQuantityCharacters}
            />
          </>
        }
      />
      {mayManage && isTablet && (
        <View style={styles.links}>
          {getPopupOptions(line, 'tablet').map((action) => (
            <TextLink
              key={action}
              text={translate(action)}
              name={`${name}, ${translate(action)}`}
              onPress={() => onPressAction(action, line)}
            />
          ))}
        </View>
      )}
    </View>
  );
}

function Facts({ receipt, line, onPress }: { receipt: Receipt; line: Line; onPress: () => void }) {
  const quantities = documentQuantities(line);
  const ordered = isTablet ? titled('OrderedQTY') : translate('qtyOrderd');
  const document = receipt.orderId ? ordered : receipt.invoiceId ? translate('InvoicedQty') : null;
  return (
    <LineFacts
      line={line}
      ordered={document && quantities ? `${document}: ${quantities}` : ''}
      withPictures={isTablet}
      marks={marksOf(line)}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({
  card: { marginHorizontal: 16, borderTopWidth: 1, borderTopColor: colors.borderGray },
  box: {
    marginHorizontal: 15,
    marginBottom: 15,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderColor: colors.borderGray,
    borderRadius: normalize(8),
  },
  label: {
    alignSelf: 'flex-start',
    marginTop: 12,
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderRadius: normalize(4),
    overflow: 'hidden',
    fontFamily: FONT_FAMILY.LatoBold,
    fontSize: textSize(11),
  },
  besideMenu: { flexDirection: 'row', alignItems: 'flex-start' },
  facts: { flex: 1 },
  links: { flexDirection: 'row', flexWrap: 'wrap', borderTopWidth: 1, borderTopColor: colors.grayScale1 },
});
