/*
 * Lays photographs out in a horizontal strip and, from three on, puts an arrow at each side for
 * scrolling without a swipe. Scroll events feed `follow`, which stores the position in a ref for
 * the arrows' next jump and works out which arrow is active. The caller owns the tiles; the strip
 * just calls their `onRemove`.
 */
import { useEffect, useRef, useState } from 'react';
import { NativeScrollEvent, ScrollView, StyleSheet, View } from 'react-native';

import { IconButton, TOUCH_TARGET } from '#/components/controls/IconButton';
import { colors, normalize } from '#/foundation/theme';
import { a11yLabel } from '#/texts/labels';

import { Photo, photoName, PhotoTile } from './PhotoTile';

/** Without `uri` it is a stored photograph that has not arrived, and can't be removed. */
type Tile = { key: string; uri: string | undefined; onRemove: () => void };

/**
 * Distance of one arrow press, in layout units.
 */
const step = 100;

/** The photographs side by side; empty tiles fill up to two. */
export function PhotoStrip({ tiles }: { tiles: readonly Tile[] }) {
  const strip = useRef<ScrollView>(null);
  // A ref, because the position changes with each scroll event and needs no render of its own.
  const currentScroll = useRef(0);
  const [leftArrow, setLeftArrow] = useState(false);
  const [rightArrow, setRightArrow] = useState(true);

  const lastCount = useRef(tiles.length);
  useEffect(() => {
    // A longer list brings the strip back to its start, while a removal leaves the position alone.
    // The ref starts at the first count, so mounting doesn't scroll.
    if (tiles.length > lastCount.current) strip.current?.scrollTo({ x: 0 });
    lastCount.current = tiles.length;
  }, [tiles.length]);

  function follow({ contentOffset: { x }, layoutMeasurement: { width }, contentSize }: NativeScrollEvent) {
    currentScroll.current = x;
    // Becomes active past half the visible width: with a width of 300, from just above 150.
    setLeftArrow(x > width / 2);
    // Rounding up absorbs fractions at the end: 99.6 + 300 gives 400, which is not below a content
    // width of 400, so the arrow goes grey. Unrounded, 399.6 would keep it coloured.
    setRightArrow(Math.ceil(x + width) < contentSize.width);
  }
  // Never aims left of the start: from 40, a step of -100 gives 0, not -60.
  const scrollBy = (distance: number) =>
    strip.current?.scrollTo({ x: Math.max(0, currentScroll.current + distance) });

  return (
    <View style={styles.strip}>
      <ScrollView
        ref={strip}
        horizontal
        tabIndex={0}
        keyboardShouldPersistTaps="handled"
        onScroll={({ nativeEvent }) => follow(nativeEvent)}
        scrollEventThrottle={16}
        contentContainerStyle={styles.tiles}
      >
        {Array.from({ length: Math.max(2, tiles.length) }, (_, index) => {
          // Undefined for the slots that fill up to two: a single photograph is followed by one
          // tile with the key "empty 1".
          const tile = tiles[index];
          return (
            <PhotoTile
              key={tile?.key ?? `empty ${index}`}
              index={index}
              onRemove={tile?.uri ? tile.onRemove : undefined}
              removePicture="CircleCross"
              style={styles.tile}
            >
              {tile?.uri ? <Photo uri={tile.uri} name={photoName(index)} /> : null}
            </PhotoTile>
          );
        })}
      </ScrollView>
      {tiles.length > 2 && (
        <>
          <IconButton
            picture="RightArrow"
            name={a11yLabel('previous')}
            size={14}
            color={leftArrow ? teal : colors.grayScale2}
            disabled={!leftArrow}
            onPress={() => scrollBy(-step)}
            style={[styles.arrow, styles.left]}
          />
          <IconButton
            picture="RightArrow"
            name={a11yLabel('next')}
            size={14}
            color={rightArrow ? teal : colors.grayScale2}
            onPress={() => scrollBy(step)}
            style={[styles.arrow, styles.right]}
          />
        </>
      )}
    </View>
  );
}

const teal = '#038487';
/**
 * Shared by the tiles and the arrows' position. It has to stand before `styles`, which reads it
 * while the module loads.
 */
const height = normalize(120);

const styles = StyleSheet.create({
  strip: { marginTop: 4 },
  tiles: { gap: 8 },
  tile: { width: normalize(140), height },
  // A little below the middle, clear of the remove buttons.
  arrow: {
    position: 'absolute',
    top: Math.max(TOUCH_TARGET + 2, (height - TOUCH_TARGET) / 2),
    borderRadius: TOUCH_TARGET / 2,
    borderWidth: 1,
    borderColor: colors.rule,
    backgroundColor: colors.white,
  },
  left: { left: 4, transform: [{ rotate: '180deg' }] },
  right: { right: 4 },
});
