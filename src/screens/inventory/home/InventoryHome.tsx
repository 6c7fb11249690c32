import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { FieldList } from '#/components/fields/FieldList';
import { Loader } from '#/components/layers/Loader';
import { navigation } from '#/components/navigation';
import { countParts } from '#/components/controls/InventoryRings';
import { RectangleProgress } from '#/components/controls/ProgressBar';
import { removalSearches } from '#/components/search/productSearch';
import { SearchBarNew } from '#/components/search/SearchField';
import { images } from '#/foundation/images';
import { colors, FONT_FAMILY, normalize, textBold, textRegular } from '#/foundation/theme';
import { insideLine } from '#/foundation/words';
import { isComplete } from '#/offline/progress';
import { useRights } from '#/session/rights';
import type { LocationRow } from '#/store/inventory';
import { translate } from '#/texts';

import { BannerRoom } from '../BannerRoom';
import { ClassificationCard } from '../levels/ClassificationCard';
import { ClosingControls } from './ClosingControls';
import { HomeHeader } from './HomeHeader';
import { InventoryBanners } from '../InventoryBanners';
import { useLevelActions } from '../levels/levelActions';
import { ModeBox } from './ModeBox';
import { NotArrived, SyncOffNotice, useOfflineBox } from './notices';
import { useInventorySession } from './useInventorySession';
import { useLevelPath } from '../levels/useLevelPath';
import { useRemoveMode } from './useRemoveMode';
import { Week } from './Week';

const phone = { reportsUnsentCounts: true, renewsSummary: false };

/** The entry to inventory taking on phones: how far the count has come, the week, and the unit's locations. */
export function InventoryHome() {
  const session = useInventorySession(phone);
  const { locations, summary } = session;
  const [isRemoving, setIsRemoving] = useRemoveMode();
  const [headerTop, setHeaderTop] = useState(0);
  const may = useRights();
  const levels = useLevelActions({ kind: 'location', rows: locations ?? [], parent: null });
  const { open } = useLevelPath();
  const offline = useOfflineBox();

  async function openLocation(item: LocationRow) {
    if (!(await open(item))) return;
    if (item.classificationId === 0) navigation.navigate('Products', { id: 0, item });
    else navigation.navigate('Classifications');
  }

  const isShown = locations !== null && !isRemoving;
  return (
    <View style={styles.page}>
      <View onLayout={({ nativeEvent }) => setHeaderTop(nativeEvent.layout.height)}>
        <SyncOffNotice />
      </View>
      <SafeAreaProvider>
        <HomeHeader session={session} addEntry={levels.addEntry} />
        <BannerRoom />
        <FieldList
          data={isShown ? locations : []}
          keyExtractor={({ classificationId }) => String(classificationId)}
          contentContainerStyle={styles.content}
          initialNumToRender={10}
          ListHeaderComponent={
            <View style={styles.status}>
              {locations && <Search isRemoving={isRemoving} />}
              {locations && may('TAKE_INVENTORY') && <Boxes locations={locations} />}
              <Week session={session} />
              {locations && (
                <ModeBox
                  isRemoving={isRemoving}
                  onSwitch={() => setIsRemoving(!isRemoving)}
                  hasLocations={locations.length > 0}
                  summary={summary}
                >
                  {!isRemoving && (
                    <ClosingControls
                      hasLocations={locations.length > 0}
                      onCloseInventory={() => navigation.navigate('CloseInventory')}
                      onSetUpReminder={() => navigation.navigate('TakeReminder')}
                    />
                  )}
                </ModeBox>
              )}
              {isShown && (
                <Text role="heading" style={styles.heading}>
                  {`${translate('Locations')} (${locations.length})`}
                </Text>
              )}
            </View>
          }
          renderItem={({ item }) => (
            <ClassificationCard
              isMain
              item={item}
              isCompleted={isComplete(item)}
              classification={insideLine(translate(item.childClassificationCount > 1 ? 'Areas' : 'area'))}
              isTakingInventory
              showHorizontalDots={may('MANAGE_CLASSIFICATIONS_FOR_UNIT_LEVEL')}
              onPressDots={() => levels.openMenu(item)}
              onCardPress={(row) => void openLocation(row)}
            />
          )}
          ListEmptyComponent={isShown ? <NoLocations /> : session.isMissing ? <NotArrived /> : null}
        />
      </SafeAreaProvider>
      {levels.element}
      {offline.element}
      {session.isOpening && <Loader />}
      <InventoryBanners headerTop={headerTop} />
    </View>
  );
}

/** Leads to the search over all locations; while removing, to those that end in a removal. */
function Search({ isRemoving }: { isRemoving: boolean }) {
  const searchAll = (how = {}) => navigation.navigate('AreaPlaceSearch', { fromMain: true, ...how });
  const { onPressText, onPressMic, onPressScan } = isRemoving
    ? removalSearches
    : {
        onPressText: () => searchAll(),
        onPressMic: () => searchAll({ micPressed: true }),
        onPressScan: () => searchAll({ scanPressed: true }),
      };
  return <SearchBarNew overrideSearchIconPress onFocus={onPressText} {...{ onPressMic, onPressScan }} />;
}

const Boxes = ({ locations }: { locations: readonly LocationRow[] }) => (
  <View style={styles.boxes}>
    {countParts(locations).map(({ label, done, all }) => (
      <RectangleProgress key={label} label={label} progressToShow={done} totalToShow={all} />
    ))}
  </View>
);

const NoLocations = () => (
  <View style={styles.empty}>
    <DecorativeImage source={images.EmptyLocation} style={styles.picture} />
    <Text style={styles.emptyText}>
      {translate('emptyLocationMessage')} <Text style={styles.plus}>{'"+"'}</Text>
    </Text>
  </View>
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.screenBackground },
  content: { padding: 16, paddingTop: 8, gap: 12 },
  status: { gap: 12 },
  boxes: { flexDirection: 'row', gap: 16 },
  heading: textBold(16, '#092425'),
  empty: { alignItems: 'center', gap: 16, paddingVertical: 24, paddingHorizontal: 16 },
  picture: { width: normalize(120), height: normalize(120), resizeMode: 'contain' },
  emptyText: { textAlign: 'center', ...textRegular(14, '#445354') },
  plus: { fontFamily: FONT_FAMILY.LatoBold },
});
