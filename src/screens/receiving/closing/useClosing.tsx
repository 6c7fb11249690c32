import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';

import type { ReviewProduct } from '#/api/receipts';
import type { CloseReceiptDialogResult } from '#/api/receiving';
import { toastFailure } from '#/api/toastFailure';
import { ConfirmBox, useConfirm } from '#/components/layers/Dialog';
import { isTablet } from '#/foundation/device';
import { whenOnline } from '#/store/online';
import { countsByWeek } from '#/store/read';
import { loginInfoOf } from '#/store/signedIn';
import { useAppSelector } from '#/store/store';
import { translate } from '#/texts';

import { operate, receiptKeyOf } from '../editor/operations';
import type { Receipt } from '../editor/receipt';
import type { Figures } from '../editor/receiptState';
import { useReceiptState } from '../editor/useReceiptState';
import { CloseReceipt, mayAddToInventory } from './CloseReceipt';
import { getProductsDataForInventory } from './closing';
import { beginClose, confirmFigures, ListControls } from './figures';
import { readReview, sendReceiptClose } from './requests';

/** `seen`: the figures that the user has seen or confirmed. */
type Step = { seen: Figures } & ({ shows: 'dialog' } | { shows: 'prompt'; data: ReviewProduct[] });

/**
 * Runs the steps from the editor's close button to the close, or to the review that sends it. `element` holds the
 * dialogs.
 */
export function useClosing(receipt: Receipt, list: ListControls) {
  const navigation = useNavigation();
  const isFiscalEnabled = useAppSelector(countsByWeek);
  const [step, setStep] = useState<Step | null>(null);
  const confirm = useConfirm();

  const onPressMarkAsReceived = () =>
    operate(receipt, async () => {
      const [seen, weeks] = await Promise.all([
        beginClose(receipt, list),
        // Again, since a week can be closed while the receipt is filled in.
        isFiscalEnabled && mayAddToInventory() && receipt.readWeeks(),
      ]);
      if (!seen) return;
      if (weeks === null) toastFailure();
      setStep({ shows: 'dialog', seen });
    });

  async function onMarkAsReceived(
    result: CloseReceiptDialogResult,
    seen: Figures,
    needsLocations = result.addInInventory,
  ) {
    // Whatever holds the close back, the dialog opens with what was entered.
    const apiData = { ...receiptKeyOf(receipt), inventoryQuantities: [], ...result };
    receipt.setClosing({ apiData, figures: seen });
    const figures = await confirmFigures(receipt, seen, {
      confirm,
      onNotReceived(line) {
        setStep(null);
        if (line) void list.showLine(line);
      },
    });
    if (!figures) return;
    const inventoryQuantities = result.addInInventory
      ? getProductsDataForInventory(figures.lines, new Date())
      : [];
    const body = { ...apiData, inventoryQuantities };
    receipt.setClosing({ apiData: body, figures });
    setStep(null);
    if (!needsLocations)
      return void operate(receipt, () => sendReceiptClose(receipt, body, 'theorderreceipthasbeenclosed'));
    const data = await operate(receipt, () => readReview(receipt));
    if (data?.length) setStep({ shows: 'prompt', seen: figures, data });
    // Somebody may have counted while the locations were read: nothing comes between the last check and the close.
    else if (data) await onMarkAsReceived(result, figures, false);
  }

  function reviewItems(data: ReviewProduct[]) {
    setStep(null);
    navigation.navigate(isTablet ? 'TabQuantityReview' : 'QuantityReview', {
      receiptId: receipt.receiptId,
      data,
    });
  }

  const header = useReceiptState(receipt, (state) => state.header);
  const weeks = useReceiptState(receipt, (state) => state.weeks);
  const closing = useReceiptState(receipt, (state) => state.closing);
  const element =
    step?.shows === 'dialog' ? (
      <CloseReceipt
        invoiceNumber={header?.invoiceNumbers ?? ''}
        receivedBy={loginInfoOf()?.fullName ?? ''}
        isFiscalEnabled={isFiscalEnabled}
        fiscalWeekData={weeks}
        orderId={receipt.orderId}
        closeReceiptDataToSend={closing?.apiData}
        onPressDone={(result) => void onMarkAsReceived(result, step.seen)}
        onPressCross={() => {
          receipt.setClosing(null);
          setStep(null);
        }}
      />
    ) : (
      step && (
        <ConfirmBox
          label={translate(isTablet ? 'itemsInMultipleLocation' : 'itemsInMultipleLoc')}
          message={translate('multipleItemsInLocReviewMsg')}
          noBtnText="CANCELCAPS"
          yesBtnText="reviewItems"
          onPressNo={() => setStep({ shows: 'dialog', seen: step.seen })}
          onPressYes={whenOnline(() => reviewItems(step.data), 'noInternet')}
        />
      )
    );
  return { onPressMarkAsReceived, element };
}
