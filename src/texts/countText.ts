import { TextKey, translate } from './index';

/** "3 orders", "1 order": one and zero take the singular. The receiving list alone says "0 items". */
export const countText = (count: number, one: TextKey, many: TextKey): string =>
  `${count} ${translate(count > 1 ? many : one)}`;

export const itemsText = (count: number): string => countText(count, 'item', 'items');

/** For a line of small letters: French has "Article" for one. Empty where the number is unknown. */
export const itemsInsideLine = (count: number | null | undefined): string =>
  count == null ? '' : itemsText(count).toLowerCase();
