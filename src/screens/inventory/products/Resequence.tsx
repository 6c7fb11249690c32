import { ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Button } from '#/components/controls/Button';
import { LazyDragList } from '#/components/products/LazyDragList';
import { useBusy } from '#/components/useBusy';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { colors } from '#/foundation/theme';
import { storeSequence } from '#/offline/products';
import type { ProductRow } from '#/offline/schema';
import { translate } from '#/texts';

type ResequenceProps = {
  rows: readonly ProductRow[];
  header: ReactNode;
  /** Offers the next page. */
  more?: ReactNode;
  onDone: () => void;
};

/** The rows to be dragged into a new order, which Done stores. Those of a further page follow. */
export function Resequence({ rows, header, more, onDone }: ResequenceProps) {
  const { bottom } = useSafeAreaInsets();
  const [moved, setMoved] = useState(rows);
  const { run } = useBusy();
  const isKnown = new Set(moved.map(({ productId }) => productId));
  const arranged = [...moved, ...rows.filter(({ productId }) => !isKnown.has(productId))];

  async function finish() {
    logConsolesOnCrashlytics('update sequence called sub location');
    await storeSequence(arranged);
    onDone();
  }
  return (
    <>
      {header}
      <LazyDragList
        rows={arranged}
        keyOf={({ productId }) => String(productId)}
        pictureOf={({ imageUrl }) => imageUrl}
        nameOf={({ productDescription }) => productDescription}
        onReorder={setMoved}
        footer={more}
      />
      <View style={[styles.done, { paddingBottom: bottom + 8 }]}>
        <Button buttonText={translate('Done')} onButtonPress={() => void run(finish)} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  done: {
    padding: 8,
    borderTopWidth: 1,
    borderTopColor: colors.grayScale1,
    backgroundColor: colors.white,
  },
});
