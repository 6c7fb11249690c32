import { useEffectEvent, useId, useLayoutEffect, useState } from 'react';
import { PixelRatio, StyleSheet, TextInputProps, View } from 'react-native';

import type { Quantity, StepAction } from '#/foundation/quantity';
import type { ImageName } from '#/foundation/images';
import { useAtom, useStableCallback } from '#/foundation/atom';
import { os } from '#/foundation/device';
import { colors, normalize, textBold, textSize } from '#/foundation/theme';
import { a11yLabel } from '#/texts/labels';

import { IconButton, TOUCH_TARGET } from '../controls/IconButton';
import { inputFocusRegistry, Position } from './inputFocusRegistry';
import { CustomTextInput } from './CustomTextInput';
import { hearsKeys } from './keys';
import { isMinusOff, MinusRules, quantityText, TextRules } from './quantityText';

// One field for quantities in three looks. It shows at once what is typed or pressed and reports it to the parent,
// which may save slowly, or refuse by returning false: the field then goes back to the last accepted text.

type FieldProps = Pick<TextRules, 'isInventory' | 'cap'> & {
  value: Quantity;
  /** Product and unit, such as "Milk, case": the buttons are named after it, too. */
  name: string;
  onChangeText: (text: string) => unknown;
  isEditable?: boolean;
  placeholder?: string;
  /** Row and column in the order of typing; see `CustomTextInput`. */
  position?: Position;
  onFocus?: () => void;
  onBlur?: () => void;
};

type StepperProps = FieldProps &
  Omit<TextRules, 'isCell'> &
  MinusRules & {
    /** Also receives the text that the field shows next, for a parent whose own value is not up to date yet. */
    onPressCounter: (action: StepAction, next: number | null) => unknown;
    addDisabled?: boolean;
    hideMinus?: boolean;
    hideAdd?: boolean;
    /** The field takes the width that the parent gives. Without such a width, a device makes it as wide as it can. */
    stretches?: boolean;
    /** Minus removes the line. */
    showTrash?: boolean;
    mark?: 'warning' | 'error';
    /** The mark of an error. */
    showErrorBorder?: boolean;
    keyboardType?: TextInputProps['keyboardType'];
  };

type CircleOnly = 'stopOnZero' | 'negativeValueAllowed' | 'maxNegativeValue' | 'keyboardType';
type CounterProps = Omit<StepperProps, CircleOnly>;
type CounterCircleProps = Omit<StepperProps, 'placeholder'>;

/** A box with a minus button, the field and a plus button. */
export const Counter = (props: CounterProps) => <Stepper {...props} look="box" />;

/** A counter shaped as a pill with round buttons; it also takes temperatures. */
export const CounterCircle = (props: CounterCircleProps) => <Stepper {...props} look="pill" />;

/** A cell of a table, without buttons. A refused text stays until the cell is left. */
export function TabInput(props: FieldProps) {
  const { input } = useQuantityText({ ...props, isCell: true });
  return <CustomTextInput {...input} styles={[styles.text, styles.cell]} />;
}

function Stepper({ look, ...props }: StepperProps & { look: Look }) {
  const { field, input } = useQuantityText(props);
  const { value, name, counterDisabled = false } = props;
  const mark = props.mark ?? (props.showErrorBorder ? 'error' : undefined);
  const { frame, room, text } = looks[look];
  const width = textSize(digitWidths[look] * Math.max(6, input.value.length) + 10);
  const onPress = useStableCallback((action: StepAction) => field.press(action, props, props.onPressCounter));
  const button = { look, id: input.id, name, onPress };
  return (
    <View
      style={[styles.frame, frame, counterDisabled && styles.greyFrame]}
      {...hearsKeys(input.id, input.position !== undefined)}
    >
      {!props.hideMinus && (
        <StepButton
          {...button}
          action="minus"
          picture={props.showTrash ? 'Trash' : 'Minus'}
          disabled={isMinusOff(value, props)}
        />
      )}
      <View style={[styles.room, room, { width }, props.stretches && styles.stretched]}>
        <CustomTextInput
          {...input}
          styles={[
            styles.text,
            styles.inRoom,
            text,
            counterDisabled && styles.greyText,
            look === 'pill' && mark === 'error' && styles.errorText,
            mark && { borderWidth: 1, borderColor: colors[mark] },
          ]}
        />
      </View>
      {!props.hideAdd && (
        <StepButton {...button} action="add" picture="Plus" disabled={counterDisabled || props.addDisabled} />
      )}
    </View>
  );
}

type StepButtonProps = {
  look: Look;
  /** The field's. */
  id: string;
  name: string;
  action: StepAction;
  picture: ImageName;
  disabled?: boolean;
  onPress: (action: StepAction) => void;
};

/** A separate component, so that a keystroke re-renders only the field. */
const StepButton = ({ look, id, name, action, picture, disabled, onPress }: StepButtonProps) => (
  <IconButton
    picture={picture}
    name={`${name}, ${a11yLabel(action === 'add' ? 'plus' : 'minus').toLowerCase()}`}
    size={14}
    color={null}
    disabled={disabled}
    onPress={() => {
      inputFocusRegistry.step(id);
      onPress(action);
    }}
    tabIndex={-1} // the Tab key goes on to the next number
    style={[looks[look].button, os === 'web' && disabled && styles.off]}
  />
);

function useQuantityText(props: FieldProps & TextRules & Pick<StepperProps, 'keyboardType'>) {
  const { value, name, placeholder, position, keyboardType, isEditable } = props;
  const valueText = String(value ?? '');
  const [field] = useState(() => quantityText(value, props));
  const follow = useEffectEvent(() => field.follow(value, props));
  useLayoutEffect(() => follow(), [valueText]);

  const input = {
    id: useId(),
    value: useAtom(field.shown),
    onChangeTextValue(typed: string) {
      field.type(typed, props, props.onChangeText);
      return field.shown.get();
    },
    onFocusItem() {
      field.focus();
      props.onFocus?.();
    },
    onBlurItem() {
      field.blur();
      props.onBlur?.();
    },
    editable: isEditable,
    ...{ name, placeholder, position, keyboardType },
  };
  return { field, input };
}

const styles = StyleSheet.create({
  frame: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    maxWidth: '100%',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  greyFrame: { borderColor: colors.disabledGray },
  off: { pointerEvents: 'none' }, // a browser tells of no press at such a button, and the frame must hear it
  room: { flexShrink: 1, minWidth: TOUCH_TARGET },
  stretched: { flexGrow: 1 },
  // Out of the flow: otherwise a browser lays out everything around the field again for each digit.
  inRoom: { position: 'absolute', top: 0, left: 0, width: '100%', height: '100%' },
  text: { paddingHorizontal: 4, textAlign: 'center', ...textBold(15) },
  greyText: { borderColor: colors.disabledGray, color: colors.grayScale3 }, // still readable in a cold store
  errorText: { color: colors.errorText },
  cell: {
    flexGrow: 1,
    flexShrink: 1,
    minWidth: TOUCH_TARGET,
    minHeight: TOUCH_TARGET,
    width: '90%',
    paddingHorizontal: 8,
    textAlign: 'right',
    borderWidth: 1,
    borderColor: colors.borderGray,
    borderRadius: normalize(4),
  },
});

/** Fits one line at the user's text size. */
const roomFor = (size: number) => ({
  minHeight: Math.max(TOUCH_TARGET, 1.3 * textSize(size) * PixelRatio.getFontScale()),
});

type Look = keyof typeof looks;
const digitWidths = { box: 9, pill: 11 };
const looks = {
  box: StyleSheet.create({
    frame: {
      borderWidth: 1,
      borderColor: colors.grayScale2,
      borderRadius: normalize(4),
      backgroundColor: colors.white,
    },
    room: roomFor(15),
    text: { borderLeftWidth: 1, borderRightWidth: 1, borderColor: colors.grayScale2 },
    button: {},
  }),
  pill: StyleSheet.create({
    frame: {
      padding: 2,
      borderWidth: 1,
      borderColor: colors.disabledGray, // an empty field must still be seen as one
      borderRadius: TOUCH_TARGET,
      backgroundColor: colors.white,
    },
    room: roomFor(18),
    text: { fontSize: textSize(18) },
    button: { borderRadius: TOUCH_TARGET / 2, backgroundColor: '#F3F4F4' },
  }),
};
