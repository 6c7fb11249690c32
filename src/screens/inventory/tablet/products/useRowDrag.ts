import { useEffect, useEffectEvent, useState } from 'react';
import type {
  GestureResponderEvent,
  LayoutChangeEvent,
  NativeScrollEvent,
  NativeSyntheticEvent,
} from 'react-native';

import { atom, useStableCallback } from '#/foundation/atom';

type Options<Row> = {
  rows: readonly Row[];
  keyOf: (row: Row) => number;
  rowHeight: number;
  scrollTo: (offset: number) => void;
  /** Gets all rows in their new order, which stays on the screen until this has ended. */
  onDragEnd?: (rows: readonly Row[]) => Promise<unknown>;
};

/** Where the finger is in the window, and where it and the row were when the row was lifted. */
type Finger = { startY: number; y: number; startTop: number; hasMoved: boolean };

/**
 * Drags a row of a list whose rows are equally high and only partly rendered. The row changes places as the finger
 * moves, so it is always in view and never unmounted. `frame` goes on a view around the list.
 */
export function useRowDrag<Row>({ rows, keyOf, rowHeight, scrollTo, onDragEnd }: Options<Row>) {
  const [drag, setDrag] = useState<{ key: number; to: number; isDropped?: true } | null>(null);
  const [finger] = useState(() => atom<Finger | null>(null));
  const [viewport] = useState(() => atom({ offset: 0, height: 0 }));
  const isDragging = drag !== null && !drag.isDropped;
  const arranged = drag ? withRowAt(rows, (row) => keyOf(row) === drag.key, drag.to) : rows;

  /** The lifted row's top, measured from that of the list's visible part. */
  const topOf = ({ startTop, startY, y }: Finger) => startTop + y - startY;

  function follow(now: Finger) {
    const { offset, height } = viewport.get();
    const top = clamp(topOf(now), 0, Math.max(0, height - rowHeight));
    const to = clamp(Math.round((offset + top) / rowHeight), 0, rows.length - 1);
    setDrag((known) => (known && known.to !== to ? { ...known, to } : known));
  }

  const scrollAtEdges = useEffectEvent(() => {
    const now = finger.get();
    if (!now?.hasMoved) return;
    const { offset, height } = viewport.get();
    const beyond = Math.min(0, topOf(now)) + Math.max(0, topOf(now) + rowHeight - height);
    if (beyond === 0) return;
    const next = clamp(
      offset + clamp(beyond / 2, -fastest, fastest),
      0,
      Math.max(0, rows.length * rowHeight - height),
    );
    viewport.set({ offset: next, height });
    scrollTo(next);
    follow(now);
  });
  useEffect(() => {
    if (!isDragging) return undefined;
    const timer = setInterval(() => scrollAtEdges(), 32);
    return () => clearInterval(timer);
  }, [isDragging]);

  const lift = useStableCallback((index: number, y: number) => {
    const row = rows[index];
    if (row === undefined || !onDragEnd || drag) return;
    finger.set({ startY: y, y, startTop: index * rowHeight - viewport.get().offset, hasMoved: false });
    setDrag({ key: keyOf(row), to: index });
  });
  function cancel() {
    finger.set(null);
    setDrag(null);
  }
  const releaseGrip = useStableCallback(() => {
    if (finger.get()?.hasMoved === false) cancel();
  });
  function move({ nativeEvent }: GestureResponderEvent): boolean {
    const known = finger.get();
    if (!known) return false;
    const now = { ...known, y: nativeEvent.pageY, hasMoved: true };
    finger.set(now);
    follow(now);
    return true;
  }
  async function drop() {
    finger.set(null);
    setDrag(drag && { ...drag, isDropped: true });
    await onDragEnd?.(arranged);
    setDrag(null);
  }

  return {
    rows: arranged,
    /** The key of the row that is being dragged; the scroll views stand still meanwhile. */
    lifted: isDragging ? drag.key : null,
    /** For a long press on a row's grip, and for the end of that press. */
    lift,
    releaseGrip,
    frame: {
      onMoveShouldSetResponderCapture: move,
      onResponderMove: move,
      onResponderRelease: () => void drop(),
      onResponderTerminationRequest: () => false,
      onResponderTerminate: cancel,
      onLayout: ({ nativeEvent }: LayoutChangeEvent) =>
        viewport.set({ ...viewport.get(), height: nativeEvent.layout.height }),
    },
    onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
      // While a row is lifted only this hook scrolls, and the events lag behind it.
      if (!finger.get()) viewport.set({ ...viewport.get(), offset: nativeEvent.contentOffset.y });
    },
  };
}

/** In points for each step of the scrolling. */
const fastest = 40;

const clamp = (value: number, lowest: number, highest: number) => Math.min(highest, Math.max(lowest, value));

function withRowAt<Row>(rows: readonly Row[], isMoved: (row: Row) => boolean, to: number): readonly Row[] {
  const others = rows.filter((row) => !isMoved(row));
  return [...others.slice(0, to), ...rows.filter(isMoved), ...others.slice(to)];
}
