import { useState } from 'react';

import type { NewList } from '#/api/lists';
import { isTablet } from '#/foundation/device';
import { translate } from '#/texts';

import { Toggle } from '../controls/Toggle';
import { NameForm } from '../fields/NameForm';
import { cleanListName } from './lists';

type ListNameFormProps = {
  /** The name of the list to rename; without it the form creates one. */
  name?: string;
  onClose: () => void;
  onSubmit: (list: NewList) => void;
};

export function ListNameForm({ name, onClose, onSubmit }: ListNameFormProps) {
  const [isPrivate, setPrivate] = useState(false);
  const isNew = name === undefined;
  return (
    <NameForm
      title={translate(isNew ? 'CreateNewShoppingList' : 'RenameShoppingList')}
      message={isNew ? translate('ShoppingListInfoMessage') : undefined}
      label={translate('ShoppingListName')}
      value={name}
      buttonText={translate(isNew ? 'CREATE' : 'SAVE').toUpperCase()}
      clean={cleanListName}
      autoFocus={!isTablet}
      onClose={onClose}
      onSubmit={(typed) => onSubmit({ name: typed, private: isPrivate })}
    >
      {isNew && <Toggle label={translate('Private')} value={isPrivate} onChange={setPrivate} />}
    </NameForm>
  );
}
