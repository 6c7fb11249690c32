/*
 * Typed text goes down through `HitList` and comes back as `text`, from which `useSearchHits`
 * gives rows in search order. `searchGroups` flattens these into titles and numbered rows, and a
 * count entered in a row goes back through `edit`. Rows and lines are numbered differently because
 * titles take up lines too, so the keypad's row number must pass through `lineOfRow` before the
 * list can scroll to it.
 */
import { RouteProp, useRoute } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { FlatList, StyleSheet } from 'react-native';

import { TextLink } from '#/components/controls/TextLink';
import { scrollToRow } from '#/components/fields/FieldList';
import { useKeypadRows } from '#/components/quantities/useKeypadRows';
import { navigation, StackParams } from '#/components/navigation';
import { useGoBack } from '#/components/useGoBack';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import type { ProductRow } from '#/offline/schema';
import { useRights } from '#/session/rights';
import { translate } from '#/texts';

import { InventoryScreen } from '../InventoryScreen';
import { useLevelPath } from '../levels/useLevelPath';
import { useItemActions } from '../products/itemActions';
import { PhoneProduct } from '../products/PhoneProduct';
import { askForManualSync } from '../products/useEdits';
import { HitList } from './HitList';
import { lineOfRow, searchGroups, SearchLine } from './searchGroups';
import { SearchRules, useSearchHits } from './useSearchHits';

const summed = 'Location child/progress count update local DB global search';
/**
 * In `inSearchOrder`, `firstGroupLast` moves the first stored group to the end when a level is
 * searched; for the whole unit it sorts the groups by title.
 */
const rules: SearchRules = {
  minLength: 3,
  order: 'firstGroupLast',
  afterCount: askForManualSync,
  lines: {
    typed: [
      'Product quantity update in Local DB global search item on change value',
      'Quantity update global search item on change value',
      summed,
    ],
    pressed: [
      'Quantity update global search item on press counter',
      'Product quantity update in Local DB global search item on press counter',
      summed,
    ],
  },
};

const itemLines = {
  moved: 'Move product global search API called',
  sent: 'Delete Product API called from global search',
  done: [
    'Delete Product global search API success',
    'Fetch Product API called after global search item delete success',
    'Fetch Locations API called after global search item delete success',
  ],
  refused: 'Delete Product global search API error',
};

/** Finds products in the whole unit, or in the open level and below it, and counts them right in the results. */
export function AreaPlaceSearch() {
  const { params } = useRoute<RouteProp<StackParams, 'AreaPlaceSearch'>>();
  const { fromMain, micPressed, scanPressed } = params;
  const goBack = useGoBack();
  const may = useRights();
  const open = useLevelPath();
  // Kept from the first render, so the searched level stays the same even if `open.level` changes
  // while this screen is mounted.
  const [level] = useState(fromMain ? null : open.level);
  // null searches the whole unit, both when coming from the main screen and when no level is open.
  const levelId = level?.classificationId ?? null;
  useEffect(() => logConsolesOnCrashlytics('Global Search Screen focus'), []);

  const [text, setText] = useState('');
  const { rows, matched, more, edit } = useSearchHits(levelId, text, rules);
  const lines = searchGroups(rows, levelId);
  const list = useRef<FlatList<SearchLine<ProductRow>>>(null);
  useKeypadRows({
    count: rows.length,
    reveal: (index) => scrollToRow(list.current, lineOfRow(lines, index)),
  });

  const { openMenu, element } = useItemActions({
    download: 'awaited',
    offline: 'toast',
    lines: itemLines,
    syncsAfterMove: true,
    onAnswer: (result) => result === 'done' && askForManualSync(),
  });
  // Without this right `onMore` is undefined, so the rows get no handler that opens the menu.
  const onMore = may('MANAGE_INVENTORY_LIST') ? openMenu : undefined;

  function back() {
    logConsolesOnCrashlytics('Exit from inventory global search');
    goBack();
  }

  // Gets the group's first row, which stands for its level: a new title begins wherever the level
  // changes.
  const openLocation = ({ classificationId, classificationName }: ProductRow) =>
    navigation.navigate('Products', {
      id: classificationId,
      item: { classificationId, classificationName },
      fromAreaPlaceSearch: true,
    });

  const renderLine = (line: SearchLine<ProductRow>) =>
    'title' in line ? (
      <TextLink isInline style={styles.title} text={line.title} onPress={() => openLocation(line.row)} />
    ) : (
      <PhoneProduct row={line.row} index={line.index} canEmpty {...{ edit, onMore }} />
    );

  // A level without a name shows a blank header, since "all locations" would misstate what is
  // searched. If both the microphone and the scanner were pressed, dictation wins; with neither,
  // the box takes the focus.
  return (
    <InventoryScreen
      headerText={level ? level.classificationName || ' ' : translate('allLocations')}
      goBack={back}
    >
      <HitList
        ref={list}
        {...{ lines, renderLine, matched, more }}
        keyOf={({ key }) => key}
        onSearch={setText}
        startsWith={micPressed ? 'dictation' : scanPressed ? 'scanner' : undefined}
      />
      {element}
    </InventoryScreen>
  );
}

const styles = StyleSheet.create({ title: { alignSelf: 'stretch', paddingHorizontal: 16 } });
