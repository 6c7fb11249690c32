import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { IconButton, TOUCH_TARGET } from '#/components/controls/IconButton';
import { ProgressBar } from '#/components/controls/ProgressBar';
import { FieldScrollView } from '#/components/fields/FieldScrollView';
import { SearchBar } from '#/components/search/SearchField';
import { useSearchText } from '#/components/search/useSearchText';
import { useStableCallback } from '#/foundation/atom';
import { images } from '#/foundation/images';
import { colors, heightScale, normalize, textBold, textRegular, widthScale } from '#/foundation/theme';
import { progressOf } from '#/offline/progress';
import { filterByName } from '#/ordering/lineList';
import { currencyFormat } from '#/session/prices';
import type { LocationRow } from '#/store/inventory';
import { translate } from '#/texts';
import { itemsInsideLine } from '#/texts/countText';
import { a11yLabel } from '#/texts/labels';

import { completeColor } from '../styles';
import { nameOf } from '../../levels/useLevelPath';

type TabInvLocationsProps = {
  locations: readonly LocationRow[];
  selectedLocation: LocationRow | 'all' | null;
  /** Whether the user may change locations; Unassigned has no menu for anybody. */
  showHorizontalDots: boolean;
  onPressLocation: (location: LocationRow) => void;
  onPressAllLocation: () => void;
  onPressMore: (location: LocationRow) => void;
};

type LocationsPaneProps = TabInvLocationsProps & {
  isCollapsed: boolean;
  onCollapse: (isCollapsed: boolean) => void;
};

/** The left pane, or the strip that is left of it, with the button on its edge. */
export const LocationsPane = ({ isCollapsed, onCollapse, ...props }: LocationsPaneProps) => (
  <>
    <View style={[styles.pane, isCollapsed && styles.strip]}>
      {!isCollapsed && <TabInvLocations {...props} />}
    </View>
    <Pressable
      role="button"
      aria-label={`${translate('Locations')}, ${a11yLabel(isCollapsed ? 'expand' : 'collapse')}`}
      onPress={() => onCollapse(!isCollapsed)}
      style={[styles.toggle, { left: (isCollapsed ? stripWidth : paneWidth) - TOUCH_TARGET / 2 }]}
    >
      <View style={styles.disc}>
        <DecorativeImage
          source={images.UpArrow}
          style={[styles.arrow, { transform: [{ rotate: isCollapsed ? '90deg' : '270deg' }] }]}
        />
      </View>
    </Pressable>
  </>
);

/** The unit's locations below their sum, ALL LOCATIONS, which no filter changes. */
function TabInvLocations({ locations, selectedLocation, ...props }: TabInvLocationsProps) {
  const search = useSearchText();
  const placeholder = translate('Searchlocations');
  const named = locations.map((location) => ({ ...location, classificationName: nameOf(location) }));
  const chosenId = selectedLocation === 'all' ? null : selectedLocation?.classificationId;
  const { done, all } = progressOf(locations).items;

  // By id, so that a count renders only the rows whose figures it changes.
  const find = (id: number | null) => locations.find(({ classificationId }) => classificationId === id);
  const onPress = useStableCallback((id: number | null) => {
    const location = find(id);
    if (location) props.onPressLocation(location);
    else props.onPressAllLocation();
  });
  const onMore = useStableCallback((id: number | null) => {
    const location = find(id);
    if (location) props.onPressMore(location);
  });

  return (
    <>
      <SearchBar
        search={search}
        placeholder={placeholder.length > roomForText ? translate('Locations') : placeholder}
        hideScan
        size={12}
        style={styles.search}
      />
      <FieldScrollView bounces={false} style={styles.list}>
        <Location
          id={null}
          name={`${translate('ALL')} ${translate('Locations').toLocaleUpperCase()}`}
          cost={locations.reduce((sum, { itemsCost }) => sum + (itemsCost ?? 0), 0)}
          isChosen={chosenId === null}
          {...{ done, all, onPress }}
        />
        {filterByName(named, search.text, ({ classificationName }) => classificationName).map((location) => (
          <Location
            key={location.classificationId}
            id={location.classificationId}
            name={location.classificationName}
            done={location.productProgressCurrent ?? 0}
            all={location.productProgressTarget ?? 0}
            cost={location.itemsCost ?? 0}
            isChosen={chosenId === location.classificationId}
            onMore={props.showHorizontalDots && location.classificationId !== 0 ? onMore : undefined}
            onPress={onPress}
          />
        ))}
      </FieldScrollView>
    </>
  );
}

type LocationProps = {
  /** null for the sum of all. */
  id: number | null;
  name: string;
  done: number;
  all: number;
  cost: number;
  isChosen: boolean;
  onPress: (id: number | null) => void;
  onMore?: (id: number | null) => void;
};

const Location = memo(function Location({
  id,
  name,
  done,
  all,
  cost,
  isChosen,
  onPress,
  onMore,
}: LocationProps) {
  const figures = all ? `${itemsInsideLine(all)}  |  ${currencyFormat(cost, true)}` : itemsInsideLine(all);
  const counted = `${done}/${all} ${translate('ItemsCounted')}`;
  return (
    <View>
      {isChosen && <DecorativeImage source={images.Active} style={styles.highlight} />}
      <Pressable
        role="button"
        aria-label={[name, counted, all > 0 && currencyFormat(cost, true)].filter(Boolean).join(', ')}
        aria-current={isChosen}
        onPress={() => onPress(id)}
        style={({ pressed }) => [
          styles.row,
          {
            minHeight: heightScale(88),
            paddingLeft: widthScale(id === null ? 12 : 22),
          },
          pressed && styles.pressed,
        ]}
      >
        <View style={[styles.titleLine, onMore && styles.besideMenu]}>
          {id !== null && <View style={[styles.dot, isChosen && styles.chosenDot]} />}
          <Text numberOfLines={1} style={styles.name}>
            {name.toLocaleUpperCase()}
          </Text>
        </View>
        <Text style={styles.figures}>{figures}</Text>
        <ProgressBar
          progress={done}
          total={all}
          label={translate('ItemsCounted').toLocaleUpperCase()}
          filledStyle={done === all && styles.complete}
          unfilledStyle={styles.unfilled}
        />
      </Pressable>
      {onMore && (
        <IconButton
          picture="VerticalDots"
          name={`${name}, ${a11yLabel('more')}`}
          size={16}
          color={null}
          onPress={() => onMore(id)}
          style={styles.menu}
        />
      )}
    </View>
  );
});

/** In letters, between the icons of the search field. */
const roomForText = 20;
const paneWidth = widthScale(200);
const stripWidth = widthScale(40);
const disc = normalize(32);

const styles = StyleSheet.create({
  pane: {
    width: paneWidth,
    borderRightWidth: 1,
    borderRightColor: colors.grayScale1,
    backgroundColor: colors.white,
  },
  strip: { width: stripWidth },
  toggle: {
    position: 'absolute',
    top: heightScale(35),
    zIndex: 1,
    width: TOUCH_TARGET,
    height: TOUCH_TARGET,
    alignItems: 'center',
    justifyContent: 'center',
  },
  disc: {
    width: disc,
    height: disc,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: colors.grayScale1,
    borderRadius: disc / 2,
    backgroundColor: colors.white,
  },
  arrow: { width: normalize(14), height: normalize(14), resizeMode: 'contain', tintColor: colors.blackShade },
  search: { marginTop: 5, marginBottom: 5, marginRight: TOUCH_TARGET / 2 - 6, borderWidth: 0 },
  list: { borderTopWidth: 1, borderTopColor: colors.grayScale1 },
  highlight: {
    position: 'absolute',
    width: '100%',
    height: '100%',
    resizeMode: 'stretch',
    backgroundColor: colors.lightBlue,
  },
  row: {
    justifyContent: 'center',
    gap: 3,
    paddingVertical: 8,
    paddingRight: widthScale(12),
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
  },
  pressed: { opacity: 0.6 },
  titleLine: { justifyContent: 'center' },
  besideMenu: { marginRight: TOUCH_TARGET / 2 },
  dot: {
    position: 'absolute',
    left: -widthScale(12),
    width: 7,
    height: 7,
    borderRadius: 4,
    backgroundColor: '#C4C4C4',
  },
  chosenDot: { backgroundColor: colors.blueShade },
  name: textBold(13),
  figures: textRegular(12, colors.grayScale3),
  complete: { backgroundColor: completeColor },
  unfilled: { backgroundColor: colors.gray },
  menu: { position: 'absolute', top: 0, right: 0 },
});
