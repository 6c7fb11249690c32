import { toast } from '#/foundation/messages';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { isReceived, Line } from '../editor/lines';
import { operate } from '../editor/operations';
import type { Receipt } from '../editor/receipt';
import type { Figures } from '../editor/receiptState';
import { changesSince, figuresOf } from './closing';

// A close makes final what its user has seen on the screen, or has confirmed, whoever else works on the receipt.

/** How the close changes the editor's search. */
export type ListControls = { clearSearch: () => Promise<void>; showLine: (line: Line) => Promise<void> };

/**
 * At the press on the close button: saves what is pending, and reads the receipt again. Gives the figures that stood on
 * the screen, or stand there now where a search had hidden some; null when the receipt can't be closed now.
 */
export async function beginClose(receipt: Receipt, list: ListControls): Promise<Figures | null> {
  const { query, status: statusBefore } = receipt.state.get();
  const seen = query.text === '' && statusBefore === 'loaded' && receipt.figures();
  if (!(await receipt.flush())) return null;
  // Without the header an order's own invoice number could be typed over; a search may have left only some of the lines.
  await Promise.all([receipt.readHeader(), list.clearSearch()]);
  const { lines, status } = receipt.state.get();
  if (!receipt.isOpen() || status !== 'loaded' || lines.length === 0) return null;
  const notReceived = lines.find((line) => !isReceived(line));
  if (notReceived) await list.showLine(notReceived);
  return notReceived ? null : seen || receipt.figures();
}

/**
 * Reads the figures again before a close. Where somebody has changed them since the user has seen them, it asks. Gives
 * them as they are confirmed, or null.
 */
export async function confirmFigures(
  receipt: Receipt,
  seen: Figures,
  confirm: (question: { label: string; message: string }) => Promise<boolean>,
): Promise<Figures | null> {
  const now = await operate(receipt, receipt.readFigures);
  if (!now) return null;
  const changes = changesSince(seen, now);
  const notReceived = now.lines.find((line) => !isReceived(line));
  if (notReceived || now.lines.length === 0) {
    const news = notReceived ? figuresOf(notReceived) : changes[0];
    toast.error(`${a11yLabel('receiptHasChanged')}\n${news}`);
    return null;
  }
  if (changes.length === 0) return now;
  const message = [a11yLabel('receiptHasChanged'), ...changes, '', translate('closeReceiptMessage')].join(
    '\n',
  );
  const isConfirmed = await confirm({ label: translate('closeReceipt'), message });
  return isConfirmed ? confirmFigures(receipt, now, confirm) : null;
}
