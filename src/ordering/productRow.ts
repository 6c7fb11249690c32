import type { ProductAttribute, ProductRebate, ProductStatus } from '#/api/products';
import { StringConstant } from '#/foundation/codes';
import { Day, utcTimeOf } from '#/foundation/day';
import { numberOf } from '#/foundation/quantity';
import { currencyFormat } from '#/session/prices';
import { titled, translate } from '#/texts';

import type { CartLineKey, CartQuantities } from './cartEdits';
import { getProductRebate } from './rebate';

// What a product row says, in the lists of every feature.

export type UnitKind = 'cs' | 'ea';
type Units = { unitOfMeasure?: string | null; splitUnitOfMeasure?: string | null };

export const unitLabel = (row: Units, unit: UnitKind): string =>
  (unit === 'cs' ? row.unitOfMeasure : row.splitUnitOfMeasure) ?? '';

/** The units that have a counter. */
export const unitsOf = (row: { showEachCartQuantity?: boolean | null }): readonly UnitKind[] =>
  row.showEachCartQuantity ? ['cs', 'ea'] : ['cs'];

/** Product and account together name a row: a search lists a product once for each account. */
export const rowKey = (row: CartLineKey) => `${row.productId} ${row.accountId ?? 0}`;

/** What a screen reader calls a control of one product among many. */
export const nameFor = ({ productDescription }: { productDescription?: string | null }, control: string) =>
  `${productDescription ?? ''}, ${control}`;

export const isInCart = ({ caseQuantity, eachQuantity }: CartQuantities): boolean =>
  numberOf(caseQuantity) > 0 || numberOf(eachQuantity) > 0;

export const canBeOrdered = (row: { orderable?: boolean | null; disableCartQuantity?: boolean | null }) =>
  Boolean(row.orderable) && !row.disableCartQuantity;

type Marked = {
  catalogProductStatus?: ProductStatus | null;
  productAttributeList?: readonly ProductAttribute[] | null;
};

/**
 * The catalog status, the active attributes, and the order guide status where the product is offered: each picture once.
 */
export function marksOf(row: Marked, orderGuideStatus?: ProductStatus | null) {
  const ofStatus = (status: ProductStatus | null | undefined) =>
    status?.isVisible ? [{ uri: status.productStatusImage, name: status.toolTip }] : [];
  const attributes = (row.productAttributeList ?? [])
    .filter(({ isActive }) => isActive)
    .map(({ attributeImage, toolTip }) => ({ uri: attributeImage, name: toolTip }));
  const all = [...ofStatus(row.catalogProductStatus), ...attributes, ...ofStatus(orderGuideStatus)];
  return all.flatMap(({ uri, name }, index) =>
    uri && all.findIndex((mark) => mark.uri === uri) === index ? [{ uri, name }] : [],
  );
}

type Offered = { replacedOnOrderGuide?: boolean | null; hasSubstitution?: boolean | null };

export function offerOf(row: Offered): 'replacement' | 'substitute' | null {
  if (row.replacedOnOrderGuide) return 'replacement';
  return row.hasSubstitution ? 'substitute' : null;
}

/** "Rebate $1.50/CS" or "Rebate 5%"; null without a rebate, or without the right to see it. */
export function rebateText(row: Units & { productRebate?: ProductRebate | null }, unit: UnitKind) {
  const kind = unit === 'cs' ? StringConstant.productRebateCase : StringConstant.productRebateSplit;
  const rebate = getProductRebate(kind, row.productRebate);
  if (!rebate) return null;
  const value =
    rebate.type === StringConstant.percentageRebate
      ? rebate.value
      : `${currencyFormat(rebate.value)}/${unitLabel(row, unit)}`;
  return `${translate('Rebate')} ${value}`;
}

type Ordered = Units & {
  lastOrderedDate?: string | null;
  previousOrderedCaseQuantity?: number | null;
  previousOrderedEachQuantity?: number | null;
};

type Wording = {
  titleCase?: boolean;
  /** An order without quantities shows only its date. */
  dateAlone?: boolean;
  /** A comma stands only between cases and eaches, not before eaches alone. */
  commaBetween?: boolean;
};

/** "Last ordered 2 CS, 1 EA on 03/04/2024", in the device's time zone. */
export function lastOrderedText(row: Ordered, wording: Wording = {}): string | null {
  const { previousOrderedCaseQuantity: cases, previousOrderedEachQuantity: eaches } = row;
  const date = utcTimeOf(row.lastOrderedDate);
  return date && (cases || eaches || wording.dateAlone)
    ? orderedText(row, { cases, eaches, date }, wording)
    : null;
}

type PastOrder = { cases?: number | null; eaches?: number | null; date: Day | null };

export function orderedText(row: Units, { cases, eaches, date }: PastOrder, wording: Wording = {}): string {
  const comma = cases || !wording.commaBetween ? ',' : '';
  return [
    (wording.titleCase ? titled : translate)('lastOrdered'),
    cases ? ` ${cases} ${unitLabel(row, 'cs')}` : '',
    eaches ? `${comma} ${eaches} ${unitLabel(row, 'ea')}` : '',
    date ? ` ${translate('on')} ${date.format('MM/DD/YYYY')}` : '',
  ].join('');
}
