/*
 * Lays a search box over a list and ties them together by one animated offset: the list writes its
 * scroll position there and the box slides by it. What a line looks like and how it is keyed is
 * left to the caller, so grouped and plain results share this body.
 */
import { ReactElement, Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { Animated, FlatList, StyleSheet, View } from 'react-native';

import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { FieldList } from '#/components/fields/FieldList';
import type { SearchProps } from '#/components/search/SearchField';

import { NoProducts } from '../products/ProductList';
import { InventorySearchBox } from './InventorySearchBox';
import type { SearchHits } from './useSearchHits';

type HitListProps<Line> = Pick<SearchProps, 'startsWith'> &
  Pick<SearchHits, 'matched' | 'more'> & {
    lines: readonly Line[];
    keyOf: (line: Line) => string;
    renderLine: (line: Line) => ReactElement;
    onSearch: (text: string) => void;
    ref?: Ref<FlatList<Line> | null>;
  };

/** The body of a phone's search screen: the box, and the hits that scroll away beneath it. */
export function HitList<Line>({ lines, keyOf, renderLine, matched, more, ref, ...box }: HitListProps<Line>) {
  const list = useRef<FlatList<Line>>(null);
  // The list needs a ref of its own for the jump to the top, so the caller's ref is given the same
  // instance here.
  useImperativeHandle<FlatList<Line> | null, FlatList<Line> | null>(ref, () => list.current, []);
  const [offset] = useState(() => new Animated.Value(0));
  // Another matched text starts at the top; further pages of the same search leave the scroll
  // position alone.
  useEffect(() => list.current?.scrollToOffset({ offset: 0, animated: false }), [matched]);

  return (
    <View style={styles.page}>
      <InventorySearchBox floating={offset} delay={0} isScreen {...box} />
      <FieldList
        ref={list}
        data={lines}
        keyExtractor={keyOf}
        renderItem={({ item }) => renderLine(item)}
        ListEmptyComponent={matched ? NoProducts : null}
        onScroll={({ nativeEvent }) => offset.setValue(nativeEvent.contentOffset.y)}
        scrollEventThrottle={50}
        onEndReached={more}
        contentContainerStyle={styles.content}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  /** Room for the search box. */
  content: { paddingTop: TOUCH_TARGET + 18 },
});
