/*
 * Shows the banner for each of its four types, opened by a button and closed by its cross. A
 * written state also plays the change from lost to restored connection, which fixed properties
 * can't show.
 */
import { useState } from 'react';

import { ToastMessage } from '#/components/layers/Banner';
import { Button } from '#/components/controls/Button';

import { closes, Page, show } from '../show';

const page = show(ToastMessage, {
  hears: { onCrossPress: closes },
  opens: true,
  common: { top: 20 },
  states: {
    'connection lost': { type: 1, shouldShowCross: true },
    'not synced': { type: 2 },
    'a warning of the screen': {
      type: 2,
      message: 'Some products of the list could not be added to the cart. Look at the list to see which.',
      shouldShowCross: true,
    },
    'connection back': { type: 3, shouldShowCross: true },
    syncing: { type: 4, ShouldShowLoader: true },
  },
});

/** The connection comes back while the banner says that it is lost. */
function LostAndBack() {
  // Null means no banner; 1 and 3 are passed on as its type.
  const [type, setType] = useState<1 | 3 | null>(null);
  function lose() {
    setType(1);
    // Both timers count from the press: type 3 comes after 1.5 s and stays until 4 s, so for 2.5
    // s.
    setTimeout(() => setType(3), 1500);
    setTimeout(() => setType(null), 4000);
  }
  // The banner keeps its place when 1 becomes 3, so React updates the same instance and does not
  // mount a new one.
  return (
    <>
      <Button buttonText="Lose the connection" onButtonPress={lose} />
      {type && <ToastMessage type={type} top={20} />}
    </>
  );
}

export default { ...page, states: { ...page.states, 'lost, and back': LostAndBack } } satisfies Page;
