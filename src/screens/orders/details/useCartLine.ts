import type { OrderDetailSummary } from '#/api/orders';
import type { RejectionImage } from '#/api/receipts';
import type { Quantity } from '#/foundation/quantity';
import { editCart, useCartQuantities, withEdits } from '#/ordering/cartWrites';
import { canBeOrdered, UnitKind } from '#/ordering/productRow';
import { useIsOnline } from '#/store/online';

import { offersReorder, StageKind } from './stages';
import type { Line } from './useOrderDetails';

export type LineProps = {
  line: Line;
  /** Its place on the screen. */
  row: number;
  kind: StageKind;
  /** When the lines were requested. */
  askedAt: number;
  orderedAt: OrderDetailSummary['orderCreatedDate'];
  onReorder: (line: Line) => void;
  onImages: (images: readonly RejectionImage[]) => void;
};

/** The counters of a line hold what is in the cart, not what was ordered. An edit renders this line alone. */
export function useCartLine({ line, kind, askedAt }: LineProps) {
  const inCart = useCartQuantities(line, askedAt);
  const isConnected = useIsOnline();

  function setQuantity(unit: UnitKind, quantity: Quantity): boolean {
    // The other unit may have been changed since the last render.
    const [now] = withEdits([line], askedAt);
    return editCart('orderLine', line, {
      caseQuantity: unit === 'cs' ? quantity : now?.cartCaseQuantity,
      eachQuantity: unit === 'ea' ? quantity : now?.cartEachQuantity,
    });
  }

  return { inCart, setQuantity, locked: !isConnected || !canBeOrdered(line) || !offersReorder(kind) };
}
