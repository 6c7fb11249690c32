/*
 * Turns `home.dialog` into the one dialog that is open, or into nothing. The kind decides: a name
 * form for creating and renaming, the menu, or a question for the remaining actions. Answers go
 * back to `home`, which holds the dialog's state and does the work.
 */
import type { ShoppingListInfo } from '#/api/lists';
import { PopUpMenu } from '#/components/layers/BottomSheet';
import { ConfirmBox, Question } from '#/components/layers/Dialog';
import { ListNameForm } from '#/components/lists/ListNameForm';
import { nameOf } from '#/components/lists/lists';
import { isTablet } from '#/foundation/device';
import { fill } from '#/foundation/words';
import { translate } from '#/texts';

import type { ListAction, ListsHome } from './useShoppingLists';

/** The menu, question or name form that is open on a home. */
export function ListDialogs({ home }: { home: ListsHome }) {
  const { dialog, closeDialog } = home;
  if (!dialog) return null;
  if (dialog.kind === 'create')
    return <ListNameForm onClose={closeDialog} onSubmit={(named) => home.submitName(named)} />;

  // From here on a dialog has a list; 'create' was dealt with above because it has none.
  const { kind, list } = dialog;
  if (kind === 'rename')
    return (
      <ListNameForm
        name={nameOf(list)}
        onClose={closeDialog}
        onSubmit={(named) => home.submitName(named, list)}
      />
    );
  if (kind !== 'menu')
    return (
      <ConfirmBox
        {...questionOf(kind, list)}
        onPressNo={closeDialog}
        onPressYes={() => home.confirm(kind, list)}
      />
    );

  const entries = [
    ['duplicate', 'DuplicateShoppingList'],
    ['rename', 'RenameShoppingList'],
    ['privacy', list.isPrivate ? 'MakeShoppingListPublic' : 'MakeShoppingListPrivate'],
    ['delete', 'DeleteShoppingList'],
  ] as const;
  return (
    <PopUpMenu
      data={entries.map(([entry, text]) => ({
        displayName: translate(text),
        // Hands over the action and its list; whether a question follows is decided in `home`.
        onPressAction: () => home.choose(entry, list),
      }))}
      onCancelPress={closeDialog}
    />
  );
}

const tabletQuestions = {
  duplicate: ['DuplicateShoppingList', 'duplicateShoppingListMsg'],
  public: ['publicShoppingList', 'publicShoppingListMsg'],
  private: ['privateShoppingList', 'privateShoppingListMsg'],
  delete: ['DeleteShoppingList', 'deleteShoppingListMsg'],
} as const;

/** Phones ask before a deletion only. */
function questionOf(action: ListAction, list: ShoppingListInfo): Question {
  // This wording is used whatever the action, so on phones no other action may open a question.
  // The name goes into `boldText`, and its place in the message is filled with nothing.
  if (!isTablet)
    return {
      label: translate('DeleteShoppingList'),
      message: fill(translate('ShoppingListAreYouSureDelete'), ''),
      boldText: nameOf(list),
    };
  // The question names the state the list will get: for a private list it is the 'public' one.
  const otherPrivacy = list.isPrivate ? 'public' : 'private';
  const [label, message] = tabletQuestions[action === 'privacy' ? otherPrivacy : action];
  // The name is put in quotes with a space after it, so a list called Bar fills in as '"Bar" '.
  return { label: translate(label), message: fill(translate(message), `"${nameOf(list)}" `) };
}
