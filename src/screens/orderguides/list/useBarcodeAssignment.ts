/*
 * Runs the last step of giving an unknown barcode to a product: it holds the picked row, sends the
 * assignment and then updates the list or returns to the receipt. A row tap calls `pick`, the
 * confirm button calls `assign`, and `fromScreen` decides between `associate` and `addToReceipt`.
 * The list itself belongs to the host, which is asked to show the code and the product. A failed
 * request leaves the pick in place, so the user can confirm again.
 */
import { StackActions, useNavigation } from '@react-navigation/native';
import { useState } from 'react';

import type { BarCodeMapping, CatalogProduct } from '#/api/products';
import { toastFailure } from '#/api/toastFailure';
import { toastLater } from '#/components/lists/listMessages';
import type { ProductListParams } from '#/components/navigation';
import { useBusy } from '#/components/useBusy';
import { StringConstant } from '#/foundation/codes';
import { isTablet } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { saveAssignedBarcode } from '#/ordering/barcodes';
import { rowKey } from '#/ordering/productRow';
import { callManualSync } from '#/store/inventoryActions';
import { whenOnline } from '#/store/online';
import { associateBarCode } from '#/store/orderGuideActions';
import { addProducts } from '#/store/receivingActions';
import { unitIdOf } from '#/store/signedIn';
import { store } from '#/store/store';
import { useRequest } from '#/store/useRequest';
import { translate } from '#/texts';

type Host = {
  /** The loaded rows. */
  rows: readonly CatalogProduct[];
  /** Puts the code into the search box, without a search. */
  showCode: (code: string) => void;
  /** Lists the product that the code now belongs to. */
  showProduct: (sku: string) => Promise<unknown>;
};

/**
 * Assigns a barcode that found nothing to the product that the user picks; from a receipt, that product is added too.
 */
export function useBarcodeAssignment({ barcode, fromScreen, recevingData }: ProductListParams, host: Host) {
  const screen = useNavigation();
  const run = useRequest();
  const [isAssigned, setAssigned] = useState(false);
  const [chosen, pick] = useState<CatalogProduct | null>(null);
  /** A newer search may have taken it off the list: what nobody sees gets no barcode. */
  const picked = (chosen && host.rows.find((row) => rowKey(row) === rowKey(chosen))) ?? null;
  const assigning = useBusy();

  async function associate(mapping: BarCodeMapping) {
    const answer = await run('assign', associateBarCode(mapping));
    if (!answer?.ok) return fail(answer);
    await saveAssignedBarcode(mapping.barCode, mapping.sku);
    // The route keeps its `barcode`, so this flag is what ends the assigning mode and turns the
    // screen back into a normal list.
    setAssigned(true);
    pick(null);
    host.showCode(mapping.barCode);
    // Not awaited: `assigning` covers the assignment only, and the list reports its own loading.
    void host.showProduct(mapping.sku);
    store.dispatch(callManualSync(true));
    toastLater('barcodeHasBeenAssignedToItem');
  }

  async function addToReceipt(row: CatalogProduct, barCodeToMap: BarCodeMapping) {
    // One case is added. The each quantity is 0 for a product with a `splitMinimum` and null for
    // one without.
    const product = {
      productId: row.productId,
      unitOfMeasure: row.unitOfMeasure,
      splitUnitOfMeasure: row.splitUnitOfMeasure,
      caseQuantity: 1,
      eachQuantity: row.splitMinimum ? 0 : null,
    };
    // A single request both adds the product and maps the barcode, so the answer has to be read
    // for each of the two results.
    const answer = await run(
      'assign',
      addProducts({
        unitId: barCodeToMap.unitId,
        receiptId: recevingData?.receiptId ?? 0,
        products: [product],
        barCodeToMap,
        skipAlreadyExistingProducts: true,
      }),
    );
    if (!answer?.ok) return fail(answer);
    const wasOnReceipt = Boolean(answer.data.productIdError?.length);
    // Three outcomes follow. With the barcode assigned, the user goes back to the receipt, whether
    // or not the product was new there. With no assignment but the product already on the receipt,
    // the list stays open with the pick cleared. With neither, it counts as a failure.
    if (answer.data.barCodeAssigned) {
      const params = { receiptMainData: recevingData, assignedBarcode: barCodeToMap.barCode };
      // `merge` keeps the other params of the receipt screen that is already in the stack.
      screen.dispatch(
        StackActions.popTo(isTablet ? 'TabCreateReceipt' : 'CreateReceipt', params, { merge: true }),
      );
      return toastLater(wasOnReceipt ? 'barCodeAssignedItemAlreadyExist' : 'barCodeAssigineAndAddToReceipt');
    }
    if (!wasOnReceipt) return fail(answer);
    pick(null);
    host.showCode(barCodeToMap.barCode);
    toast.success(translate('itemAlreadyExist'));
  }

  const assign = whenOnline(async () => {
    const unitId = unitIdOf();
    // Without a picked row, a barcode or a unit, confirming does nothing.
    if (!picked || barcode === undefined || unitId === null) return;
    const mapping = {
      unitId,
      distributorOrganizationId: picked.distributorOrganizationId ?? 0,
      sku: picked.sku ?? '',
      barCode: barcode,
    };
    await assigning.run(() =>
      fromScreen === StringConstant.Receiving ? addToReceipt(picked, mapping) : associate(mapping),
    );
  });

  // On the receipt path `isAssigned` stays false, so a list that remains open after
  // `itemAlreadyExist` still lets the user pick another product.
  return {
    isAssigning: barcode !== undefined && !isAssigned,
    picked,
    pick,
    assign: () => void assign(),
    busy: assigning.busy,
  };
}

/** Null: the list has unmounted. */
function fail(answer: unknown): void {
  if (answer !== null) toastFailure();
}
