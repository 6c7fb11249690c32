import { createNavigationContainerRef, NavigatorScreenParams, StackActions } from '@react-navigation/native';

import type { StoreBudgetWorkflow } from '#/api/accounts';
import type { PendingOrder } from '#/api/approvals';
import type { Id } from '#/api/endpoint';
import type { OffCatalogItemBody } from '#/api/inventory';
import type { ShoppingListInfo } from '#/api/lists';
import type { CategoryTreeRequest } from '#/api/orderGuides';
import type { OrderHistoryRow, RejectionImageKind } from '#/api/orders';
import type { ShownProduct } from '#/api/products';
import type {
  EditedItem,
  ReceiptProduct,
  RejectionImage,
  RejectionReason,
  ReviewProduct,
} from '#/api/receipts';
import type { Unit } from '#/api/units';
import { atom } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import type { ProductRow } from '#/offline/schema';
import type { ChosenProduct, DraftLine } from '#/ordering/draft';
import type { ProductNode } from '#/ordering/productRequests';
import { changeTabNavigationState } from '#/store/dashboardActions';
import { store } from '#/store/store';
import { translate } from '#/texts';

// The routes by name, spelled as everywhere in the system, and the few ways to move that a screen's own navigation
// object doesn't offer.

export type HomeParams = {
  DashBoardScreen: undefined;
  InventoryHome: { fromDashboard?: boolean; noInternet?: boolean } | undefined;
  CatalogHome: undefined;
  OgHome: undefined;
  SlHome: { fromDashboard?: boolean } | undefined;
  SwitchUnit: { title?: string } | undefined;
  OrderHistory: { fromDashboard?: boolean } | undefined;
  NotificationBoard: { fromDashboard?: boolean } | undefined;
  OrderApprovals: { fromDashboard?: boolean } | undefined;
  ReceivingHome: { fromDashboard?: boolean } | undefined;
};
export type HomeRoute = keyof HomeParams;

type SelectUnitParams = {
  title?: string;
  /** Ticks the unit that every sign-in is to open; otherwise a tap signs in to a unit. */
  toSetPrimary?: boolean;
  /** Going back skips the sign-on page. */
  fromWebView?: boolean;
  /** The user is signed in already, and only changes the primary unit. */
  fromSwitchUnit?: boolean;
  /** The unit that is ticked when the list opens. */
  ticked?: Unit | null;
};

type ListedLevel = { classificationId: number; classificationName: string | null };

type ProductsParams = {
  /** The level whose products are listed. */
  id: number;
  /** The level whose products are listed, or the level that unassigned items are chosen for. */
  item: ListedLevel;
  /** Products of Unassigned are chosen and assigned to `item`. */
  isMovingFromUnassigned?: boolean;
  /** All products of one group of that search's results. */
  fromAreaPlaceSearch?: boolean;
  /** Only this product of the level, and the text that has found it. */
  productData?: readonly [{ productId: number }];
  searchedText?: string;
};

/** The first page of what the text finds on the device. */
type RemovalParams = { data: readonly ProductRow[]; searchText: string };

type AreaPlaceSearchParams = {
  /** Searches the whole unit, not only the open level. */
  fromMain?: boolean;
  /** Begins with a spoken or a scanned text. */
  micPressed?: boolean;
  scanPressed?: boolean;
};

/** A level of a tablet's breadcrumb, or a plain name. */
export type BreadcrumbEntry = string | { orderGuideName: string };

export type ProductListParams = {
  /** A category; or the search whose first page stands in `searchedProducts`. */
  data: ProductNode | 'FROM_SEARCH';
  fromCatalog?: boolean;
  /** Tablets: the breadcrumb to the category. */
  headerData?: readonly BreadcrumbEntry[];
  searchedText?: string;
  fromScreen?: 'barcodeScanner' | 'barcodeInput' | 'Receving' | 'shoppingListItem';
  /** The first page was found by a barcode. */
  fromBarcode?: boolean;
  /** The user picks the product that this code is assigned to. */
  barcode?: string;
  /** With `fromScreen` "Receving": the editor's `receiptMainData`, which it gets back unchanged. */
  recevingData?: ReceiptMainData;
};

/** None at all: the plain search of the catalog. */
export type TextSearchParams = Pick<ProductListParams, 'barcode' | 'recevingData'> & {
  fromScreen?: 'Receving' | 'shoppingListItem';
  /** Opened by a shopping list. */
  forList?: boolean;
  /** Searches the inventory on the device, for a removal. */
  searchLocalDb?: boolean;
};

/** None at all: the search of the catalog. The search for a replacement hands its other parameters on. */
type VoiceSearchParams = { searchLocalDb?: boolean; moveToReplaceProducts?: boolean } & Partial<
  ReplacementParams & { data: Pick<DraftLine, 'accountId'> }
>;

export type ProductDetailsParams = {
  data: ShownProduct;
  /** Picks the ordering right. */
  fromCatalog?: boolean;
  /** The header's cart goes back to the cart below. */
  fromCart?: boolean;
  /** Tablets: the breadcrumb to this screen; the last entry names the details. */
  headerData?: readonly BreadcrumbEntry[];
  fromScreen?: 'shoppingListItem';
};

type ListItemsParams = { data: Pick<ShoppingListInfo, 'productListId' | 'productListName'> };

/** The receipt to open. One without an order may have been made from an invoice. */
export type ReceiptMainData = {
  receiptId: number;
  accountId: number;
  orderId?: number | null;
  invoiceId?: number | null;
  /** Of the list's row; a partial rejection sends it back. */
  receiptRejectionReasonId?: number | null;
};

export type CreateReceiptParams = {
  receiptMainData: ReceiptMainData;
  isNewlyCreated?: boolean;
  /** Set by the off-catalog form; the editor adds the item and clears this. */
  offCatalogItem?: OffCatalogItemBody;
  /** Set by the product list that has assigned this code; the editor reads its lines and clears this. */
  assignedBarcode?: string;
};

export type RejectionMode = 'ITEM_REJECTION' | 'PARTIAL_REJECTION' | 'REJECT_ALL';

export type ReceiptRejectionParams = {
  /** Of the receipt editor below this screen. */
  receiptId: number;
  from: RejectionMode;
  /** The line; none for the whole delivery. */
  itemData?: Pick<
    ReceiptProduct,
    'productId' | 'accountId' | 'productName' | 'maximumQuantityCharacters' | 'rejectionImages'
  > &
    Record<'caseDetail' | 'eachDetail', EditedItem | null>;
  reasonsToShow: readonly RejectionReason[];
};

/** `data` are the products of several locations. The rest of the close is kept in the editor's receipt. */
type QuantityReviewParams = { receiptId: number; data: readonly ReviewProduct[] };

/** `fromHome`: opened from the dashboard. */
export type OrderDetailsParams = { data: OrderHistoryRow; fromHome?: boolean; fromOrderApproval?: false };
export type OrderApprovalParams = { data: PendingOrder; fromHome?: boolean; fromOrderApproval: true };

/** Names a card of the checkout below. */
type ValidationsParams = { sessionId: Id };

/** The unit of the pending order, and the products of all its lines. */
export type ReplacementParams = { unitId: Id; productIds: readonly number[] };

export type StackParams = {
  DrawerNavigator: NavigatorScreenParams<HomeParams> | undefined;
  /** How many sign-on pages in a row gave a token that the service refused. Set as the last one closes. */
  Landing: { refusals: number } | undefined;
  SignIn: undefined;
  EntrySplash: undefined;
  UnitSwitch: { title?: string } | undefined;
  /** Shows the level that the user has opened. */
  Classifications: undefined;
  Products: ProductsParams;
  TakeReminder: undefined;
  MoveProduct: { productDetails: ProductRow; syncsAfterMove?: boolean };
  /** For the level that is to hold the item; or for a receipt, whose editor finds it in its parameter `offCatalogItem`. */
  AddOffCatalogItem: { classificationDetails: ListedLevel } | { fromScreen: 'Receving'; customSKU: string };
  CloseInventory: undefined;
  InvnetoryGlobalSearch: undefined;
  AreaPlaceSearch: AreaPlaceSearchParams;
  RemoveInventory: RemovalParams;
  SSOWebView: { url: string; refusals: number };
  Scanner: undefined;
  SpeechToText: VoiceSearchParams | undefined;
  /** `fromSSO`: going back skips the sign-on page. */
  PrimaryUnit: { fromSSO?: boolean } | undefined;
  SelectUnit: SelectUnitParams | undefined;
  /** `showBack`: opened only for reading. */
  PrivacyPolicy: { showBack?: boolean } | undefined;
  BudgetHeader: { budgetResponse: readonly StoreBudgetWorkflow[] } | undefined;
  SwitchUnit: { title?: string } | undefined;
  SubOrderGuide: { data: CategoryTreeRequest; fromCatalog?: boolean };
  OgItems: ProductListParams;
  ProductDetails: ProductDetailsParams;
  /** Opened by `useProductFilter`. */
  Filter: undefined;
  ShoppingListItems: ListItemsParams;
  globalSearchText: TextSearchParams | undefined;
  globalSearchTextInv: TextSearchParams;
  OrderDetails: OrderDetailsParams;
  OrderFilter: undefined;
  ScHome: undefined;
  Checkout: undefined;
  Validations: ValidationsParams;
  OaDetails: { data: PendingOrder };
  /** `replacedProduct` is set by the search. */
  OaReplaceHome: ReplacementParams & { data: DraftLine; replacedProduct?: ChosenProduct };
  OaReplaceProducts: ReplacementParams & { data: DraftLine; searchedText: string };
  OaFilter: undefined;
  TabOgItems: ProductListParams;
  TabOrderDetails: OrderDetailsParams | OrderApprovalParams;
  TabProductReplace: ReplacementParams & { productForReplacement: DraftLine };
  TabSlItems: ListItemsParams;
  TabScHome: undefined;
  TabCheckout: undefined;
  TabValidations: ValidationsParams;
  TabCreateReceipt: CreateReceiptParams;
  TabQuantityReview: QuantityReviewParams;
  TabRemoveInventory: RemovalParams;
  viewImages: { data: readonly RejectionImage[]; unitId: Id; type: RejectionImageKind };
  receiptRejection: ReceiptRejectionParams;
  /** How many photographs the open rejection has already. */
  receiptCamera: { imageCount: number };
  CreateReceipt: CreateReceiptParams;
  AddItems: { receiptId: number; receiptData: ReceiptMainData };
  BarcodeScanAndEnter: { searchLocalDb: boolean };
  QuantityReview: QuantityReviewParams;
};
export type RouteName = keyof StackParams;

declare global {
  namespace ReactNavigation {
    interface RootParamList extends StackParams, Omit<HomeParams, 'SwitchUnit'> {}
  }
}

export const navigation = createNavigationContainerRef<StackParams>();

/** Whether the phone menu lies over the homes. */
export const menuOpen = atom(false);

/** Counts the calls of `showHome`. */
export const homeVisits = atom(0);

const findHomes = () =>
  navigation.isReady()
    ? navigation.getRootState()?.routes.find(({ name }) => name === 'DrawerNavigator')
    : undefined;

/** The homes are on the stack from the end of a sign-in, past the policy gate and with a unit, until the sign-out. */
export const hasHomes = (): boolean => findHomes() !== undefined;

type ShownHome = { name: HomeRoute; params?: object };

const openers = new Map<HomeRoute, ShownHome>();
/** The home that this one was last opened from. */
export const openerOf = (screen: HomeRoute) => openers.get(screen);

/** Shows a home as the selected one, and closes whatever lies above the homes. */
export function showHome<Home extends HomeRoute>(screen: Home, params?: HomeParams[Home]): void {
  const state = findHomes()?.state;
  const former = state?.routes[state.index ?? 0] as ShownHome | undefined;
  if (former && former.name !== screen) openers.set(screen, former);
  select(screen, params);
}

/** Opens the unit switch: one of the homes, unless another screen lies above them. */
export function openUnitSwitch(): void {
  const params = { title: translate('SwitchUnits') };
  // Only the homes' navigator has routes of its own.
  if (navigation.getRootState()?.routes.at(-1)?.state) showHome('SwitchUnit', params);
  else navigation.navigate('SwitchUnit', params);
}

/** Like `showHome`, but for the way back: it is not remembered. */
export function select(selected: HomeRoute, params?: object): void {
  if (!hasHomes()) return; // `popTo` would add the homes to the stack
  menuOpen.set(false);
  if (selected !== 'SwitchUnit') store.dispatch(changeTabNavigationState(selected));
  navigation.dispatch(StackActions.popTo('DrawerNavigator', { screen: selected, params }));
  homeVisits.set(homeVisits.get() + 1);
}

/** Pushes the details: `navigate` would only change the parameters of details that are in front. */
export function openProductDetails(params: ProductDetailsParams): void {
  const front = navigation.getCurrentRoute();
  const shown = front?.name === 'ProductDetails' ? (front.params as ProductDetailsParams).data : null;
  if (shown?.productId === params.data.productId) return; // a double press
  navigation.dispatch(StackActions.push('ProductDetails', params));
}

/** A shopping list that is open below is replaced by this one. */
export function openList(data: ListItemsParams['data']): void {
  navigation.navigate(isTablet ? 'TabSlItems' : 'ShoppingListItems', { data }, { pop: true });
}

/** Resets the stack to this screen. */
export function startAt(name: 'Landing' | 'DrawerNavigator'): void {
  menuOpen.set(false);
  navigation.resetRoot({ index: 0, routes: [{ name }] });
}
