/*
 * Turns a line and its stage into the texts, badges and numbers that the phone and tablet views
 * share. For the quantity text, stageQuantities picks the numbers for the stage and device,
 * quantitiesText words them, and a label that suits the stage is put in front.
 */
import type { OrderDetailSummary, OrderProduct } from '#/api/orders';
import { quantitiesText } from '#/components/orders/quantitiesText';
import type { Badge } from '#/components/products/ProductCells';
import { timeOf } from '#/foundation/day';
import type { Form } from '#/foundation/device';
import { trimText } from '#/foundation/words';
import type { CartQuantities } from '#/ordering/cartEdits';
import { isInCart } from '#/ordering/productRow';
import { titled, translate } from '#/texts';

import { StageKind, stageQuantities } from './stages';

// What a line says at a stage, on phone and tablet.

export const orderedColor = '#8A477B';

/** "Qty Confirmed: 2 CS and 3 EA"; empty where the stage recorded nothing. */
export function quantityLine(
  line: OrderProduct,
  kind: StageKind,
  form: Form,
  orderedAt: OrderDetailSummary['orderCreatedDate'],
): string {
  const [cases, eaches] = stageQuantities(line, kind, form);
  // Eaches are withheld where the line does not show them: 5 CS and 2 EA then read 5 CS alone.
  const text = quantitiesText(line, cases, line.showEachCartQuantity ? eaches : null);
  if (!text) return '';
  if (kind === 'CONFIRMATION') return `${titled('QTYCAPS')} ${titled('CONFIRMED')}: ${text}`;
  if (kind === 'INVOICED') return `${titled('INVOICED')} ${titled('QTYCAPS')}: ${text}`;
  // Reached by the order stage and by receipts. Without a date the text ends after the quantities.
  const day = timeOf(orderedAt);
  const when = day ? ` ${translate('on')} ${day.format('MM/DD/YYYY')}` : '';
  return `${translate('QTYCAPS')} ${translate('Ordered')} ${text}${when}`;
}

/**
 * Gives none, one or two badges, with the cart badge first. The status appears only at the
 * confirmation stage, shortened by trimText with a limit of 15.
 */
export function badgesOf(line: OrderProduct, kind: StageKind, inCart: CartQuantities): Badge[] {
  const status = kind === 'CONFIRMATION' && line.confirmationProductStatus?.name;
  return [
    ...(isInCart(inCart) ? [{ text: titled('INTHECART') }] : []),
    ...(status ? [{ text: trimText(status, 15), tone: 'plain' } as const] : []),
  ];
}

/** "0", and any other number with two decimals. */
export const formatQuantity = (quantity: number | null | undefined) =>
  quantity ? Number(quantity).toFixed(2) : '0';
