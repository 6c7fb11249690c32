import type { AnalyticsEventName } from '#/foundation/analytics';
import { isTablet } from '#/foundation/device';
import { logEnterpriseEvent } from '#/session/events';
import { whenOnline } from '#/session/rights';

import { useBarcodeOverlay } from './BarcodeOverlay';
import { BottomFloatingButton } from './BottomFloatingButton';
import { navigation } from '../navigation';

/** The floating button that searches the service's products: by text, by voice or by barcode. */
export function SearchLauncher() {
  const barcode = useBarcodeOverlay({ onCode: showProducts, internetCheck: true });
  const way = (open: () => void, event: AnalyticsEventName) =>
    whenOnline(() => {
      open();
      logEnterpriseEvent(event);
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
