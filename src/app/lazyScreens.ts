import { Filter } from '#/components/filters/useProductFilter';
import { BudgetHeader } from '#/components/frames/BudgetStatus';
import { ViewImagesScreen } from '#/components/orders/ViewImages';
import { OaDetails } from '#/screens/approvals/details/OaDetails';
import { TabOrderApproval } from '#/screens/approvals/details/TabOrderApproval';
import { OaFilterScreen } from '#/screens/approvals/list/OaFilter';
import { OrderApprovals } from '#/screens/approvals/list/OrderApprovals';
import { TabOrderApprovalHome } from '#/screens/approvals/list/TabOrderApprovalHome';
import { OaReplaceHome } from '#/screens/approvals/replace/OaReplaceHome';
import { OaReplaceProducts } from '#/screens/approvals/replace/OaReplaceProducts';
import { TabProductReplace } from '#/screens/approvals/replace/TabProductReplace';
import { Checkout } from '#/screens/cart/checkout/Checkout';
import { ScHome } from '#/screens/cart/ScHome';
import { TabScHome } from '#/screens/cart/TabScHome';
import { Validations } from '#/screens/cart/validation/Validations';
import { InventoryHome } from '#/screens/inventory/home/InventoryHome';
import { Classifications } from '#/screens/inventory/levels/Classifications';
import { AddOffCatalogItemScreen } from '#/screens/inventory/operations/AddOffCatalogItem';
import { CloseInventoryScreen } from '#/screens/inventory/operations/CloseInventory';
import { MoveProduct } from '#/screens/inventory/operations/MoveProduct';
import { RemoveInventory } from '#/screens/inventory/operations/RemoveInventory';
import { TakeReminderScreen } from '#/screens/inventory/operations/TakeReminder';
import { Products } from '#/screens/inventory/products/Products';
import { AreaPlaceSearch } from '#/screens/inventory/search/AreaPlaceSearch';
import { InventorySearch } from '#/screens/inventory/search/InventorySearch';
import { TabInvHome } from '#/screens/inventory/tablet/TabInvHome';
import { TabRemoveInventory } from '#/screens/inventory/tablet/TabRemoveInventory';
import { NotificationBoard } from '#/screens/notifications/NotificationBoard';
import { TabNotifications } from '#/screens/notifications/TabNotifications';
import { ProductDetails } from '#/screens/orderguides/details/ProductDetails';
import { OgHome } from '#/screens/orderguides/home/OgHome';
import { SubOrderGuide } from '#/screens/orderguides/home/SubOrderGuide';
import { TabOgHome } from '#/screens/orderguides/home/TabOgHome';
import { OgItems } from '#/screens/orderguides/list/OgItems';
import { TabOgItems } from '#/screens/orderguides/list/TabOgItems';
import { OrderDetails } from '#/screens/orders/details/OrderDetails';
import { TabOrderDetails } from '#/screens/orders/details/TabOrderDetails';
import { OrderFilterScreen } from '#/screens/orders/history/OrderFilter';
import { OrderHistory } from '#/screens/orders/history/OrderHistory';
import { TabOrderHome } from '#/screens/orders/history/TabOrderHome';
import { AddItems } from '#/screens/receiving/adding/AddItems';
import { QuantityReview, TabQuantityReview } from '#/screens/receiving/closing/QuantityReview';
import { CreateReceipt } from '#/screens/receiving/editor/CreateReceipt';
import { TabCreateReceipt } from '#/screens/receiving/editor/TabCreateReceipt';
import { ReceivingHome } from '#/screens/receiving/home/ReceivingHome';
import { TabReceivingHome } from '#/screens/receiving/home/TabReceivingHome';
import { BarcodeScanAndEnter, ScannerScreen } from '#/screens/search/BarcodeScanAndEnter';
import { GlobalSearchText } from '#/screens/search/GlobalSearchText';
import { SpeechToText } from '#/screens/search/SpeechToText';
import { ReceiptCamera } from '#/screens/receiving/rejection/ReceiptCamera';
import { ReceiptRejectionScreen } from '#/screens/receiving/rejection/ReceiptRejection';
import { SlHome } from '#/screens/shoppinglists/home/SlHome';
import { TabSlHome } from '#/screens/shoppinglists/home/TabSlHome';
import { ShoppingListItems } from '#/screens/shoppinglists/items/ShoppingListItems';
import { TabSlItems } from '#/screens/shoppinglists/items/TabSlItems';
import { PrivacyPolicy } from '#/screens/signin/PrivacyPolicy';
import { SSOWebView } from '#/screens/signin/SSOWebView';
import { PrimaryUnit } from '#/screens/units/PrimaryUnit';
import { SelectUnit } from '#/screens/units/SelectUnit';
import { SwitchUnit } from '#/screens/units/SwitchUnit';

/**
 * The screens left out of the initial bundle. They form one chunk: the bundler moves whatever two chunks share into the
 * initial bundle.
 */
export const lazyScreens = {
  AddItems,
  AddOffCatalogItemScreen,
  AreaPlaceSearch,
  BarcodeScanAndEnter,
  BudgetHeader,
  Checkout,
  Classifications,
  CloseInventoryScreen,
  CreateReceipt,
  Filter,
  GlobalSearchText,
  InventoryHome,
  InventorySearch,
  MoveProduct,
  NotificationBoard,
  OaDetails,
  OaFilterScreen,
  OaReplaceHome,
  OaReplaceProducts,
  OgHome,
  OgItems,
  OrderApprovals,
  OrderDetails,
  OrderFilterScreen,
  OrderHistory,
  PrimaryUnit,
  PrivacyPolicy,
  ProductDetails,
  Products,
  QuantityReview,
  ReceiptCamera,
  ReceiptRejectionScreen,
  ReceivingHome,
  RemoveInventory,
  SSOWebView,
  ScHome,
  ScannerScreen,
  SelectUnit,
  SpeechToText,
  ShoppingListItems,
  SlHome,
  SubOrderGuide,
  SwitchUnit,
  TabCreateReceipt,
  TabInvHome,
  TabNotifications,
  TabOgHome,
  TabOgItems,
  TabOrderApproval,
  TabOrderApprovalHome,
  TabOrderDetails,
  TabOrderHome,
  TabProductReplace,
  TabQuantityReview,
  TabReceivingHome,
  TabScHome,
  TabRemoveInventory,
  TabSlHome,
  TabSlItems,
  TakeReminderScreen,
  Validations,
  ViewImagesScreen,
};
