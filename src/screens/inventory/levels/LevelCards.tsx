/*
 * Draws the levels inside the open one as a heading with their number and one card each. It keeps
 * no state: the caller supplies the rows and gets the pressed row back.
 */
import { StyleSheet, Text, View } from 'react-native';

import { textBold } from '#/foundation/theme';
import { insideLine } from '#/foundation/words';
import { isComplete } from '#/offline/progress';
import { useRights } from '#/session/rights';
import type { LocationRow } from '#/store/inventory';
import { translate } from '#/texts';

import { ClassificationCard } from './ClassificationCard';
import type { LevelKind } from './useLevelPath';

type LevelCardsProps = {
  kind: LevelKind;
  rows: readonly LocationRow[];
  onOpen: (row: LocationRow) => void;
  /**
   * `onOpen` goes to the card as it is, so the card has to pass the row itself. For the menu, a
   * closure made for each row supplies it.
   */
  onMenu: (row: LocationRow) => void;
};

/** The areas of a location, or the places below. */
export function LevelCards({ kind, rows, onOpen, onMenu }: LevelCardsProps) {
  const may = useRights();
  // The word on a card follows the number of its own children: 2 gives the plural, 1 and 0 the
  // singular. The heading counts the rows instead, so three areas are headed with (3).
  return (
    <View style={styles.cards}>
      <Text role="heading" style={styles.title}>
        {`${translate(kind === 'area' ? 'Areas' : 'Places')} (${rows.length})`}
      </Text>
      {rows.map((row) => (
        <ClassificationCard
          key={row.classificationId}
          item={row}
          isCompleted={isComplete(row)}
          classification={insideLine(translate(row.childClassificationCount > 1 ? 'Places' : 'place'))}
          isPlaceCard={kind === 'place'}
          isTakingInventory
          showHorizontalDots={may('MANAGE_CLASSIFICATIONS_FOR_UNIT_LEVEL')}
          onCardPress={onOpen}
          onPressDots={() => onMenu(row)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  cards: { gap: 8, paddingHorizontal: 16, paddingBottom: 8 },
  title: textBold(16),
});
