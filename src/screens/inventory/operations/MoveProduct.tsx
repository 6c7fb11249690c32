/*
 * Shows the two steps of moving a single product inside one form. The route supplies the product,
 * and `useMove` holds the state both steps share: the chosen target, the tree and the quantities.
 * While no target is set the tree is shown, and choosing a level there brings up the quantities.
 * Back goes through the same state, so the steps are not separate routes.
 */
import { RouteProp, useRoute } from '@react-navigation/native';
import { useEffect } from 'react';

import { FormFrame } from '#/components/fields/FormFrame';
import type { StackParams } from '#/components/navigation';
import { useGoBack } from '#/components/useGoBack';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';

import { BannerRoom } from '../BannerRoom';
import { InventoryBanners } from '../InventoryBanners';
import { askForManualSync } from '../products/useEdits';
import { MoveQuantities } from './MoveQuantities';
import { TargetTree } from './TargetTree';
import { useMove } from './useMove';

const lines = {
  sent: 'Move Product API called',
  done: ['Move product API success', 'Locations fetch called after move product success'],
  refused: 'Move product API error',
  renewed: 'Products API success after move product & locations API success',
  notRenewed: 'Products API error after move product & fetch locations success',
};

/** Moves a product on phones: first where to, then how much of it. */
export function MoveProduct() {
  const { productDetails, syncsAfterMove } = useRoute<RouteProp<StackParams, 'MoveProduct'>>().params;
  const onClose = useGoBack();
  // `useMove` takes a list, so the one product is wrapped in an array. The sync request is handed
  // over only when the route asked for it.
  const move = useMove([productDetails], {
    checksUnassigned: false,
    closesAtOnce: false,
    lines,
    onClose,
    onMoved: syncsAfterMove ? askForManualSync : undefined,
  });
  // The empty dependency list ties this to mounting: going back from the quantities to the tree
  // does not log again.
  useEffect(() => logConsolesOnCrashlytics('Move Product Screen focus'), []);

  // Serves the close button only; the header's Back runs `move.back` and stays in the form.
  function cross() {
    logConsolesOnCrashlytics('Exit from move product');
    onClose();
  }

  return (
    <FormFrame
      title={move.title}
      onClose={cross}
      header={{ showBack: move.target !== null, goBack: move.back }}
    >
      <BannerRoom />
      {move.target ? <MoveQuantities move={move} /> : <TargetTree {...move.tree} onChoose={move.choose} />}
      <InventoryBanners />
    </FormFrame>
  );
}
