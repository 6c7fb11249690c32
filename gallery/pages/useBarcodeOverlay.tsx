/*
 * Shows the barcode overlay as a host uses it: a button calls the hook's `open`, and the returned
 * `element` must be drawn for it to appear.
 */
import { useBarcodeOverlay } from '#/components/search/BarcodeOverlay';
import { Button } from '#/components/controls/Button';

import type { Page, Tell } from '../show';

/**
 * A hook needs a component, so each setting of `internetCheck` gets its own.
 */
const stateOf = (internetCheck: boolean) =>
  function Host({ tell }: { tell: Tell }) {
    const { open, element } = useBarcodeOverlay({ onCode: (code) => tell('onCode', code), internetCheck });
    return (
      <>
        <Button buttonText="Open" onButtonPress={open} />
        {element}
      </>
    );
  };

export default {
  states: { 'works offline': stateOf(false), 'needs a connection': stateOf(true) },
} satisfies Page;
