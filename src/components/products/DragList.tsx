import { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import Animated, { useAnimatedRef } from 'react-native-reanimated';
import Sortable from 'react-native-sortables';

import { images } from '#/foundation/images';
import { colors, normalize, textBold } from '#/foundation/theme';

import { DecorativeImage } from '../controls/DecorativeImage';
import { TOUCH_TARGET } from '../controls/IconButton';
import { ProductPicture } from './ProductCells';

export type DragListProps<Row> = {
  rows: readonly Row[];
  keyOf: (row: Row) => string;
  pictureOf: (row: Row) => string | null | undefined;
  nameOf: (row: Row) => string | null | undefined;
  /** Is told all rows in their new order, after each drag. */
  onReorder: (rows: Row[]) => void;
  /** Scrolls with the rows. */
  footer?: ReactNode;
};

/**
 * Products to be dragged into a new order after a long press. It fills its parent and renders every row.
 * Its libraries are large: reach it only through `LazyDragList`, which is also why the gestures' root stands here.
 */
export function DragList<Row>({ rows, keyOf, pictureOf, nameOf, onReorder, footer }: DragListProps<Row>) {
  const scroll = useAnimatedRef<Animated.ScrollView>();
  return (
    <GestureHandlerRootView style={styles.list}>
      <Animated.ScrollView
        ref={scroll}
        tabIndex={0} // nothing in it can be pressed, but the keyboard must be able to scroll it
        style={styles.list}
        contentContainerStyle={styles.rows}
      >
        <Sortable.Grid
          columns={1}
          rowGap={6}
          data={[...rows]}
          keyExtractor={keyOf}
          renderItem={({ item }) => (
            <View style={styles.row}>
              <DecorativeImage source={images.DraggableDots} style={styles.handle} />
              <ProductPicture uri={pictureOf(item)} size={40} />
              <Text style={styles.name}>{nameOf(item)}</Text>
            </View>
          )}
          onDragEnd={({ data }) => onReorder(data)}
          overDrag="vertical"
          scrollableRef={scroll}
        />
        {footer}
      </Animated.ScrollView>
    </GestureHandlerRootView>
  );
}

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
  name: { flex: 1, ...textBold(14) },
});
