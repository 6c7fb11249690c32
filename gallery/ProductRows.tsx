import { memo, useRef, useState } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';

import { Button } from '#/components/controls/Button';
import { KeyboardBottomView } from '#/components/quantities/KeyboardBottomView';
import { useKeypadRows } from '#/components/quantities/useKeypadRows';
import { Counter } from '#/components/quantities/QuantityField';
import { isTablet } from '#/foundation/device';
import { atom, Atom, useAtom } from '#/foundation/atom';
import type { Quantity } from '#/foundation/quantity';
import { colors, textRegular, textSize } from '#/foundation/theme';

type ProductRowsProps = {
  total: number;
  /** Rows come in pages of so many, each after a moment. */
  pageSize?: number;
};

/** A long list of products to type into, with the keypad on tablets: what a screen of the app hands to the fields. */
export function ProductRows({ total, pageSize = total }: ProductRowsProps) {
  const list = useRef<FlatList<number>>(null);
  const [loaded, setLoaded] = useState(pageSize);
  const [isReversed, setReversed] = useState(false);
  const numbers = Array.from({ length: loaded }, (_, index) => (isReversed ? total - index : index + 1));

  async function loadUpTo(row: number) {
    if (row < loaded) return;
    await pause(300);
    setLoaded(Math.min(total, Math.ceil((row + 1) / pageSize) * pageSize));
    await pause(50); // the list draws the page
  }
  useKeypadRows({
    count: total,
    async reveal(row) {
      await loadUpTo(row);
      list.current?.scrollToIndex({ index: row, viewPosition: 0.5, animated: false });
    },
  });

  return (
    <KeyboardBottomView enable={isTablet}>
      <View style={styles.bar}>
        <Button buttonText="Turn the order round" onButtonPress={() => setReversed(!isReversed)} />
      </View>
      <FlatList
        ref={list}
        data={numbers}
        keyExtractor={String}
        renderItem={draw}
        getItemLayout={layout}
        onEndReached={() => void loadUpTo(Math.min(loaded, total - 1))}
        keyboardShouldPersistTaps="handled"
        windowSize={3}
        initialNumToRender={14}
        maxToRenderPerBatch={4}
        updateCellsBatchingPeriod={16}
      />
    </KeyboardBottomView>
  );
}

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

const HEIGHT = isTablet ? 64 : 56 + textSize(28);
const layout = (_: unknown, index: number) => ({ length: HEIGHT, offset: HEIGHT * index, index });
const draw = ({ item, index }: { item: number; index: number }) => <Row product={item} row={index} />;

/** Each quantity by itself, outside React: a digit draws one field, and what scrolled away keeps its value. */
const quantities = new Map<string, Atom<Quantity>>();
function quantityOf(name: string): Atom<Quantity> {
  const known = quantities.get(name) ?? atom<Quantity>(null);
  quantities.set(name, known);
  return known;
}

const Row = memo(function Row({ product, row }: { product: number; row: number }) {
  return (
    <View style={styles.row}>
      <Text style={styles.name} numberOfLines={1}>{`Product ${product}`}</Text>
      <View style={styles.fields}>
        <Field name={`Product ${product}, case`} row={row} column={0} />
        <Field name={`Product ${product}, each`} row={row} column={1} />
      </View>
    </View>
  );
});

function Field({ name, row, column }: { name: string; row: number; column: number }) {
  const quantity = quantityOf(name);
  return (
    <View style={styles.field}>
      <Counter
        name={name}
        value={useAtom(quantity)}
        cap={999}
        position={[row, column]}
        onChangeText={quantity.set}
        onPressCounter={(_, next) => quantity.set(next)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { alignItems: 'flex-start', padding: 8 },
  row: {
    height: HEIGHT,
    paddingHorizontal: 8,
    flexDirection: isTablet ? 'row' : 'column',
    alignItems: isTablet ? 'center' : 'stretch',
    justifyContent: 'center',
    backgroundColor: colors.white,
  },
  name: { flexGrow: isTablet ? 1 : 0, flexShrink: 1, ...textRegular(15) },
  fields: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  field: { flexShrink: 1 },
});
