import { Ref, RefObject, useEffect, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { FlatList, FlatListProps, StyleSheet, ViewToken } from 'react-native';

import { atom, useAtom, useStableCallback } from '#/foundation/atom';
import { leavesFocus } from '#/foundation/platform/fieldFocus';
import type { TouchedView } from '#/foundation/touch';

import { FieldScrollProps, useFieldScrolling } from './FieldScrollView';
import { listensToTaps } from '../layers/TapCover';
import type { KeypadRows } from '../quantities/inputFocusRegistry';
import { useKeypadRows } from '../quantities/useKeypadRows';

type FieldListProps<Row> = FlatListProps<Row> &
  FieldScrollProps & {
    /** Also tells when rows have moved. */
    keyExtractor: (row: Row, index: number) => string;
    /** Tells it in place of the key, where a row holds several products that close up when one leaves. */
    contentKey?: (row: Row, index: number) => string;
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
  contentKey,
  ref,
  ...props
}: FieldListProps<Row>) {
  const list = useRef<FlatList<Row>>(null);
  useImperativeHandle<FlatList<Row> | null, FlatList<Row> | null>(ref, () => list.current, []);
  const scrolling = useFieldScrolling({ insetBottom, contentContainerStyle });
  const { isResting, see } = useRest(list, { ...props, contentKey });
  // `FlatList` looks for its end only while it scrolls: if it renders its last rows after that, it never calls
  // `onEndReached`, and the next page would not come.
  const onViewableItemsChanged = useStableCallback(({ viewableItems }: { viewableItems: ViewToken[] }) => {
    see(viewableItems);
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
        {...(isResting && resting)}
        contentContainerStyle={[scrolling.contentContainerStyle, isResting && styles.untouchable]}
        onViewableItemsChanged={onViewableItemsChanged}
      />
      {revealsRows && (
        <RowsForKeypad count={props.data?.length ?? 0} reveal={(index) => scrollToRow(list.current, index)} />
      )}
    </>
  );
}

/** In ms: who presses sooner after rows have moved has aimed at what stood there before. */
const restTime = 300;

/** True for a moment after rows in view have moved, by a tap or by themselves: the list then scrolls, but takes no press. */
function useRest<Row>(
  list: RefObject<FlatList<Row> | null>,
  { data, keyExtractor, contentKey = keyExtractor, scrollEnabled }: FieldListProps<Row>,
) {
  type Place = Pick<ViewToken, 'index' | 'key'>;
  const [seen] = useState(() => atom<readonly Place[]>([]));
  const [end] = useState(() => atom(0));
  const restsUntil = useAtom(end);
  const rest = useStableCallback((time: number) => end.set(Math.max(end.get(), performance.now() + time)));
  useEffect(
    () =>
      listensToTaps({
        view: () => list.current?.getNativeScrollRef() as unknown as TouchedView | null,
        rest,
      }),
    [list, rest],
  );
  useEffect(() => {
    const timer = setTimeout(() => end.set(0), restsUntil - performance.now());
    return () => clearTimeout(timer);
  }, [end, restsUntil]);

  const look = useStableCallback((places: readonly Place[]) => {
    const now = places.map(({ index, key }) => {
      const row = data?.[index ?? -1];
      return { index, key: row ? contentKey(row, index ?? 0) : key };
    });
    seen.set(now);
    return now;
  });
  useLayoutEffect(() => {
    const before = seen.get();
    const now = look(before);
    const isDragged = scrollEnabled === false;
    if (!isDragged && now.some(({ key }, at) => key !== before[at]?.key)) rest(restTime);
  }, [data, scrollEnabled, seen, look, rest]);
  return { isResting: restsUntil > 0, see: look };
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

/** A press that hits nothing takes no focus either. */
const resting = { ...leavesFocus, keyboardShouldPersistTaps: 'always' } as const;
const styles = StyleSheet.create({ untouchable: { pointerEvents: 'none' } });
