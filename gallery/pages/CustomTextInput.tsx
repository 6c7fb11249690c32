/*
 * Shows the bare text input inside small hosts that hold its text, since the input is controlled.
 * Edits go from the input to `tell` and into state, then return as the new value.
 */
import { ComponentProps, useState } from 'react';
import { StyleSheet } from 'react-native';

import { CustomTextInput } from '#/components/quantities/CustomTextInput';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { colors } from '#/foundation/theme';

import type { Page, State } from '../show';

/**
 * Takes `value` out as the starting text; the other props are spread before the host's own value
 * and handlers, so these win, while `name` can be replaced.
 */
const field = ({ value = '', ...props }: Partial<ComponentProps<typeof CustomTextInput>>): State =>
  function Typed({ tell }) {
    const [text, setText] = useState(value);
    return (
      <CustomTextInput
        name="Cases"
        {...props}
        value={text}
        onChangeTextValue={(typed) => {
          // The edit is reported, stored, and returned to the input.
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
  states: {
    empty: field({}),
    filled: field({ value: '12' }),
    'read-only': field({ value: '12', editable: false }),
  },
} satisfies Page;
