import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { CustomTextInput } from '#/components/Keypad';
import { TOUCH_TARGET } from '#/components/IconButton';
import { colors } from '#/foundation/theme';

import type { Page, State } from '../show';

const field = (value: string, editable = true): State =>
  function Typed({ tell }) {
    const [text, setText] = useState(value);
    return (
      <CustomTextInput
        name="Cases"
        value={text}
        editable={editable}
        onChangeTextValue={(typed) => {
          tell('onChangeTextValue', typed);
          setText(typed);
          return typed;
        }}
        onFocusItem={() => tell('onFocusItem')}
        onBlurItem={() => tell('onBlurItem')}
        styles={styles.field}
      />
    );
  };

const styles = StyleSheet.create({
  field: { minHeight: TOUCH_TARGET, padding: 8, borderWidth: 1, borderColor: colors.grayScale2 },
});

export default {
  states: { empty: field(''), filled: field('12'), 'read-only': field('12', false) },
} satisfies Page;
