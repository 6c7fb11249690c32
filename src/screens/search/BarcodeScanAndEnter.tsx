import { useBarcodeOverlay } from '#/components/search/BarcodeOverlay';
import { useGoBack } from '#/components/useGoBack';

// Routes that are nothing but the barcode overlay, and end with it.

/** Finds an item of the inventory on the device, to take it out of stock. */
export const BarcodeScanAndEnter = () => <OverlayRoute mode="inventory" />;

export const ScannerScreen = () => <OverlayRoute mode="catalog" />;

function OverlayRoute({ mode }: { mode: 'inventory' | 'catalog' }) {
  const goBack = useGoBack();
  return useBarcodeOverlay({ mode, startsOpen: true, onClose: goBack }).element;
}
