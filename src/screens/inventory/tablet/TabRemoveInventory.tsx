import { RouteProp, useRoute } from '@react-navigation/native';

import { TabHeader } from '#/components/frames/TabHeader';
import { TabletFrame } from '#/components/frames/TabletFrame';
import type { StackParams } from '#/components/navigation';
import { translate } from '#/texts';

import { RemovalList } from '../operations/RemovalList';
import { useRemoval } from '../operations/useRemoval';
import { ProductInfo } from '../products/ProductInfo';

/** Takes used stock off the count on tablets. */
export function TabRemoveInventory() {
  const { data, searchText } = useRoute<RouteProp<StackParams, 'TabRemoveInventory'>>().params;
  const removal = useRemoval(searchText, data);
  const { goBack, finish } = removal;
  return (
    <TabletFrame accountHide="action" acknowledge={false} offlineText="noInternet">
      <TabHeader
        isSecondBar
        hideCartView
        headerText={translate('removeInventory')}
        showBack
        goBack={goBack}
        showCross
        onPressCross={finish}
      />
      <RemovalList
        removal={removal}
        renderProduct={(row, counts) => <ProductInfo row={row} withPictures size={128} quantities={counts} />}
      />
    </TabletFrame>
  );
}
