import { ReactNode, useState } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';
import Animated, { useAnimatedRef } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import Sortable from 'react-native-sortables';

import { Button } from '#/components/controls/Button';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { ProductPicture } from '#/components/products/ProductCells';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { images } from '#/foundation/images';
import { colors, FONT_FAMILY, normalize, textSize } from '#/foundation/theme';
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
  const scroll = useAnimatedRef<Animated.ScrollView>();
  const [moved, setMoved] = useState(rows);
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
      <Animated.ScrollView ref={scroll} style={styles.list} contentContainerStyle={styles.rows}>
        <Sortable.Grid
          columns={1}
          rowGap={6}
          data={arranged}
          keyExtractor={({ productId }) => String(productId)}
          renderItem={({ item }) => <DragRow row={item} />}
          onDragEnd={({ data }) => setMoved(data)}
          overDrag="vertical"
          scrollableRef={scroll}
        />
        {more}
      </Animated.ScrollView>
      <View style={[styles.done, { paddingBottom: bottom + 8 }]}>
        <Button buttonText={translate('Done')} onButtonPress={() => void finish()} />
      </View>
    </>
  );
}

const DragRow = ({ row }: { row: ProductRow }) => (
  <View style={styles.row}>
    <Image source={images.DraggableDots} alt="" style={styles.handle} />
    <ProductPicture uri={row.imageUrl} size={40} />
    <Text style={styles.name}>{row.productDescription}</Text>
  </View>
);

const styles = StyleSheet.create({
  list: { flex: 1 },
  rows: { paddingHorizontal: 16, paddingBottom: 8 },
  row: {
    minHeight: TOUCH_TARGET + 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 8,
    borderWidth: 1,
    borderColor: '#DFE2E2',
    borderRadius: 8,
    backgroundColor: colors.white,
  },
  handle: { width: normalize(20), height: normalize(20), resizeMode: 'contain' },
  name: { flex: 1, color: colors.blackShade, fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(14) },
  done: {
    padding: 8,
    borderTopWidth: 1,
    borderTopColor: colors.grayScale1,
    backgroundColor: colors.white,
  },
});
