import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';

import type { ReviewProduct } from '#/api/receipts';
import type { CloseReceiptDialogResult } from '#/api/receiving';
import { toastFailure } from '#/api/toastFailure';
import { ConfirmBox } from '#/components/layers/Dialog';
import { isTablet } from '#/foundation/device';
import { whenOnline } from '#/store/online';
import { countsByWeek } from '#/store/read';
import { loginInfoOf } from '#/store/signedIn';
import { useAppSelector } from '#/store/store';
import { translate } from '#/texts';

import { isReceived, Line } from '../editor/lines';
import { operate, receiptKeyOf } from '../editor/operations';
import type { Receipt } from '../editor/receipt';
import { useReceiptState } from '../editor/useReceiptState';
import { CloseReceipt, mayAddToInventory } from './CloseReceipt';
import { getProductsDataForInventory } from './closing';
import { readReview, sendReceiptClose } from './requests';
import { useConfirmLines } from './useConfirmLines';

/** How the close changes the editor's search. */
export type ListControls = { clearSearch: () => Promise<void>; showLine: (line: Line) => Promise<void> };

type Step = { lines: readonly Line[] } & ({ shows: 'dialog' } | { shows: 'prompt'; data: ReviewProduct[] });

/**
 * Runs the steps from the editor's close button to the close, or to the review that sends it. `element` holds the
 * dialogs.
 */
export function useClosing(receipt: Receipt, list: ListControls) {
  const navigation = useNavigation();
  const isFiscalEnabled = useAppSelector(countsByWeek);
  const [step, setStep] = useState<Step | null>(null);
  const confirmLines = useConfirmLines();

  const onPressMarkAsReceived = () =>
    operate(receipt, async () => {
      if (!(await receipt.flush())) return;
      const [weeks] = await Promise.all([
        // Again, since a week can be closed while the receipt is filled in.
        isFiscalEnabled && mayAddToInventory() && receipt.readWeeks(),
        // Without the header an order's own invoice number could be typed over.
        receipt.readHeader(),
        // A search or a scan may have left only some of the lines.
        list.clearSearch(),
      ]);
      const { lines, status } = receipt.state.get();
      if (!receipt.isOpen() || status !== 'loaded' || lines.length === 0) return;
      const notReceived = lines.find((line) => !isReceived(line));
      if (notReceived) return list.showLine(notReceived);
      if (weeks === null) toastFailure();
      setStep({ shows: 'dialog', lines });
    });

  async function onMarkAsReceived(result: CloseReceiptDialogResult, seen: readonly Line[]) {
    const lines = await confirmLines(receipt, seen);
    if (!lines) return;
    const inventoryQuantities = result.addInInventory ? getProductsDataForInventory(lines, new Date()) : [];
    const apiData = { ...receiptKeyOf(receipt), inventoryQuantities, ...result };
    receipt.setClosing({ apiData, receiptProducts: lines });
    setStep(null);
    await operate(receipt, async () => {
      const data = result.addInInventory ? await readReview(receipt) : [];
      if (data?.length) setStep({ shows: 'prompt', lines, data });
      else if (data) await sendReceiptClose(receipt, apiData, 'theorderreceipthasbeenclosed');
    });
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
        onPressDone={(result) => void onMarkAsReceived(result, step.lines)}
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
          onPressNo={() => setStep({ shows: 'dialog', lines: step.lines })}
          onPressYes={whenOnline(() => reviewItems(step.data), 'noInternet')}
        />
      )
    );
  return { onPressMarkAsReceived, element };
}
