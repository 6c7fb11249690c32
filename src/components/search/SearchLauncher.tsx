import { AnalyticsEventName, logEvent } from '#/foundation/analytics';
import { isTablet } from '#/foundation/device';
import { whenOnline } from '#/session/rights';
import { asRecord } from '#/store/read';
import { store } from '#/store/store';

import { useBarcodeOverlay } from './BarcodeOverlay';
import { BottomFloatingButton } from './BottomFloatingButton';
import { navigation } from '../navigation';

/** The floating button that searches the service's products: by text, by voice or by barcode. */
export function SearchLauncher() {
  const barcode = useBarcodeOverlay({ onCode: showProducts, internetCheck: true });
  const way = (open: () => void, event: AnalyticsEventName) =>
    whenOnline(() => {
      open();
      report(event);
    });
  return (
    <>
      <BottomFloatingButton
        onPressText={way(() => navigation.navigate('globalSearchText'), 'GlobalTextSearchScreen')}
        onPressMic={way(() => navigation.navigate('SpeechToText'), 'GlobalVoiceSearchScreen')}
        onPressScan={way(barcode.open, 'GlobalBarcodeSearchScreen')}
      />
      {barcode.element}
    </>
  );
}

const showProducts = (searchedText: string) =>
  navigation.navigate(isTablet ? 'TabOgItems' : 'OgItems', {
    data: 'FROM_SEARCH',
    searchedText,
    fromBarcode: true,
  });

function report(event: AnalyticsEventName): void {
  const info = asRecord(store.getState().signInReducer.loginInfo, 'username');
  logEvent(event, {
    enterpriseId: String(info?.enterpriseOrganizationId ?? 0),
    enterpriseCode: info?.enterpriseCode ?? '',
  });
}
