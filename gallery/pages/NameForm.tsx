/*
 * Shows the one-field form for naming something, new or renamed. Submitting and closing both go to
 * `closes`.
 */
import { NameForm } from '#/components/fields/NameForm';
import { translate } from '#/texts';

import { closes, show } from '../show';

export default show(NameForm, {
  hears: { onClose: closes, onSubmit: closes },
  opens: true,
  common: { label: translate('LocationName') },
  states: {
    'a new name': {
      title: translate('AddNewLocation'),
      message: translate('InventoryAddToLocationMessage'),
      buttonText: translate('ADD'),
    },
    'another name': {
      title: translate('RenameLocation'),
      value: 'Walk-in cooler',
      buttonText: translate('Rename').toUpperCase(),
    },
    'letters, digits and blanks only': {
      title: translate('CreateNewShoppingList'),
      message: translate('ShoppingListInfoMessage'),
      label: translate('ShoppingListName'),
      buttonText: translate('CREATE').toUpperCase(),
      // Drops whatever is not an unaccented letter, digit or blank: 'Walk-in #2' becomes 'Walkin
      // 2', and 'Café' becomes 'Caf'.
      clean: (text) => text.replace(/[^A-Za-z0-9 ]/g, ''),
    },
  },
});
