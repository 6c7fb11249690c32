import type { Question } from '#/components/layers/Dialog';
import { fill } from '#/foundation/words';
import type { ProductRow } from '#/offline/schema';
import { TextKey, translate } from '#/texts';

import type { LevelKind } from './levels/useLevelPath';

// Questions that are joined from several texts and names. With a fiscal week they warn of all open weeks.

type Name = string | null | undefined;

const levelTitles = {
  location: 'DeleteLocation',
  area: 'DeleteArea',
  place: 'DeletePlace',
} as const satisfies Record<LevelKind, TextKey>;

export function deleteLevelText(kind: LevelKind, name: Name, fiscal: boolean): Question {
  const word = translate(kind);
  const question = { label: translate(levelTitles[kind]), mainBoldText: named(name) };
  if (fiscal)
    return {
      ...question,
      message: translate('youAreDeleting'),
      middleText: `. ${warning(fill(translate('fiscalWeekLocationRemoveMsg'), word))}`,
    };
  const loss = `${translate('AllItemsRemoveMessage')} ${word}. ${translate('ifYouDontHaveItemsMessage')}.`;
  return {
    ...question,
    message: translate('areYouSureYouWantToDelete').replace('?', ''),
    middleText: `${word}? ${loss}`,
  };
}

type Item = Pick<ProductRow, 'productDescription'>;

/** `level` is the name of the level that the items leave. A table always asks by the number of its chosen rows. */
export function removeItemsText(
  rows: readonly Item[],
  level: Name,
  fiscal: boolean,
  isTable = false,
): Question {
  const isOne = rows.length === 1;
  const isByName = isOne && !isTable;
  const word = translate(isOne ? 'item' : 'items');
  const label = translate(isByName ? 'DeleteItem' : 'DeleteItems');
  if (fiscal)
    return {
      label,
      message: fill(translate('youAreRemovingThisItemFrom'), translate(isOne ? 'this' : 'these'), word),
      mainBoldText: named(level),
      middleText: `. ${warning(translate('thisWillAffectAllOpenFiscalWeek'))}`,
    };
  return {
    label,
    message: translate('removeItemMessage'),
    mainBoldText: isByName ? (rows[0]?.productDescription ?? word) : `${rows.length} ${word}`,
    middleText: translate('from'),
    boldText: named(level),
  };
}

/** Before a move that takes a product out of its level in every open week. */
export const moveText = (source: Name): Question => ({
  label: translate('MoveItemConfirmation'),
  message: translate('moveItemMessage'),
  mainBoldText: named(source),
  isJoined: true,
  middleText: `. ${warning(translate('thisWillAffectAllOpenFiscalWeek'))}`,
});

const named = (name: Name) => name || translate('Unassigned');

const warning = (text: string) =>
  [text, translate('ThisActionCannotBeUndone'), translate('areYouSureYouWouldLikeToContinue')].join('\n\n');
