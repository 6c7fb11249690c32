/*
 * Shows the unit's levels as a tree flattened into list lines, from which any level can be chosen
 * as a target. The open path is an array of ids, one for each depth; changing it reads the levels
 * again from the local database, and `linesOf` weaves the children in below their open parent.
 * Pressing a name chooses the level, while the arrow only opens or closes it. The filter and the
 * open path come from outside, by way of `useTargetTree`, so they can outlive the component.
 */
import { useState } from 'react';
import { Animated, Pressable, StyleSheet, Text, View } from 'react-native';

import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { IconButton, TOUCH_TARGET } from '#/components/controls/IconButton';
import { FieldList } from '#/components/fields/FieldList';
import { SearchBar } from '#/components/search/SearchField';
import { useSearchText } from '#/components/search/useSearchText';
import { isTablet } from '#/foundation/device';
import { ImageName, images } from '#/foundation/images';
import { colors, FONT_FAMILY, normalize, textBold, textRegular } from '#/foundation/theme';
import { openDb } from '#/offline/db';
import { useStored } from '#/offline/useStored';
import { fetchHeirarchyData, fetchLocationData } from '#/offline/locations';
import { filterByName } from '#/ordering/lineList';
import type { LocationRow } from '#/store/inventory';
import { unitIdOf } from '#/store/signedIn';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { nameOf } from '../levels/useLevelPath';

/** Of a location, an area and a place. */
const pictures: readonly (ImageName | null)[] = isTablet
  ? ['LocationDot', 'AreaDot', null]
  : ['MoveLocation', 'MoveArea', 'MovePlace'];
/**
 * Indexed by depth, like the pictures: a location starts at the edge, and areas and places step
 * further in.
 */
const indents = [0, 12, 26];

/**
 * `depth` is 0 for a location, 1 for an area and 2 for a place; it also indexes the open path.
 */
type Line = { level: LocationRow; depth: number; isOpen: boolean };

/** The filter and the open levels. They outlast a look at the quantities, and Back from there. */
export function useTargetTree() {
  const search = useSearchText();
  // Ids from the outside in: `[7, 12]` means location 7 is open and, inside it, area 12. The
  // position in the array is the depth.
  const [open, setOpen] = useState<readonly number[]>([]);
  return { search, open, setOpen };
}

type TargetTreeProps = ReturnType<typeof useTargetTree> & { onChoose: (level: LocationRow) => void };

/** The unit's levels, to choose one. One location is open at a time, and one area in it. */
export function TargetTree({ search, open, setOpen, onChoose }: TargetTreeProps) {
  // One animated value for the life of the component. The list's scrolling writes to it and the
  // search bar receives it, without rendering the tree for each scroll event.
  const [offset] = useState(() => new Animated.Value(0));
  // Has no value until the first read is done, hence the `branch?.` below; the heading with its
  // number also waits for it.
  const branch = useStored(() => readBranch(open), open);

  // The text is matched against the locations. What is open inside a location that drops out
  // disappears with it, because children are only added below a listed parent.
  const locations = filterByName(branch?.levels[0] ?? [], search.text, (level) => level.classificationName);
  const linesOf = (levels: readonly LocationRow[], depth: number): Line[] =>
    levels.flatMap((level) => {
      // Compared with the path the branch was read with, not with the state, which may already be
      // newer. This way ids and `levels` belong together.
      const isOpen = branch?.open[depth] === level.classificationId;
      // With `[7, 12]` open, location 7 is followed by `levels[1]`; within those, area 12 is
      // followed by `levels[2]`. Closed levels add just their own line.
      return [
        { level, depth, isOpen },
        ...(isOpen ? linesOf(branch.levels[depth + 1] ?? [], depth + 1) : []),
      ];
    });
  // Cuts the path at the line's depth, then adds the level if it was closed. From `[7, 12]`,
  // opening location 9 gives `[9]`, opening area 15 gives `[7, 15]`, and closing 7 gives an empty
  // path. That is how siblings close each other.
  const toggle = ({ level, depth, isOpen }: Line) =>
    setOpen([...open.slice(0, depth), ...(isOpen ? [] : [level.classificationId])]);

  const heading = isTablet
    ? `${translate('ALL')} ${translate('Locations').toLocaleUpperCase()}`
    : translate('Locations');
  return (
    <View style={styles.page}>
      <SearchBar
        search={search}
        placeholder={isTablet ? translate('searchLocationAreaPlace') : undefined}
        hideScan
        floating={offset}
        style={styles.search}
      />
      <FieldList
        data={linesOf(locations, 0)}
        keyExtractor={({ level }) => String(level.classificationId)}
        renderItem={({ item }) => <LevelLine line={item} onChoose={onChoose} onToggle={toggle} />}
        ListHeaderComponent={
          branch && <Text role="heading" style={styles.heading}>{`${heading} (${locations.length})`}</Text>
        }
        onScroll={({ nativeEvent }) => offset.setValue(nativeEvent.contentOffset.y)}
        scrollEventThrottle={50}
        initialNumToRender={20}
        maxToRenderPerBatch={10}
        contentContainerStyle={styles.content}
      />
    </View>
  );
}

/** The locations, and what is inside each open level. */
async function readBranch(open: readonly number[]) {
  // `Promise.all` keeps the order of its input, whichever read ends first: `levels[0]` holds the
  // locations and `levels[n + 1]` the children of `open[n]`. If one read fails, the whole branch
  // fails.
  const levels = await Promise.all([
    fetchLocationData(openDb(), unitIdOf()),
    ...open.map((id) => fetchHeirarchyData(openDb(), id)),
  ]);
  // The path travels with its result so that a line can be judged against the data it was built
  // from.
  return { open, levels };
}

type LevelLineProps = { line: Line; onChoose: (level: LocationRow) => void; onToggle: (line: Line) => void };

function LevelLine({ line, onChoose, onToggle }: LevelLineProps) {
  const { level, depth, isOpen } = line;
  const name = nameOf(level);
  // Id 0 is the Unassigned level, which has its own picture on phones. On tablets it gets the one
  // for its depth.
  const picture = level.classificationId === 0 && !isTablet ? 'UnassignedMoveItem' : pictures[depth];
  // Where there is no picture, an empty view of the same size keeps the names aligned. The arrow
  // is left out for places and for levels without children, and it is a sibling of the name's
  // button, so opening a level never chooses it.
  return (
    <View style={[styles.line, { marginLeft: normalize(indents[depth] ?? 0) }]}>
      <Pressable
        role="button"
        aria-label={name}
        onPress={() => onChoose(level)}
        style={({ pressed }) => [styles.level, pressed && styles.pressed]}
      >
        {picture ? (
          <DecorativeImage source={images[picture]} style={styles.picture} />
        ) : (
          <View style={styles.picture} />
        )}
        <Text style={[styles.name, depth === 0 && styles.location]}>
          {isTablet && depth === 0 ? name.toLocaleUpperCase() : name}
        </Text>
      </Pressable>
      {depth < 2 && level.childClassificationCount > 0 && (
        <IconButton
          picture={isOpen ? 'UpArrow' : 'DownArrow'}
          name={`${name}, ${a11yLabel(isOpen ? 'close' : 'expand')}`}
          size={16}
          onPress={() => onToggle(line)}
          style={styles.arrow}
        />
      )}
    </View>
  );
}

/**
 * The side of the square picture, shared by the empty view that stands in for it.
 */
const edge = normalize(isTablet ? 12 : 24);
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  search: { marginHorizontal: 16, marginVertical: 8 },
  /** The room above is the search box's. */
  content: { paddingTop: TOUCH_TARGET + 18, paddingHorizontal: 16 },
  heading: { paddingVertical: 12, ...textBold(16) },
  line: { flexDirection: 'row', borderTopWidth: 1, borderTopColor: colors.grayScale1 },
  level: { flex: 1, minHeight: TOUCH_TARGET + 8, flexDirection: 'row', alignItems: 'center', gap: 12 },
  pressed: { opacity: 0.5 },
  picture: { width: edge, height: edge, resizeMode: 'contain' },
  name: { flex: 1, paddingVertical: 8, ...textRegular(15) },
  location: { fontFamily: FONT_FAMILY.LatoBold },
  arrow: { minWidth: TOUCH_TARGET + 16 },
});
