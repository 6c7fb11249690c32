/*
 * Takes an off-catalog item from a form and either adds it to a level of the inventory or hands it
 * back to the screen that asked for it. `AddOffCatalogItem` does the first through
 * `changeInventory`. The phone screen wraps that component, or, when its route names a
 * `fromScreen`, writes the item into the opener's parameters and sends nothing.
 */
import { CommonActions, RouteProp, useNavigation, useRoute } from '@react-navigation/native';

import type { OffCatalogItemBody } from '#/api/inventory';
import { navigation, StackParams } from '#/components/navigation';
import { OffCatalogForm } from '#/components/products/OffCatalogForm';
import { useBusy } from '#/components/useBusy';
import { useGoBack, useWhenInFront } from '#/components/useGoBack';
import { isTablet } from '#/foundation/device';
import { addProductItemOffCatalog } from '#/store/inventoryActions';
import { whenOnline } from '#/store/online';
import { translate } from '#/texts';

import { changeInventory, requireSync } from '../changeInventory';
import { InventoryBanners } from '../InventoryBanners';

/** The entry of a phone's menu that opens the form below. */
export const offCatalogEntry = (classificationDetails: StackParams['Products']['item']) => ({
  displayName: translate('AddOffCatalogItem'),
  // Uses the imported `navigation` object, because this is a plain function and can't call hooks.
  // The form opens only if `requireSync` agrees.
  onPressAction: () => requireSync() && navigation.navigate('AddOffCatalogItem', { classificationDetails }),
});

type AddOffCatalogItemProps = {
  /** The level that is to hold the item. */
  classificationDetails: { classificationId: number };
  /**
   * Called when the user closes the form, and also after the item has been added.
   */
  onPressCross: () => void;
};

/** Adds an item to a level of the inventory. The caller renders `InventoryBanners`. */
export function AddOffCatalogItem({ classificationDetails, onPressCross }: AddOffCatalogItemProps) {
  const { classificationId } = classificationDetails;
  const { run } = useBusy();

  async function add(body: OffCatalogItemBody) {
    const result = await changeInventory({
      // The level's id is spread last, so it wins over any `classificationId` in the body.
      request: (unitId) => addProductItemOffCatalog(unitId, { ...body, classificationId }),
      apply: async () => undefined, // only the service can make its row
      download: 'awaited',
      texts: { renewed: 'OffCatalogItemHasBeenAdded', refused: 'unableToAddItem' },
      offline: isTablet ? 'banner' : 'toast',
      lines: {
        sent: 'Add Off catalog Item API called',
        done: ['Add offcatalog item API success', 'Locations fetch called after add offcatalog item success'],
        refused: 'Add Offcatalog API error',
        renewed: 'Products API success after add off-catalog item & fetch locations success',
        notRenewed: 'Products API error after add off-catalog item & fetch locations success',
      },
    });
    // Any other result leaves the form open, so the entries can be sent again.
    if (result === 'done') onPressCross();
  }
  return <OffCatalogForm onSubmit={(body) => void run(() => add(body))} onClose={onPressCross} />;
}

/** On phones. For a receipt nothing is sent: the item goes into the opener's route parameter `offCatalogItem`. */
export function AddOffCatalogItemScreen() {
  const { params } = useRoute<RouteProp<StackParams, 'AddOffCatalogItem'>>();
  const navigation = useNavigation();
  const close = useGoBack();

  // Counts on this form being the top route, which makes `at(-2)` the one that opened it. The
  // route's key as `source` directs `setParams` there instead of to this form. The parameters are
  // set before closing, since afterwards `at(-2)` would be a different route.
  const handBack = useWhenInFront()((offCatalogItem: OffCatalogItemBody) => {
    const source = navigation.getState()?.routes.at(-2)?.key;
    navigation.dispatch({ ...CommonActions.setParams({ offCatalogItem }), source });
    close();
  });

  // The presence of the key decides, whatever its value, and it also narrows the type of `params`.
  // The branch stands below the hooks because they must run in the same order on each render.
  if ('fromScreen' in params)
    return (
      <OffCatalogForm
        customSKU={params.customSKU}
        hasCancel
        onSubmit={whenOnline(handBack, 'noInternet')}
        onClose={close}
      />
    );
  return (
    <>
      <AddOffCatalogItem classificationDetails={params.classificationDetails} onPressCross={close} />
      <InventoryBanners />
    </>
  );
}
