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

const Stack = createNativeStackNavigator<StackParams>();

const TabOrderApproval = lazyScreen('TabOrderApproval');
const TabOrderDetails = lazyScreen('TabOrderDetails');

/** On tablets an order that waits for approval opens under the same route as an earlier one. */
function TabOrderRoute() {
  const { fromOrderApproval } = useRoute<RouteProp<StackParams, 'TabOrderDetails'>>().params;
  return fromOrderApproval ? <TabOrderApproval /> : <TabOrderDetails />;
}

const screens: Record<RouteName, ComponentType> = {
  DrawerNavigator,
  Landing,
  SignIn,
  EntrySplash,
  Classifications: lazyScreen('Classifications'),
  Products: lazyScreen('Products'),
  TakeReminder: lazyScreen('TakeReminderScreen'),
  MoveProduct: lazyScreen('MoveProduct'),
  AddOffCatalogItem: lazyScreen('AddOffCatalogItemScreen'),
  CloseInventory: lazyScreen('CloseInventoryScreen'),
  AreaPlaceSearch: lazyScreen('AreaPlaceSearch'),
  RemoveInventory: lazyScreen('RemoveInventory'),
  SSOWebView: lazyScreen('SSOWebView'),
  SpeechToText: lazyScreen('SpeechToText'),
  PrimaryUnit: lazyScreen('PrimaryUnit'),
  SelectUnit: lazyScreen('SelectUnit'),
  PrivacyPolicy: lazyScreen('PrivacyPolicy'),
  BudgetHeader: lazyScreen('BudgetHeader'),
  SwitchUnit: lazyScreen('SwitchUnit'),
  SubOrderGuide: lazyScreen('SubOrderGuide'),
  OgItems: lazyScreen('OgItems'),
  ProductDetails: lazyScreen('ProductDetails'),
  Filter: lazyScreen('Filter'),
  ShoppingListItems: lazyScreen('ShoppingListItems'),
  globalSearchText: lazyScreen('GlobalSearchText'),
  globalSearchTextInv: lazyScreen('GlobalSearchText'),
  OrderDetails: lazyScreen('OrderDetails'),
  ScHome: lazyScreen('ScHome'),
  Checkout: lazyScreen('Checkout'),
  Validations: lazyScreen('Validations'),
  OaDetails: lazyScreen('OaDetails'),
  OaReplaceHome: lazyScreen('OaReplaceHome'),
  OaReplaceProducts: lazyScreen('OaReplaceProducts'),
  TabOgItems: lazyScreen('TabOgItems'),
  TabOrderDetails: TabOrderRoute,
  TabProductReplace: lazyScreen('TabProductReplace'),
  TabSlItems: lazyScreen('TabSlItems'),
  TabScHome: lazyScreen('TabScHome'),
  TabCheckout: lazyScreen('Checkout'),
  TabValidations: lazyScreen('Validations'),
  TabCreateReceipt: lazyScreen('TabCreateReceipt'),
  TabRemoveInventory: lazyScreen('TabRemoveInventory'),
  TabQuantityReview: lazyScreen('TabQuantityReview'),
  viewImages: lazyScreen('ViewImagesScreen'),
  receiptRejection: lazyScreen('ReceiptRejectionScreen'),
  receiptCamera: lazyScreen('ReceiptCamera'),
  CreateReceipt: lazyScreen('CreateReceipt'),
  AddItems: lazyScreen('AddItems'),
  BarcodeScanAndEnter: lazyScreen('BarcodeScanAndEnter'),
  QuantityReview: lazyScreen('QuantityReview'),

  // Instead of these the app opens `SwitchUnit`, `BarcodeScanAndEnter`, `AreaPlaceSearch` and the filters of the lists.
  UnitSwitch: lazyScreen('SwitchUnit'),
  Scanner: lazyScreen('ScannerScreen'),
  InvnetoryGlobalSearch: lazyScreen('InventorySearch'),
  OrderFilter: lazyScreen('OrderFilterScreen'),
  OaFilter: lazyScreen('OaFilterScreen'),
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
