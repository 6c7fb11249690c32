/*
 * Draws products as a vertical list inside a sideways scroll view. The head lies in the outer one,
 * so titles move sideways with their cells but stay in place while the rows scroll. The rows pass
 * through `useRowDrag` first, and everything below reads the order it returns, not the prop.
 * Entering or editing a count scrolls its field into view. List and drag both rely on all rows
 * having the same fixed height.
 */
import { ReactNode, useMemo, useRef, useState } from 'react';
import { FlatList, ScrollView, StyleSheet, Text, View } from 'react-native';

import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { FieldList } from '#/components/fields/FieldList';
import { atom, useStableCallback } from '#/foundation/atom';
import type { ProductRow } from '#/offline/schema';
import { useRights } from '#/session/rights';
import { translate } from '#/texts';

import type { ProductRows } from '../../products/useProductRows';
import { shared } from '../styles';
import { ColumnKey, tableColumns, TableMode } from './columns';
import { PagesForKeypad, revealFocused } from './keypad';
import { TableHead } from './TableHead';
import { rowHeight, TableRow, widthOf } from './TableRow';
import { useRowDrag } from './useRowDrag';

type ProductsTableViewProps = {
  mode: TableMode;
  rows: readonly ProductRow[];
  /** Until it is true, an empty list does not mean "no products". */
  isLoaded: boolean;
  columnKeys: readonly ColumnKey[];
  /**
   * Product ids, not places in the list, so a choice survives sorting and paging.
   */
  chosen: ReadonlySet<number>;
  selectProd: (row: ProductRow) => void;
  /** Shown above the rows' boxes. */
  choiceBox: ReactNode;
  /** Replaces the column titles. */
  selectionBar?: ReactNode;
  /** Counts and pages. */
  counting?: ProductRows;
  hasGrips: boolean;
  /** Without it the grips do nothing. */
  onDragEnd?: (rows: readonly ProductRow[]) => Promise<unknown>;
};

/** Products as a wide table that scrolls both ways below its head. */
export function ProductsTableView({
  mode,
  columnKeys,
  chosen,
  selectProd,
  counting,
  hasGrips,
  selectionBar,
  ...props
}: ProductsTableViewProps) {
  const may = useRights();
  const list = useRef<FlatList<ProductRow>>(null);
  const sideways = useRef<ScrollView>(null);
  // Made once by the lazy initializer. Scroll events write here instead of into React state, so
  // scrolling sideways doesn't render the table; `showCounts` reads the latest values when it
  // needs them.
  const [across] = useState(() => atom({ offset: 0, width: 0 }));
  const hasBoxes = may('MANAGE_INVENTORY_LIST');
  const mayCount = may('TAKE_INVENTORY');
  // Memoized by hand: the React Compiler doesn't, and new columns would re-render every cell at every digit.
  const columns = useMemo(() => tableColumns(columnKeys, mode, mayCount), [columnKeys, mode, mayCount]);
  // The width before the first column: the grip and the check box each add one `TOUCH_TARGET` if
  // shown, so it is 0 with neither. `showCounts` and the table's width both build on it.
  const lead = (Number(hasGrips) + Number(hasBoxes)) * TOUCH_TARGET;
  // It is -1 while the column is not shown. `showCounts` may ignore that, because the handlers
  // that call it are used only by the fields in this very column.
  const countsAt = columns.findIndex(({ key }) => key === 'invCount');

  // `lifted` is the product id of the row in hand, or null. While it is set, both scroll views are
  // locked, so that the finger moves the row and not the table.
  const { rows, lifted, lift, releaseGrip, frame, onScroll } = useRowDrag({
    rows: props.rows,
    keyOf,
    rowHeight,
    scrollTo: (offset) => list.current?.scrollToOffset({ offset, animated: false }),
    onDragEnd: props.onDragEnd,
  });

  const scrollTo = (index: number, animated = false) =>
    list.current?.scrollToIndex({ index, viewPosition: 0.5, animated });
  function showCounts() {
    const { offset, width } = across.get();
    const [left, right] = [
      lead + widthOf(columns.slice(0, countsAt)),
      lead + widthOf(columns.slice(0, countsAt + 1)),
    ];
    // Scrolls only if the column is cut off on either side, and then sets its right edge to the
    // right edge of the view. With edges at 400 and 500 and a view of 450 at offset 0, x becomes
    // 50. The maximum keeps x from going negative where the column ends within the first view.
    if (left < offset || right > offset + width)
      sideways.current?.scrollTo({ x: Math.max(0, right - width), animated: false });
  }
  const enter = useStableCallback((row: ProductRow, index: number) => {
    counting?.enter(row);
    scrollTo(index, true);
    showCounts();
  });
  // Shows the column again at each change, since the table can be scrolled sideways while a field
  // keeps the focus. Without `counting` nothing is stored and the answer is false.
  const edit = useStableCallback<Parameters<ProductRows['edit']>, boolean>((...change) => {
    showCounts();
    return counting?.edit(...change) ?? false;
  });
  const leave = counting?.leave;
  const loadMore = () => counting?.hasMore && counting.more();

  // The explicit width makes the table as wide as its columns, even beyond the screen, and
  // `flexGrow` stretches it where the screen is wider. Taps are handled while the keyboard is up,
  // so moving to another field takes one tap, not two.
  return (
    <View style={styles.fill}>
      {selectionBar}
      <ScrollView
        ref={sideways}
        horizontal
        bounces={false}
        scrollEnabled={lifted === null}
        keyboardShouldPersistTaps="handled"
        onLayout={({ nativeEvent }) => across.set({ ...across.get(), width: nativeEvent.layout.width })}
        onScroll={({ nativeEvent }) => across.set({ ...across.get(), offset: nativeEvent.contentOffset.x })}
        scrollEventThrottle={50}
        contentContainerStyle={styles.content}
      >
        <View style={[styles.table, { width: lead + widthOf(columns) + 16 }]}>
          {!selectionBar && <TableHead {...{ columns, hasGrips }} choiceBox={hasBoxes && props.choiceBox} />}
          <View style={styles.fill} {...frame}>
            <FieldList
              ref={list}
              data={rows}
              keyExtractor={(row) => String(keyOf(row))}
              renderItem={({ item: row, index }) => (
                <TableRow
                  {...{ row, index, mode, columns, hasGrips, edit, enter, leave, lift, releaseGrip }}
                  isChosen={chosen.has(row.productId)}
                  isLifted={lifted === row.productId}
                  selectProd={hasBoxes ? selectProd : undefined}
                />
              )}
              getItemLayout={getItemLayout}
              initialNumToRender={5}
              onEndReached={loadMore}
              onEndReachedThreshold={1}
              onScroll={onScroll}
              onLayout={revealFocused}
              scrollEnabled={lifted === null}
              bounces={false}
              insetBottom={mode !== 'unassigned'}
              showsVerticalScrollIndicator={false}
            />
          </View>
        </View>
      </ScrollView>
      {props.isLoaded && rows.length === 0 && (
        <Text style={[shared.empty, styles.empty]}>{translate('NoProductToDisplay')}</Text>
      )}
      {counting && <PagesForKeypad total={counting.total} loaded={rows.length} {...{ loadMore, scrollTo }} />}
    </View>
  );
}

const keyOf = ({ productId }: ProductRow) => productId;
/**
 * Gives the place of a row without measuring it, so `scrollToIndex` also reaches rows that are not
 * drawn yet. With a height of 100, row 7 starts at 700. It holds only while each row is exactly
 * `rowHeight` high and nothing stands above the first one inside the list.
 */
const getItemLayout = (_: unknown, index: number) => ({
  index,
  length: rowHeight,
  offset: index * rowHeight,
});

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { flexGrow: 1 },
  table: { flexGrow: 1 },
  // Outside the sideways scroll view, whose middle is out of view.
  empty: { position: 'absolute', top: 2 * TOUCH_TARGET, left: 0, right: 0 },
});
