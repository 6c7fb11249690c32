/*
 * Shows the refused-products alert with one row and with thirty. A button opens it in each state,
 * and either answer closes it.
 */
import { ProductsNotAddedAlert } from '#/components/products/RefusedProducts';

import { refusedProducts } from '../refusedProducts';
import { closes, show } from '../show';

export default show(ProductsNotAddedAlert, {
  hears: { onPressNo: closes, onPressYes: closes },
  opens: true,
  states: {
    'one product': { invalidProductInfos: refusedProducts(1) },
    'many products': { invalidProductInfos: refusedProducts(30) },
  },
});
