import { RouteProp, useRoute } from '@react-navigation/native';

import type { StackParams } from '#/components/navigation';
import { isTablet } from '#/foundation/device';

import { PhoneDetails } from './PhoneDetails';
import { TabletDetails } from './TabletDetails';
import { useProductDetails } from './useProductDetails';

/** One product as a distributor offers it to one account. */
export function ProductDetails() {
  const { params } = useRoute<RouteProp<StackParams, 'ProductDetails'>>();
  const details = useProductDetails(params);
  return (
    <>
      {isTablet ? <TabletDetails details={details} params={params} /> : <PhoneDetails details={details} />}
      {details.addToListsElement}
    </>
  );
}
