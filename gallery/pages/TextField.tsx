/*
 * Shows the text field in its boxed and underlined looks, with errors, buttons, several lines and
 * overlong texts. The host keeps the typed text, so each field can be edited from its sample
 * value.
 */
import { TextField } from '#/components/fields/TextField';

import { noted, show } from '../show';

/**
 * `common` gives an empty `value`, so states without their own still start with a defined text;
 * 'filled' and others override it.
 */
export default show(TextField, {
  hears: {
    // Only `value` changes: the `errorText` of 'wrong' stays even after a number is typed.
    onChangeText: ([value]) => ({ value }),
    onSubmitEditing: noted,
    onPressMic: noted,
    // Empties the field and keeps the label and the other properties.
    onPressCross: () => ({ value: '' }),
  },
  common: { label: 'Name', value: '' },
  states: {
    empty: {},
    filled: { value: 'Walk-in cooler' },
    focused: { changeColorOnFocus: true, placeholder: 'Such as “Cooler”' },
    required: { showStar: true },
    wrong: { value: '12 apples', errorText: 'Enter a number' },
    'read-only': { value: 'Milk', editable: false },
    grey: { showDisabledColor: true },
    'with buttons': { value: 'Milk', showMic: true, showCross: true },
    'several lines': { label: 'Order notes', multiline: true, height: 112 },
    'underlined, with a picture': {
      look: 'underline',
      picture: 'UserIcon',
      label: 'User name',
      changeColorOnFocus: true,
    },
    'underlined and wrong': {
      look: 'underline',
      picture: 'Key',
      label: 'Password',
      value: 'secret',
      secureTextEntry: true,
      errorText: 'Password is invalid',
    },
    'longest text': {
      label: 'Name of the person who certifies the inventory of this unit at the end of the fiscal week',
      errorText:
        'Enter the name of the person who certifies the inventory, or leave the field and come back later',
    },
  },
});
