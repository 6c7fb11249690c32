import { Ref, useImperativeHandle, useRef } from 'react';
import { FlatList, FlatListProps, ViewToken } from 'react-native';

import { useStableCallback } from '#/foundation/atom';

import { FieldScrollProps, useFieldScrolling } from './FieldScrollView';
import type { KeypadRows } from '../quantities/inputFocusRegistry';
import { useKeypadRows } from '../quantities/Keypad';

type FieldListProps<Row> = FlatListProps<Row> &
  FieldScrollProps & {
    /**
     * Lets Next go on to rows that are not rendered yet, where a field's `position` names its row's index in `data`.
     * One list on a screen may. With another numbering, call `useKeypadRows` and `scrollToRow` yourself.
     */
    revealsRows?: boolean;
    ref?: Ref<FlatList<Row> | null>;
  };

/**
 * The list for rows with text fields, and for all that load by pages: a `FieldScrollView` that renders only the rows in
 * view, in batches small enough not to delay typing.
 */
export function FieldList<Row>({
  insetBottom,
  contentContainerStyle,
  revealsRows,
  ref,
  ...props
}: FieldListProps<Row>) {
  const list = useRef<FlatList<Row>>(null);
  useImperativeHandle<FlatList<Row> | null, FlatList<Row> | null>(ref, () => list.current, []);
  const scrolling = useFieldScrolling({ insetBottom, contentContainerStyle });
  // `FlatList` looks for its end only while it scrolls: if it renders its last rows after that, it never calls
  // `onEndReached`, and the next page would not come.
  const onViewableItemsChanged = useStableCallback(({ viewableItems }: { viewableItems: ViewToken[] }) => {
    const last = (props.data?.length ?? 0) - 1;
    if (viewableItems.at(-1)?.index === last) props.onEndReached?.({ distanceFromEnd: 0 });
  });
  return (
    <>
      <FlatList
        ref={list}
        onScrollToIndexFailed={({ index, averageItemLength }) =>
          list.current?.scrollToOffset({ offset: index * averageItemLength, animated: false })
        }
        {...scrolling}
        {...pace}
        {...props}
        onViewableItemsChanged={onViewableItemsChanged}
      />
      {revealsRows && (
        <RowsForKeypad count={props.data?.length ?? 0} reveal={(index) => scrollToRow(list.current, index)} />
      )}
    </>
  );
}

/** Scrolls a row of a `FieldList` into view, a little above the middle, where no keyboard covers it. */
export function scrollToRow<Row>(list: FlatList<Row> | null, index: number): void {
  list?.scrollToIndex({ index, viewPosition: 0.4, animated: false });
}

function RowsForKeypad(rows: KeypadRows) {
  useKeypadRows(rows);
  return null;
}

/** Small batches, for fast typing: a keystroke has to wait until the list has rendered the current batch. */
const pace = {
  initialNumToRender: 2,
  maxToRenderPerBatch: 1,
  updateCellsBatchingPeriod: 16,
  windowSize: 5,
  strictMode: true, // a changed row leaves the other cells alone
};
