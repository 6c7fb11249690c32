/*
 * Draws one line of an order on tablets by filling the slots of TabOrderLine. For a receipt the
 * children are locked units with received figures, each followed by its rejection; at other stages
 * they are counters bound to the cart through useCartLine. Reordering and opening images are
 * passed up to the screen's callbacks, and no state is kept here.
 */
import { StyleSheet } from 'react-native';

import type { ReceiptItemDetail } from '#/api/receipts';
import { TextLink } from '#/components/controls/TextLink';
import { openProductDetails } from '#/components/navigation';
import { TabOrderLine, TabOrderUnit } from '#/components/orders/TabOrderLine';
import { AddItemNote } from '#/components/products/AddItemNote';
import { isInCart, UnitKind } from '#/ordering/productRow';
import { whenOnline } from '#/store/online';
import { translate } from '#/texts';

import { ImagesLink } from './ImagesLink';
import { badgesOf, orderedColor, quantityLine } from './lines';
import { UnitRejection } from './ReceivedDetails';
import { offersReorder } from './stages';
import { LineProps, useCartLine } from './useCartLine';

/** A line of an earlier order on tablets. */
export function TabHistoryLine(props: LineProps) {
  const { line, row, kind, orderedAt, onReorder, onImages } = props;
  const { inCart, setQuantity, locked } = useCartLine(props);
  const name = line.productDescription ?? '';
  // Built for each line, but handed on only when productId is not 0. The opening goes through
  // whenOnline, unlike the cart setters below.
  const open = whenOnline(() =>
    openProductDetails({ data: line, headerData: [translate('orderDetails'), translate('ProductDetails')] }),
  );
  // The trash flag is worked out from the cart quantities of the whole line, so both counters get
  // the same value even if only one unit has a quantity.
  const unit = { line, row, locked, showTrash: isInCart(inCart) };
  // At a receipt the cs unit is drawn even without a detail, while the ea unit needs both
  // showEachCartQuantity and a detail. Each rejection stands directly after its own unit, because
  // it does not name the product or the counter it belongs to. The reorder link stays visible for
  // a line that is not orderable, but disabled.
  return (
    <TabOrderLine
      line={line}
      badges={badgesOf(line, kind, inCart)}
      onOpen={line.productId === 0 ? undefined : open}
      stackFacts={kind === 'RECEIPT'}
      quantityLine={quantityLine(line, kind, 'tablet', orderedAt)}
      quantityColor={kind === 'ORDER' ? orderedColor : undefined}
      underPicture={
        offersReorder(kind) && (
          <TextLink
            text={translate('ReOrder')}
            name={`${name}, ${translate('ReOrder')}`}
            disabled={!line.orderable}
            onPress={() => onReorder(line)}
            style={styles.reorder}
          />
        )
      }
      underFacts={
        <>
          {kind === 'RECEIPT' && line.receiptItemRejectionImages && (
            <ImagesLink of={name} images={line.receiptItemRejectionImages} onPress={onImages} />
          )}
          {Boolean(line.previousOrderItemNote) && <AddItemNote data={line.previousOrderItemNote} disable />}
        </>
      }
    >
      {kind === 'RECEIPT' ? (
        <>
          <ReceivedUnit line={line} row={row} unit="cs" detail={line.receiptCasesDetail} />
          <UnitRejection unit={line.receiptCasesDetail} />
          {line.showEachCartQuantity && line.receiptEachDetail && (
            <ReceivedUnit line={line} row={row} unit="ea" detail={line.receiptEachDetail} />
          )}
          <UnitRejection unit={line.receiptEachDetail} />
        </>
      ) : (
        <>
          <TabOrderUnit
            {...unit}
            unit="cs"
            value={inCart.caseQuantity}
            onChange={(value) => setQuantity('cs', value)}
          />
          {line.showEachCartQuantity && (
            <TabOrderUnit
              {...unit}
              unit="ea"
              value={inCart.eachQuantity}
              onChange={(value) => setQuantity('ea', value)}
            />
          )}
        </>
      )}
    </TabOrderLine>
  );
}

type ReceivedUnitProps = Pick<LineProps, 'line' | 'row'> & {
  unit: UnitKind;
  detail: ReceiptItemDetail | null | undefined;
};

/** Holds what was received, at the bare received price. It has no way into the cart. */
function ReceivedUnit({ line, row, unit, detail }: ReceivedUnitProps) {
  // Undefined when there is no detail; the unit is then drawn without a price.
  const price = detail?.receivedPrice;
  // Separates a real price of 0 from a missing one. A receivedPrice of 0 is shown as 0 if the line
  // has a formatted price for this unit, and becomes null if it has none. Other prices, such as
  // 12.5, do not depend on this test.
  const isListed = (unit === 'cs' ? line.formattedCasePrice : line.formattedEachPrice) != null;
  // No change handler is passed, and locked goes with that. Any rejected quantity other than 0
  // sets the warning mark; 0 and a missing value leave it off.
  return (
    <TabOrderUnit
      {...{ line, row, unit }}
      locked
      hideTotal
      value={detail?.receivedQuantity}
      price={price || (price === 0 && isListed) ? String(price) : null}
      mark={detail?.rejectedQuantity ? 'warning' : undefined}
    />
  );
}

const styles = StyleSheet.create({ reorder: { marginBottom: -8, paddingHorizontal: 0 } });
