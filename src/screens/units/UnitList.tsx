import { ReactElement, useEffect, useRef, useState } from 'react';
import { Animated, FlatList, Pressable, StyleSheet, Text, View } from 'react-native';

import type { Unit } from '#/api/units';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { ListSpinner, LoadFailed } from '#/components/controls/EmptyView';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { FieldList } from '#/components/fields/FieldList';
import { SearchBar } from '#/components/search/SearchField';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, normalize, textBold, textRegular, widthScale } from '#/foundation/theme';
import { sameUnit } from '#/store/signedIn';
import { translate } from '#/texts';

import type { Units } from './useUnitList';

type UnitListProps = {
  list: Units;
  onPress: (unit: Unit) => void;
  ticked?: Unit | null;
  /** A press navigates: each row starts with a door icon. */
  opens?: boolean;
  /** Shown above the rows and scrolls with them. */
  header?: ReactElement;
  /** This unit is left out of the rows. */
  apart?: Unit | null;
};

/** The search, and below it the units, each with its number and its accounts. */
export function UnitList({ list, header, apart, ...row }: UnitListProps) {
  const { units, search, sought, failed, loading, loadingMore } = list;
  const [offset] = useState(() => new Animated.Value(0));
  const rows = useRef<FlatList<Unit>>(null);
  useEffect(() => rows.current?.scrollToOffset({ offset: 0, animated: false }), [sought]);

  return (
    <View style={styles.place}>
      <SearchBar
        search={search}
        placeholder={translate('searchByUnitNameAndNumber')}
        hideScan
        floating={offset}
        style={styles.search}
      />
      {units.length > 0 && (
        <FieldList
          ref={rows}
          data={apart ? units.filter((unit) => !sameUnit(unit.unitId, apart.unitId)) : units}
          keyExtractor={({ unitId }) => String(unitId)}
          renderItem={({ item, index }) => <UnitRow unit={item} first={index === 0} {...row} />}
          ListHeaderComponent={header}
          ListFooterComponent={<ListSpinner animating={loadingMore} />}
          onEndReached={() => void list.more()}
          onEndReachedThreshold={0.2}
          scrollEventThrottle={16}
          onScroll={Animated.event([{ nativeEvent: { contentOffset: { y: offset } } }], {
            useNativeDriver: false,
          })}
          initialNumToRender={10}
          maxToRenderPerBatch={10}
          insetBottom={false}
          contentContainerStyle={styles.rows}
        />
      )}
      {units.length === 0 && failed && <LoadFailed onRetry={() => void list.reload()} />}
      {units.length === 0 && !failed && search.text !== '' && !loading && (
        <Text role="status" style={styles.none}>
          {translate('noUnitsFound')}
        </Text>
      )}
    </View>
  );
}

type UnitRowProps = Pick<UnitListProps, 'onPress' | 'ticked' | 'opens'> & { unit: Unit; first?: boolean };

export function UnitRow({ unit, first = true, onPress, ticked, opens }: UnitRowProps) {
  const isTicked = sameUnit(unit.unitId, ticked?.unitId);
  return (
    <Pressable
      role={opens ? 'button' : 'radio'}
      aria-checked={opens ? undefined : isTicked}
      onPress={() => onPress(unit)}
      style={({ pressed }) => [styles.row, !first && styles.line, pressed && styles.pressed]}
    >
      {opens && <DecorativeImage source={images.BackBox} style={styles.door} />}
      <View style={styles.texts}>
        <Text style={styles.name}>{unit.unitName}</Text>
        <Text style={styles.detail}>{unit.unitCode}</Text>
        <Text style={styles.detail}>
          {unit.noOfAccounts ?? 0} {translate('accounts')}
        </Text>
      </View>
      {isTicked && <DecorativeImage source={images.GreenTick} style={styles.tick} />}
    </Pressable>
  );
}

const belowSearch = isTablet ? 70 : 60;

const styles = StyleSheet.create({
  place: { flex: 1, backgroundColor: colors.white },
  search: {
    width: isTablet ? widthScale(340) : undefined,
    alignSelf: isTablet ? 'center' : undefined,
    margin: 8,
  },
  rows: {
    width: isTablet ? widthScale(320) : undefined,
    alignSelf: isTablet ? 'center' : undefined,
    paddingTop: belowSearch + 4,
    paddingBottom: 100,
  },
  row: {
    minHeight: TOUCH_TARGET,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingVertical: 12,
    paddingHorizontal: widthScale(isTablet ? 8 : 16),
  },
  line: { borderTopWidth: 1, borderTopColor: colors.grayScale1 },
  pressed: { backgroundColor: colors.lightBlue },
  door: { width: normalize(16), height: normalize(20), resizeMode: 'contain' },
  texts: { flex: 1, gap: 2 },
  name: textBold(15),
  detail: textRegular(13, colors.grayScale3),
  tick: { width: normalize(20), height: normalize(20), resizeMode: 'contain' },
  none: { marginTop: '50%', textAlign: 'center', ...textRegular(15, colors.grayScale3) },
});
