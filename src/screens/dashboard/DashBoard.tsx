import { ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { AcknowledgeAnnouncement } from '#/components/bulletins/AcknowledgeAnnouncement';
import { LoadFailed } from '#/components/controls/EmptyView';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { ErrorBoundary } from '#/components/layers/ErrorBoundary';
import { Loader } from '#/components/layers/Loader';
import { MainHeader } from '#/components/frames/MainHeader';
import { menuOpen, navigation } from '#/components/navigation';
import { OrderCutoff } from '#/components/frames/OrderCutoff';
import { SearchLauncher } from '#/components/search/SearchLauncher';
import { TabletFrame } from '#/components/frames/TabletFrame';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, heightScale, normalize, textBold, textRegular, widthScale } from '#/foundation/theme';
import { askUser, DashboardData, refreshDashboard } from '#/session/dashboard';
import { inventoryRights, useRights } from '#/session/rights';
import { asList } from '#/store/read';
import { useAppSelector } from '#/store/store';
import { titled, translate } from '#/texts';

import { Announcements } from './Announcements';
import { dashBoardStyles, margin } from '#/components/orders/dashBoardStyles';
import { isCloseToCutoff } from '#/store/accounts';
import { useLoginInfo } from '#/store/signedIn';
import { InventoryCard } from './InventoryCard';
import { OrdersToApprove } from './OrdersToApprove';
import { PlacedOrders } from './PlacedOrders';
import { PostLoginPrompts } from './PostLoginPrompts';
import { ShoppingLists } from './ShoppingLists';
import { useDashboard } from './useDashboard';

/** What matters today, as far as the user's rights allow and there is something to show. */
export function DashBoard() {
  const dashboard = useDashboard();
  return (
    <>
      {isTablet ? (
        <TabletFrame busy={dashboard.busy}>
          <Sections dashboard={dashboard} />
        </TabletFrame>
      ) : (
        <PhoneDashboard dashboard={dashboard} />
      )}
      {dashboard.prompts && <PostLoginPrompts first={dashboard.prompts} onDone={() => askUser(null)} />}
    </>
  );
}

function PhoneDashboard({ dashboard }: { dashboard: DashboardData }) {
  const accounts = asList(useAppSelector((state) => state.dashBoardReducer.accounts));
  const [showsAccounts, setShowsAccounts] = useState(false);
  return (
    <View style={styles.page}>
      <MainHeader
        headerText={titled('accounts')}
        isUnitUser={!accounts.some((account) => account.accountCutOffTimes?.length)}
        isDropdownOpen={showsAccounts}
        onPressDown={() => setShowsAccounts(!showsAccounts)}
        shouldShowError={accounts.some(isCloseToCutoff)}
        showToggle
        onPressToggle={() => {
          setShowsAccounts(false);
          menuOpen.set(true);
        }}
        showCart
        showCartItems
        onCartPress={() => {
          setShowsAccounts(false);
          navigation.navigate('ScHome');
        }}
      />
      {showsAccounts && <OrderCutoff />}
      {/* Stays mounted: it knows which lists are in the cart. */}
      <View collapsable={false} style={showsAccounts ? styles.hidden : styles.fill}>
        <Sections dashboard={dashboard} />
      </View>
      <AcknowledgeAnnouncement />
      {dashboard.busy && <Loader />}
    </View>
  );
}

function Sections({ dashboard }: { dashboard: DashboardData }) {
  const may = useRights();
  const isSyncOn = useAppSelector((state) => state.inventoryReducer.autoSyncEnabled);
  const orders = may('VIEW_PREVIOUS_ORDERS') && dashboard.orders.length > 0 && (
    <PlacedOrders orders={dashboard.orders} />
  );
  const inventory = inventoryRights.every(may) && (dashboard.summary !== null || !isSyncOn) && (
    <InventoryCard dashboard={dashboard} />
  );
  const guarded = (section: ReactNode) => (
    <ErrorBoundary resetKey={dashboard} fallback={sectionFault}>
      {section}
    </ErrorBoundary>
  );

  return (
    <>
      <ScrollView
        bounces={false}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.sections}
      >
        {guarded(<Greeting />)}
        {isTablet && (
          <View style={styles.welcomeRow}>
            {guarded(<Welcome />)}
            {guarded(inventory)}
          </View>
        )}
        {guarded(<Announcements />)}
        {guarded(orders)}
        {isTablet &&
          may('APPROVE_WORKFLOWS') &&
          dashboard.approvals.length > 0 &&
          guarded(<OrdersToApprove orders={dashboard.approvals} />)}
        {!isTablet && guarded(inventory)}
        {may('ACCESS_MOBILE_APP_ORDERING_MODULE') &&
          may('VIEW_TEMPLATE_FOR_UNITS') &&
          dashboard.lists.length > 0 &&
          guarded(<ShoppingLists lists={dashboard.lists} />)}
      </ScrollView>
      {may('ACCESS_MOBILE_APP_ORDERING_MODULE') && <SearchLauncher host="dashboard" />}
    </>
  );
}

/** The same data would throw again: the section retries with the refreshed data. */
const sectionFault = () => <LoadFailed onRetry={() => void refreshDashboard()} />;

function Greeting() {
  const info = useLoginInfo();
  if (!info) return null;
  return (
    <View style={styles.greeting}>
      <Text role="heading" style={styles.hello}>
        {isTablet ? translate('Home') : `${translate('Hello')} ${info.fullName ?? ''}!`}
      </Text>
      {!isTablet && <Text style={styles.message}>{translate('homeMsg')}</Text>}
    </View>
  );
}

function Welcome() {
  return (
    <View style={[dashBoardStyles.horizontalItem, styles.welcome]}>
      <View style={styles.welcomeTexts}>
        <Text style={styles.hello}>
          {translate('Hello')}, {useLoginInfo()?.fullName}!
        </Text>
        <Text style={styles.welcomeMessage}>{translate('homeMsgTab')}</Text>
      </View>
      <View>
        <DecorativeImage source={images.StoreBg} style={styles.store} />
        <DecorativeImage source={images.Store} style={[styles.store, StyleSheet.absoluteFill]} />
      </View>
    </View>
  );
}

const storeSize = normalize(150);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.screenBackground },
  fill: { flex: 1 },
  hidden: { display: 'none' },
  sections: { paddingBottom: heightScale(80) + 16 },
  greeting: { paddingHorizontal: margin, paddingTop: heightScale(14) },
  hello: textBold(24),
  message: { marginTop: 2, ...textRegular(14, colors.grayScale3) },
  welcomeRow: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    marginTop: heightScale(12),
    paddingHorizontal: margin,
  },
  welcome: {
    width: '65%',
    minHeight: heightScale(214),
    flexDirection: 'row',
    alignItems: 'center',
    gap: widthScale(16),
    padding: widthScale(24),
  },
  welcomeTexts: { flex: 1, gap: heightScale(8) },
  welcomeMessage: textRegular(18, colors.grey),
  store: { width: storeSize, height: storeSize, resizeMode: 'contain' },
});
