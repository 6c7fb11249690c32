import { ReactNode, useState } from 'react';

import { LazyDragList } from '#/components/products/LazyDragList';
import { useBusy } from '#/components/useBusy';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { storeSequence } from '#/offline/products';
import type { ProductRow } from '#/offline/schema';
import { translate } from '#/texts';

import { FootButton } from '../InventoryScreen';

type ResequenceProps = {
  rows: readonly ProductRow[];
  header: ReactNode;
  /** Offers the next page. */
  more?: ReactNode;
  onDone: () => void;
};

/** The rows to be dragged into a new order, which Done stores. Those of a further page follow. */
export function Resequence({ rows, header, more, onDone }: ResequenceProps) {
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
      <FootButton text={translate('Done')} onPress={() => void run(finish)} />
    </>
  );
}
