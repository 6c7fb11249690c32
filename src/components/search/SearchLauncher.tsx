import type { AnalyticsEventName } from '#/foundation/analytics';
import { logEnterpriseEvent } from '#/session/events';
import { whenOnline } from '#/store/online';

import { useBarcodeOverlay } from './BarcodeOverlay';
import { BottomFloatingButton } from './BottomFloatingButton';
import { navigation } from '../navigation';

const hosts = {
  dashboard: { mode: 'assign', logsEvents: true },
  shoppingList: { mode: 'catalog', logsEvents: false },
} as const;

/** The floating button that searches the service's products: by text, by voice or by barcode. */
export function SearchLauncher({ host }: { host: keyof typeof hosts }) {
  const { mode, logsEvents } = hosts[host];
  const barcode = useBarcodeOverlay({ mode, internetCheck: true });
  const way = (open: () => void, event: AnalyticsEventName) =>
    whenOnline(() => {
      open();
      if (logsEvents) logEnterpriseEvent(event);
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
