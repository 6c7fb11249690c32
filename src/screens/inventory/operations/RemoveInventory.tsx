/*
 * Connects the route's parameters to `useRemoval` and shows the result as a phone form, with the
 * product's details above its counters.
 */
import { RouteProp, useRoute } from '@react-navigation/native';

import { FormFrame } from '#/components/fields/FormFrame';
import type { StackParams } from '#/components/navigation';
import { translate } from '#/texts';

import { BannerRoom } from '../BannerRoom';
import { ProductInfo } from '../products/ProductInfo';
import { RemovalList } from './RemovalList';
import { useRemoval } from './useRemoval';

/** Takes used stock off the count on phones. */
export function RemoveInventory() {
  const { data, searchText } = useRoute<RouteProp<StackParams, 'RemoveInventory'>>().params;
  const removal = useRemoval(searchText, data);
  const { goBack, finish } = removal;
  // Close and Back both run functions of the removal itself, `finish` and `goBack`, so that it
  // takes part in every exit offered by this header.
  return (
    <FormFrame title={translate('removeInventory')} onClose={finish} header={{ showBack: true, goBack }}>
      <BannerRoom />
      <RemovalList
        removal={removal}
        renderProduct={(row, counts) => (
          <>
            <ProductInfo row={row} />
            {counts}
          </>
        )}
      />
    </FormFrame>
  );
}
