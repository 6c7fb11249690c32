import { NavigationContainer, RouteProp, useRoute } from '@react-navigation/native';
import { createNativeStackNavigator, NativeStackNavigationOptions } from '@react-navigation/native-stack';
import { ComponentType, useEffect } from 'react';

import { navigation, RouteName, StackParams } from '#/components/navigation';
import { openAtStart } from '#/offline/db';
import { checkDatabaseVersion } from '#/offline/schema';
import { Landing } from '#/screens/signin/Landing';
import { SignIn } from '#/screens/signin/SignIn';

import { EntrySplash } from './EntrySplash';
import { DrawerNavigator } from './HomeNavigator';
import { lazyScreen } from './lazyScreen';
import { routeBoundary } from './screenBoundaries';
import { TitleScreen } from './TitleScreen';

const Stack = createNativeStackNavigator<StackParams>();

const TabOrderDetails = lazyScreen(() =>
  import('#/screens/orders/details/TabOrderDetails').then((file) => file.TabOrderDetails),
);

/** On tablets an order that waits for approval opens under the same route as an earlier one. */
function TabOrderRoute() {
  const { fromOrderApproval } = useRoute<RouteProp<StackParams, 'TabOrderDetails'>>().params;
  return fromOrderApproval ? <TitleScreen /> : <TabOrderDetails />;
}

const screens: Record<RouteName, ComponentType> = {
  DrawerNavigator,
  Landing,
  SignIn,
  EntrySplash,
  UnitSwitch: TitleScreen,
  Classifications: lazyScreen(() =>
    import('#/screens/inventory/levels/Classifications').then((file) => file.Classifications),
  ),
  Products: lazyScreen(() => import('#/screens/inventory/products/Products').then((file) => file.Products)),
  TakeReminder: lazyScreen(() =>
    import('#/screens/inventory/operations/TakeReminder').then((file) => file.TakeReminderScreen),
  ),
  MoveProduct: lazyScreen(() =>
    import('#/screens/inventory/operations/MoveProduct').then((file) => file.MoveProduct),
  ),
  AddOffCatalogItem: lazyScreen(() =>
    import('#/screens/inventory/operations/AddOffCatalogItem').then((file) => file.AddOffCatalogItemScreen),
  ),
  CloseInventory: lazyScreen(() =>
    import('#/screens/inventory/operations/CloseInventory').then((file) => file.CloseInventoryScreen),
  ),
  InvnetoryGlobalSearch: lazyScreen(() =>
    import('#/screens/inventory/search/InventorySearch').then((file) => file.InventorySearch),
  ),
  AreaPlaceSearch: lazyScreen(() =>
    import('#/screens/inventory/search/AreaPlaceSearch').then((file) => file.AreaPlaceSearch),
  ),
  RemoveInventory: lazyScreen(() =>
    import('#/screens/inventory/operations/RemoveInventory').then((file) => file.RemoveInventory),
  ),
  SSOWebView: lazyScreen(() => import('#/screens/signin/SSOWebView').then((file) => file.SSOWebView)),
  Scanner: TitleScreen,
  SpeechToText: TitleScreen,
  PrimaryUnit: lazyScreen(() => import('#/screens/units/PrimaryUnit').then((file) => file.PrimaryUnit)),
  SelectUnit: lazyScreen(() => import('#/screens/units/SelectUnit').then((file) => file.SelectUnit)),
  PrivacyPolicy: lazyScreen(() =>
    import('#/screens/signin/PrivacyPolicy').then((file) => file.PrivacyPolicy),
  ),
  BudgetHeader: lazyScreen(() =>
    import('#/components/frames/BudgetStatus').then((file) => file.BudgetHeader),
  ),
  SwitchUnit: lazyScreen(() => import('#/screens/units/SwitchUnit').then((file) => file.SwitchUnit)),
  SubOrderGuide: lazyScreen(() =>
    import('#/screens/orderguides/home/SubOrderGuide').then((file) => file.SubOrderGuide),
  ),
  OgItems: lazyScreen(() => import('#/screens/orderguides/list/OgItems').then((file) => file.OgItems)),
  ProductDetails: lazyScreen(() =>
    import('#/screens/orderguides/details/ProductDetails').then((file) => file.ProductDetails),
  ),
  Filter: lazyScreen(() => import('#/components/filters/useProductFilter').then((file) => file.Filter)),
  ShoppingListItems: TitleScreen,
  globalSearchText: TitleScreen,
  globalSearchTextInv: TitleScreen,
  OrderDetails: lazyScreen(() =>
    import('#/screens/orders/details/OrderDetails').then((file) => file.OrderDetails),
  ),
  OrderFilter: lazyScreen(() =>
    import('#/screens/orders/history/OrderFilter').then((file) => file.OrderFilterScreen),
  ),
  ScHome: TitleScreen,
  Checkout: TitleScreen,
  Validations: TitleScreen,
  OaDetails: TitleScreen,
  OaReplaceHome: TitleScreen,
  OaReplaceProducts: TitleScreen,
  OaFilter: TitleScreen,
  TabOgItems: lazyScreen(() =>
    import('#/screens/orderguides/list/TabOgItems').then((file) => file.TabOgItems),
  ),
  TabOrderDetails: TabOrderRoute,
  TabProductReplace: TitleScreen,
  TabSlItems: TitleScreen,
  TabScHome: TitleScreen,
  TabCheckout: TitleScreen,
  TabValidations: TitleScreen,
  TabCreateReceipt: lazyScreen(() =>
    import('#/screens/receiving/editor/TabCreateReceipt').then((file) => file.TabCreateReceipt),
  ),
  TabQuantityReview: TitleScreen,
  TabRemoveInventory: TitleScreen,
  viewImages: lazyScreen(() =>
    import('#/components/orders/ViewImages').then((file) => file.ViewImagesScreen),
  ),
  receiptRejection: TitleScreen,
  receiptCamera: TitleScreen,
  CreateReceipt: lazyScreen(() =>
    import('#/screens/receiving/editor/CreateReceipt').then((file) => file.CreateReceipt),
  ),
  AddItems: lazyScreen(() => import('#/screens/receiving/adding/AddItems').then((file) => file.AddItems)),
  QuantityReview: TitleScreen,
  BarcodeScanAndEnter: TitleScreen,
};

const options: NativeStackNavigationOptions = { headerShown: false, gestureEnabled: false };

/** The one stack of the app: every screen but the homes, which live in `DrawerNavigator`. */
export function MainStack() {
  useEffect(() => {
    openAtStart();
    void checkDatabaseVersion();
  }, []);

  return (
    <NavigationContainer ref={navigation} documentTitle={{ formatter: () => 'Plenvia' }}>
      <Stack.Navigator initialRouteName="EntrySplash" screenOptions={options} screenLayout={routeBoundary}>
        {(Object.keys(screens) as RouteName[]).map((name) => (
          <Stack.Screen
            key={name}
            name={name}
            component={screens[name]}
            options={name === 'receiptCamera' ? { animation: 'none' } : undefined}
          />
        ))}
      </Stack.Navigator>
    </NavigationContainer>
  );
}
