import { useConfirm } from '#/components/layers/Dialog';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import type { Line } from '../editor/lines';
import { operate } from '../editor/operations';
import type { Receipt } from '../editor/receipt';
import { changesSince } from './closing';

/**
 * Returns a function that reads the lines again before a close. Where somebody has changed them since the user has seen
 * them, it asks. It gives the lines that the user has confirmed, or null.
 */
export function useConfirmLines() {
  const confirm = useConfirm();

  return async function confirmLines(
    receipt: Receipt,
    seen: readonly Line[],
  ): Promise<readonly Line[] | null> {
    const isRead = await operate(receipt, async () => {
      await receipt.reload({ totals: true });
      return receipt.isOpen() && receipt.state.get().status === 'loaded';
    });
    if (!isRead) return null;
    const { lines } = receipt.state.get();
    const changes = changesSince(seen, lines);
    if (changes.length === 0) return seen;
    const isConfirmed = await confirm({
      label: translate('closeReceipt'),
      message: [a11yLabel('receiptHasChanged'), ...changes, '', translate('closeReceiptMessage')].join('\n'),
    });
    return isConfirmed ? confirmLines(receipt, lines) : null;
  };
}
