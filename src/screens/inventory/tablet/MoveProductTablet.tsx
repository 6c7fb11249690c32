import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';

import { FormFrame } from '#/components/fields/FormFrame';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { heightScale } from '#/foundation/theme';
import type { ProductRow } from '#/offline/schema';
import { flushCounts } from '#/offline/sync/sync';

import { MoveQuantities } from '../operations/MoveQuantities';
import { TargetTree } from '../operations/TargetTree';
import { useMove } from '../operations/useMove';

type MoveProductTabletProps = {
  /** All of one level. */
  productsToMove: readonly ProductRow[];
  closeMoveItemModal: () => void;
  /** Called long after the dialog has closed. */
  onMoved: () => void;
};

const lines = {
  typed: 'onCounterTextChange function called - move item',
  pressed: 'onCounterPress function called - move item',
  sent: 'MoveProductItem API called - move item',
};

/** Moves products on tablets: first where to, then how much of each. */
export function MoveProductTablet({ productsToMove, closeMoveItemModal, onMoved }: MoveProductTabletProps) {
  function onClose() {
    logConsolesOnCrashlytics('close move item modal - move item');
    closeMoveItemModal();
  }
  const move = useMove(productsToMove, {
    checksUnassigned: true,
    closesAtOnce: true,
    lines,
    onClose,
    onMoved,
  });
  useEffect(() => {
    logConsolesOnCrashlytics('Move item screen focus');
    void flushCounts();
  }, []);

  return (
    <FormFrame
      title={move.title}
      width={563}
      onClose={onClose}
      header={{ showBack: move.target !== null, goBack: move.back }}
    >
      <View style={styles.body}>
        {move.target ? <MoveQuantities move={move} /> : <TargetTree {...move.tree} onChoose={move.choose} />}
      </View>
    </FormFrame>
  );
}

const styles = StyleSheet.create({ body: { height: heightScale(580), flexShrink: 1 } });
