import type { DeliveryMethod, OrderValidationResult } from '#/api/checkout';

import { Account, unitIds } from '../demo';
import { totalOf } from './cart';
import { daysFromNow, isoText, money } from './format';
import type { CartLine, Visit } from './site';

// What a distributor offers at the checkout, and what it finds wrong with an order.

/** No notes, no PO number, one method, and a stock check that is never possible. */
export const hasBareForm = ({ range }: Account) => range === 'produce';

const methods: DeliveryMethod[] = [
  { organizationDeliveryMethodId: 1, localizedDeliveryMethodName: 'Delivery', allowDateSelectionFlag: false },
  { organizationDeliveryMethodId: 2, localizedDeliveryMethodName: 'Pickup', allowDateSelectionFlag: true },
];
export const methodsOf = (account: Account) => (hasBareForm(account) ? methods.slice(0, 1) : methods);

export const leadDays = 2;
export const dateIn = (days: number) => `${isoText(daysFromNow(days)).slice(0, 10)}T00:00:00`;
export const offeredDates = () => [0, 2, 5, 7].map((days) => dateIn(leadDays + days));

const approvalLimit = 1500;
const kioskMinimum = 150;

export const needsApproval = (lines: readonly CartLine[]) => totalOf(lines) > approvalLimit;

export const approvalReasons = ['Select a reason', 'Special event', 'Stocking up', 'Other'].map(
  (approvalReason, approvalReasonId) => ({ approvalReasonId, approvalReason }),
);

export type Checks = { stock: boolean; budgets: boolean };
type Finding = Omit<OrderValidationResult, 'sessionId'>;

export const isError = ({ orderValidationMessageType }: Finding) => orderValidationMessageType !== 'WARNING';

export function findingsOf(visit: Visit, lines: readonly CartLine[], checks: Checks): Finding[] {
  const found: Finding[] = [];
  const add = (kind: 'ERROR' | 'WARNING', type: string, message: string, more?: Partial<Finding>) =>
    found.push({
      orderValidationMessageType: kind,
      orderValidationResultType: type,
      message,
      problemProductIds: [],
      resolvable: true,
      ...more,
    });

  if (visit.site.unit.id === unitIds.kiosk && totalOf(lines) < kioskMinimum)
    add('ERROR', 'MINIMUM_ORDER', `The minimum order is ${money(visit, kioskMinimum)}.`);
  if (checks.budgets && lines.some(({ product }) => product.overBudget))
    add('WARNING', 'BUDGET_EXCEEDED', 'The budget "Disposables" is overspent.');

  for (const { product, cases, note } of lines) {
    const { lowStock } = product;
    const named = { problemProductIds: [product.id] };
    if (checks.stock && lowStock && cases > lowStock.cases)
      add('ERROR', 'INSUFFICIENT_QUANTITY_ON_HAND_WEB', 'The distributor has too few of this item.', {
        ...named,
        qohProducts: [
          {
            productSku: product.sku,
            distributorInventoryCaseQuantity: lowStock.cases,
            distributorInventoryEachQuantity: 0,
            distributorInventoryFutureCaseQuantity: lowStock.laterCases,
            distributorInventoryFutureEachQuantity: 0,
            distributorInventoryFutureCaseDate: dateIn(lowStock.inDays),
          },
        ],
      });
    if (product.needsNote && !note)
      add(
        'ERROR',
        'ITEM_NOTES_VALIDATION_FOR_CATCH_WEIGHT_ITEM',
        'Add a note with the weight that you need.',
        named,
      );
    if (product.runningOut)
      add('WARNING', 'LIMITED_SUPPLY', 'This item is running out and may come short.', named);
  }
  return found;
}
