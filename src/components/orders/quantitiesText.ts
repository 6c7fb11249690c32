import type { CatalogProduct } from '#/api/products';
import { translate } from '#/texts';

type Units = Pick<CatalogProduct, 'unitOfMeasure' | 'splitUnitOfMeasure'>;
type Part = number | string | null | undefined;

/** "2 CS and 3 EA". A part that is null is left out; a 0 is named. */
export function quantitiesText(line: Units, cases: Part, eaches: Part): string {
  const casePart = cases == null ? '' : `${cases} ${line.unitOfMeasure ?? ''}`;
  if (eaches == null) return casePart;
  const eachPart = `${eaches} ${line.splitUnitOfMeasure ?? ''}`;
  // A single digit without a unit is not named before the eaches.
  return casePart.length > 2 ? `${casePart} ${translate('and')} ${eachPart}` : eachPart;
}
