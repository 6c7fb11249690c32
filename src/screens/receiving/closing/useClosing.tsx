import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';

import type { ReviewProduct } from '#/api/receipts';
import type { CloseReceiptDialogResult } from '#/api/receiving';
import { toastFailure } from '#/api/toastFailure';
import { ConfirmBox, useConfirm } from '#/components/layers/Dialog';
import { isTablet } from '#/foundation/device';
import { withTimeout } from '#/foundation/withTimeout';
import { holdsDatabase } from '#/offline/oneTab';
import { flushCounts } from '#/offline/sync/sync';
import { whenOnline } from '#/store/online';
import { countsByWeek } from '#/store/read';
import { closeReceipt } from '#/store/receivingActions';
import { loginInfoOf } from '#/store/signedIn';
import { useAppSelector } from '#/store/store';
import { translate } from '#/texts';

import { operate, receiptKeyOf, sendClose } from '../editor/operations';
import type { Receipt } from '../editor/receipt';
import type { Figures } from '../editor/receiptState';
import { useReceiptState } from '../editor/useReceiptState';
import { CloseReceipt, mayAddToInventory } from './CloseReceipt';
import { getProductsDataForInventory } from './closing';
import { beginClose, confirmFigures, ListControls } from './figures';
import { readReview } from './requests';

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

  const onMarkAsReceived = whenOnline(async (result: CloseReceiptDialogResult, seen: Figures) => {
    setStep(null);
    // Whatever holds the close back, the dialog opens with what was entered.
    const apiData = { ...receiptKeyOf(receipt), inventoryQuantities: [], ...result };
    receipt.setClosing({ apiData, figures: seen });
    const data = result.addInInventory
      ? await operate(receipt, async () => {
          // A count that still waited would replace the sum that the close makes of it.
          if (holdsDatabase()) await withTimeout(flushCounts());
          return readReview(receipt);
        })
      : [];
    if (data?.length) return setStep({ shows: 'prompt', seen, data });
    // Nothing comes between this check and the close: somebody may have counted while the locations were read.
    const figures = data && (await confirmFigures(receipt, seen, confirm));
    if (!figures) return;
    const inventoryQuantities = result.addInInventory
      ? getProductsDataForInventory(figures.lines, new Date())
      : [];
    const request = closeReceipt({ ...apiData, inventoryQuantities });
    await operate(receipt, () => sendClose(receipt, request, 'theorderreceipthasbeenclosed'));
  }, 'noInternet');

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
