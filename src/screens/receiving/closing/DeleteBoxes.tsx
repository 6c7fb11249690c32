import { ConfirmBox } from '#/components/layers/Dialog';
import { toast } from '#/foundation/messages';
import { deleteItem, deleteReceipt } from '#/store/receivingActions';
import { translate } from '#/texts';

import { itemsOf, Line, lineKey } from '../editor/lines';
import { operate, send } from '../editor/operations';
import type { Receipt } from '../editor/receipt';

type BoxProps = { receipt: Receipt; onClose: () => void };

export function DeleteReceiptBox({ receipt, onClose }: BoxProps) {
  const { unitId, receiptId } = receipt;
  async function remove() {
    onClose();
    if (await send(receipt, deleteReceipt({ unitId, receiptId }))) receipt.end('receiptHasBeenDeleted');
  }
  const warning = `${translate('DeleteReceiptMessage')}\n${translate('ThisActionCannotBeUndone')}`;
  return (
    <ConfirmBox
      label={translate('DeleteReceipt')}
      message={`${warning}\n\n${translate('areYouSureYouWouldLikeToContinue')}`}
      onPressNo={onClose}
      onPressYes={() => void operate(receipt, remove)}
    />
  );
}

export function DeleteItemBox({ receipt, line, onClose }: BoxProps & { line: Line }) {
  const { unitId, receiptId } = receipt;
  async function deleteReceiptItem() {
    onClose();
    const receiptItemIds = itemsOf(line).map(({ receiptItemId }) => receiptItemId);
    if (!(await send(receipt, deleteItem({ unitId, receiptId, receiptItemIds })))) return;
    receipt.drop(lineKey(line));
    toast.success(translate('theItemHasBeenDeleted'));
    await receipt.reload({ totals: true });
  }
  return (
    <ConfirmBox
      label={translate('DeleteItem')}
      message={translate('areYouSureYouWantToDelete')}
      boldText={line.productName ?? undefined}
      onPressNo={onClose}
      onPressYes={() => void operate(receipt, deleteReceiptItem)}
    />
  );
}
