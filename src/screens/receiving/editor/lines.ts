import type { EditedItem, ReceiptProduct, TemperatureScale } from '#/api/receipts';
import type { ItemChange } from '#/api/receiving';
import { dayOf } from '#/foundation/day';
import type { Form } from '#/foundation/device';
import { numberOf, Quantity } from '#/foundation/quantity';
import { rowKey, UnitKind } from '#/ordering/productRow';

// The lines of a receipt as the editor holds them, and what each edit of a line sends.

/** The cases, or the eaches, of a line. `newPrice` is an edited price that the service has not sent back yet. */
export type Item = EditedItem & { newPrice?: string | number };
export type Items = Pick<Line, 'caseDetail' | 'eachDetail'>;

export type Line = Omit<
  ReceiptProduct,
  'caseDetail' | 'eachDetail' | 'temperatureValue' | 'temperatureScale'
> & {
  caseDetail: Item | null;
  eachDetail: Item | null;
  /** As shown: with the degree sign when it comes from the service, without it after an edit. */
  temperatureValue: string | null;
  temperatureScale: TemperatureScale;
};

/** What was entered into the fields of a line. */
export type Edits = {
  cs?: number | string;
  ea?: number | string;
  csPrice?: string;
  eaPrice?: string;
  temperature?: number;
  scale?: TemperatureScale;
  /** "YYYY-MM-DD" */
  day?: string;
};

export const lineKey: (line: Pick<Line, 'productId' | 'accountId'>) => string = rowKey;

export const itemOf = (line: Items, unit: UnitKind) => (unit === 'cs' ? line.caseDetail : line.eachDetail);

/** The case item first. */
export const itemsOf = (line: Items): Item[] =>
  [line.caseDetail, line.eachDetail].flatMap((item) => item ?? []);

export const getUserPreferredScale = (languageCode: string | null | undefined): TemperatureScale =>
  languageCode === 'en-US' ? 'Fahrenheit' : 'Celsius';

/** 0 degrees is a temperature. */
export const getTempValueWithoutScale = (value: Quantity): string | null =>
  String(value ?? '').replace('°', '') || null;

export function toLine(product: ReceiptProduct, preferredScale: TemperatureScale): Line {
  const temperature = getTempValueWithoutScale(product.temperatureValue);
  return {
    ...product,
    caseDetail: product.caseDetail ?? null,
    eachDetail: product.eachDetail ?? null,
    temperatureValue: temperature === null ? null : `${temperature}°`,
    temperatureScale: product.temperatureScale || preferredScale,
  };
}

/**
 * The entries that save some edits of a line. They name every field, also those that were not edited: the line must be as
 * the service has it now. A scale belongs to the line, and goes with its first item alone.
 */
export function itemsChanged(line: Line, edits: Edits): ItemChange[] {
  const edited = withEdits(line, edits);
  const { scale, ...others } = edits;
  const isScaleAlone = scale && Object.keys(others).length === 0;
  const hasPrice = 'csPrice' in edits || 'eaPrice' in edits;
  return itemsOf(edited)
    .slice(0, isScaleAlone ? 1 : undefined)
    .map((item) => ({
      receiptItemId: item.receiptItemId,
      receivedQuantity: (hasPrice ? item.receivedQuantity || null : item.receivedQuantity) ?? null,
      deliveryDate: dayOf(item.deliveryDate)?.format('YYYY-MM-DD') ?? null,
      temperatureValue: getTempValueWithoutScale(edited.temperatureValue),
      temperatureScale: edited.temperatureScale,
      ...(hasPrice && { receivedPrice: priceOf(item) }),
    }));
}

const isDecimal = (text: string) => /^(\d+\.?\d*|\.\d+)$/.test(text);

/** The shown price is rounded. */
export const priceOf = ({ newPrice, receivedPrice }: Item): string | number => newPrice ?? receivedPrice ?? 0;

/** Whether a price field that is left holds another price than its item. What is no number is no price. */
export function isNewPrice(item: Item, typed: string): boolean {
  const shown = item.formattedReceivedPrice?.replace(/[$€]/, '');
  return (typed === '' || isDecimal(typed)) && typed !== shown && Number(typed) !== Number(priceOf(item));
}

export function isNewTemperature(line: Line, temperature: number): boolean {
  const current = getTempValueWithoutScale(line.temperatureValue);
  return !Number.isNaN(temperature) && (current === null || Number(current) !== temperature);
}

/**
 * The line as it will be once the service has these edits. `receivedPrice`, and so the total, stays the service's; so do
 * count and price of what somebody else has rejected meanwhile.
 */
export function withEdits(line: Line, edits: Edits): Line {
  const { temperature, scale, day } = edits;
  function edited(unit: UnitKind): Item | null {
    const item = itemOf(line, unit);
    if (!item) return null;
    const [quantity, price] = item.rejectionReasonName ? [] : [edits[unit], edits[`${unit}Price`]];
    return {
      ...item,
      ...(quantity !== undefined && { receivedQuantity: quantity }),
      ...(price !== undefined && isNewPrice(item, price) && newPrice(price || 0)),
      ...(day && { deliveryDate: day }),
    };
  }
  return {
    ...line,
    caseDetail: edited('cs'),
    eachDetail: edited('ea'),
    ...(temperature !== undefined &&
      isNewTemperature(line, temperature) && { temperatureValue: String(temperature) }),
    ...(scale && { temperatureScale: scale }),
  };
}

/** Count and price of an item can't be changed while it has a rejection. */
export const lockedFields = (line: Items): (keyof Edits)[] =>
  (['cs', 'ea'] as const).flatMap((unit) =>
    itemOf(line, unit)?.rejectionReasonName ? [unit, `${unit}Price` as const] : [],
  );

const newPrice = (price: string | number) => ({ formattedReceivedPrice: String(price), newPrice: price });

export const temperatureRanges = {
  Celsius: { min: -20, max: 100, hint: '(-20°C  - 100°C)' },
  Fahrenheit: { min: 0, max: 212, hint: '(0°F  - 212°F)' },
} as const;

/** The range of the scale when the temperature lies outside it, else the empty text. It blocks nothing. */
export function validateTemperature(line: Pick<Line, 'temperatureValue' | 'temperatureScale'>): string {
  const range = temperatureRanges[line.temperatureScale];
  const temperature = numberOf(line.temperatureValue);
  return range && (temperature < range.min || temperature > range.max) ? range.hint : '';
}

/** Whether something of the line was received. A line with an each item alone always counts as received. */
export const isReceived = (line: Line): boolean =>
  !line.caseDetail || itemsOf(line).some(({ receivedQuantity }) => numberOf(receivedQuantity) > 0);

/** As far as the lines decide it; the user needs CLOSE_RECEIPTS as well. */
export const canCloseReceipt = (lines: readonly Line[]): boolean =>
  lines.length > 0 && lines.every(isReceived);

/** A line that nobody ordered: it may be deleted. */
export const checkIfItemNewlyAdded = (line: Line): boolean =>
  itemsOf(line).some(({ orderQuantity }) => orderQuantity == null);

/** The case item's, else the each item's. */
export const deliveryDayOf = (line: Items) =>
  dayOf(line.caseDetail?.deliveryDate) ?? dayOf(line.eachDetail?.deliveryDate);

/** What was ordered or invoiced, such as "2 CS, 3 EA". */
export const documentQuantities = (line: Items, beforeUnit = ' '): string =>
  itemsOf(line)
    .filter(({ documentQuantity }) => documentQuantity)
    .map(({ documentQuantity, unitOfMeasure }) =>
      `${documentQuantity}${beforeUnit}${unitOfMeasure ?? ''}`.trim(),
    )
    .join(', ');

// Each action is also the key of its text.
const actionsByState = {
  phone: {
    open: ['partiallyRejectItem', 'rejectItem'],
    rejected: ['editRejection', 'cancelRejection', 'partiallyRejectItem'],
    partial: ['editPartialRejection', 'cancelPartialRejection', 'rejectItem'],
  },
  tablet: {
    open: ['partiallyRejectItem', 'rejectItem'],
    rejected: ['cancelRejection', 'editRejection', 'partiallyRejectItem'],
    partial: ['cancelPartialRejection', 'editPartialRejection', 'rejectItem'],
  },
} as const;

export type LineAction =
  | (typeof actionsByState)[Form]['open' | 'rejected' | 'partial'][number]
  | 'changeDeliveryDate'
  | 'DeleteItem';

/** The actions of a line, in the order of the phone's menu or of the tablet's links. */
export function getPopupOptions(line: Line, form: Form): LineAction[] {
  const state = line.completeRejected ? 'rejected' : line.partiallyRejected ? 'partial' : 'open';
  const actions: LineAction[] = [...actionsByState[form][state], 'changeDeliveryDate'];
  if (!checkIfItemNewlyAdded(line)) return actions;
  return form === 'tablet' ? ['DeleteItem', ...actions] : [...actions, 'DeleteItem'];
}
