import type { RefusedProduct } from '#/api/products';
import { toast } from '#/foundation/messages';
import { pause } from '#/foundation/pause';
import { TextKey, translate } from '#/texts';

const delay = 1000;

/** It may show over the next screen. */
export const toastLater = (text: TextKey) => void setTimeout(() => toast.success(translate(text)), delay);

/**
 * Reports the result of adding a whole list to the cart. Keep the loader up meanwhile, so that nobody leaves before
 * refused products are shown.
 */
export async function tellAddedLater(
  refused: readonly RefusedProduct[] | null,
  showRefused: (products: readonly RefusedProduct[]) => void,
): Promise<void> {
  if (!refused?.length) return toastLater('ShoppingListAddedToCart');
  await pause(delay);
  showRefused(refused);
}
