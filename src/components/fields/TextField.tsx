import { ReactNode, Ref, useEffect, useState } from 'react';
import {
  Animated,
  Easing,
  Image,
  Pressable,
  StyleProp,
  StyleSheet,
  Text,
  TextInput,
  TextInputProps,
  View,
  ViewStyle,
} from 'react-native';

import { os } from '#/foundation/device';
import { ImageName, images } from '#/foundation/images';
import { colors, FONT_FAMILY, normalize, textSize } from '#/foundation/theme';
import { a11yLabel } from '#/texts/labels';

import { IconButton, TOUCH_TARGET } from '../controls/IconButton';

// A field whose label rests inside while it is empty and idle, and moves up, smaller, once it is focused or filled.

const fieldColors = {
  rest: '#616161',
  focused: '#0336FF',
  error: '#B00020',
  disabled: '#BDBDBD',
  star: colors.errorText,
};

type Look = 'box' | 'underline';

type CommonProps = {
  label?: string;
  /** Turns the field red and stands below it; an empty text is no error. */
  errorText?: string;
  /** No "*" after the label on an error. */
  hideStar?: boolean;
  /** A red "*" after the label at all times: the field is required. */
  showStar?: boolean;
  /** In red after the label. */
  labelNote?: string;
  borderColor?: string;
  labelColor?: string;
  changeColorOnFocus?: boolean;
  /** Where the field stands. */
  style?: StyleProp<ViewStyle>;
};

type TextFieldProps = CommonProps &
  Omit<TextInputProps, 'style'> & {
    value: string;
    /** The label's colour while the field is not focused. */
    placeholderColor?: string;
    /** Grey although it can be edited. */
    showDisabledColor?: boolean;
    /** After the return key the keyboard stays, because another field follows. */
    shouldNotDismissKeyboard?: boolean;
    showMic?: boolean;
    onPressMic?: () => void;
    showCross?: boolean;
    onPressCross?: () => void;
    showDropDown?: boolean;
    reference?: Ref<TextInput>;
    look?: Look;
    /** Before the text. */
    picture?: ImageName;
    /** After the text, such as the eye of a password. */
    trail?: ReactNode;
    /** The least height of a field of several lines. */
    height?: number;
  };

export function TextField(props: TextFieldProps) {
  const {
    label,
    errorText,
    hideStar,
    showStar,
    labelNote,
    borderColor,
    labelColor,
    changeColorOnFocus,
    style,
    ...more
  } = props;
  const {
    placeholderColor,
    showDisabledColor,
    shouldNotDismissKeyboard,
    look,
    picture,
    trail,
    height,
    ...rest
  } = more;
  const { showMic, onPressMic, showCross, onPressCross, showDropDown, reference, onFocus, onBlur, ...input } =
    rest;
  const { editable = true, multiline = false, value, placeholder } = input;
  const [focused, setFocused] = useState(false);

  const raised = focused || value !== '';
  const isGrey = !editable || showDisabledColor === true;
  const state = isGrey
    ? fieldColors.disabled
    : errorText
      ? fieldColors.error
      : focused && changeColorOnFocus
        ? fieldColors.focused
        : (borderColor ?? fieldColors.rest);

  return (
    <FieldFrame
      {...{ label, errorText, hideStar, showStar, labelNote, look, picture, height, raised, focused, style }}
      color={state}
      labelColor={(!focused && placeholderColor) || labelColor || (isGrey ? colors.grey : state)}
      background={editable ? undefined : colors.gray}
      trail={
        <>
          {showMic && (
            <IconButton picture="Mic" name={a11yLabel('voiceSearch')} size={20} onPress={onPressMic} />
          )}
          {showCross && (
            <IconButton picture="CircleCross" name={a11yLabel('clear')} size={20} onPress={onPressCross} />
          )}
          {showDropDown && <Picture name="DownArrow" />}
          {trail}
        </>
      }
    >
      <TextInput
        aria-label={label}
        {...input}
        ref={reference}
        // Beneath a resting label it could not be read.
        placeholder={raised || !label ? placeholder : undefined}
        placeholderTextColor={colors.grey}
        submitBehavior={multiline ? undefined : shouldNotDismissKeyboard ? 'submit' : 'blurAndSubmit'}
        onFocus={(event) => {
          setFocused(true);
          onFocus?.(event);
        }}
        onBlur={(event) => {
          setFocused(false);
          onBlur?.(event);
        }}
        style={[styles.text, styles.input, look === 'underline' && styles.lowText, multiline && styles.lines]}
      />
    </FieldFrame>
  );
}

type MaterialTouchableProps = CommonProps & {
  value: string;
  onPressInput: () => void;
  /** Whether its picker is open: the field looks focused meanwhile. */
  inputFocus?: boolean;
  isDisabled?: boolean;
  /** The colour of border and arrow while focused. */
  changeColorValue?: string;
  numberOfLines?: number;
  showWarningIcon?: boolean;
  showDropDown?: boolean;
  dropdownColor?: string;
  showCalendarIcon?: boolean;
};

/** Looks like a text field, and opens a picker. */
export function MaterialTouchable(props: MaterialTouchableProps) {
  const {
    label,
    value,
    errorText,
    hideStar,
    showStar,
    changeColorOnFocus,
    style,
    isDisabled = false,
  } = props;
  const { inputFocus: focused = false, changeColorValue = fieldColors.focused } = props;
  const active = focused && changeColorOnFocus === true;

  const rest = active ? changeColorValue : (!isDisabled && props.borderColor) || fieldColors.rest;
  const color = errorText ? fieldColors.error : rest;
  const labelColor = active ? fieldColors.focused : (!isDisabled && props.labelColor) || color;

  return (
    <Pressable
      role="button"
      aria-label={[label, value].filter(Boolean).join(', ')}
      aria-expanded={focused}
      disabled={isDisabled}
      onPress={props.onPressInput}
      style={style}
    >
      <FieldFrame
        {...{ label, errorText, hideStar, showStar, focused, color, labelColor }}
        raised={focused || value !== ''}
        background={isDisabled ? colors.gray : undefined}
        trail={
          <>
            {props.showDropDown && (
              <Picture
                name={active ? 'UpArrow' : 'DownArrow'}
                color={isDisabled || active ? rest : props.dropdownColor}
              />
            )}
            {props.showCalendarIcon && (
              <Picture name="DateRange" color={focused ? fieldColors.focused : undefined} />
            )}
          </>
        }
      >
        <View style={styles.value}>
          {props.showWarningIcon && <Picture name="Warning" color={colors.warning} />}
          <Text numberOfLines={props.numberOfLines} style={[styles.text, isDisabled && styles.faint]}>
            {value}
          </Text>
        </View>
      </FieldFrame>
    </Pressable>
  );
}

type FieldFrameProps = Pick<
  CommonProps,
  'label' | 'errorText' | 'hideStar' | 'showStar' | 'labelNote' | 'style'
> & {
  /** Whether the label has left the text's place. */
  raised: boolean;
  focused: boolean;
  color: string;
  labelColor: string;
  background?: string;
  look?: Look;
  picture?: ImageName;
  trail: ReactNode;
  height?: number;
  children: ReactNode;
};

function FieldFrame(props: FieldFrameProps) {
  const { label, errorText, raised, focused, color, look = 'box', picture, height } = props;
  const edge = look === 'box' ? styles.box : styles.underline;
  const ring = focused && { boxShadow: look === 'box' ? `0 0 0 1px ${color}` : `0 1px 0 0 ${color}` };
  return (
    <View style={props.style}>
      <View
        style={[
          styles.frame,
          edge,
          { borderColor: color },
          height !== undefined && { minHeight: height },
          props.background !== undefined && { backgroundColor: props.background },
          ring,
          look === 'underline' && focused && !errorText && styles.tinted,
        ]}
      >
        {picture && <Picture name={picture} />}
        <View style={styles.area}>
          {props.children}
          {Boolean(label) && (
            <Label raised={raised} look={look} background={props.background}>
              <Text numberOfLines={1} style={[styles.label, { color: props.labelColor }]}>
                {label}
                {errorText && !props.hideStar && '*'}
                {props.showStar && <Text style={styles.star}>*</Text>}
                {props.labelNote && <Text style={styles.star}> - {props.labelNote}</Text>}
              </Text>
            </Label>
          )}
        </View>
        {props.trail}
      </View>
      {Boolean(errorText) && (
        <Text role="alert" style={styles.error}>
          {errorText}
        </Text>
      )}
    </View>
  );
}

type LabelProps = { raised: boolean; look: Look; background?: string; children: ReactNode };

function Label({ raised, look, background = colors.white, children }: LabelProps) {
  const [progress] = useState(() => new Animated.Value(raised ? 1 : 0));
  useEffect(() => {
    const easing = Easing.bezier(0.4, 0, 0.2, 1);
    const toValue = raised ? 1 : 0;
    Animated.timing(progress, { toValue, duration: 150, easing, useNativeDriver: os !== 'web' }).start();
  }, [progress, raised]);

  const transform = [
    { translateY: progress.interpolate({ inputRange: [0, 1], outputRange: labelTop[look] }) },
    { scale: progress.interpolate({ inputRange: [0, 1], outputRange: [1, 0.75] }) },
  ];
  return (
    <View style={styles.labelPlace} aria-hidden>
      <Animated.View style={[styles.labelBox, { transform }]}>
        {look === 'box' && <View style={[styles.gap, { backgroundColor: background }]} />}
        {children}
      </Animated.View>
    </View>
  );
}

const Picture = ({ name, color = colors.grayScale3 }: { name: ImageName; color?: string }) => (
  <Image source={images[name]} alt="" style={[styles.picture, { tintColor: color }]} />
);

const line = textSize(16) * 1.35;
const fieldHeight = Math.max(TOUCH_TARGET, line * 1.8); // a raised label reaches into large text otherwise
const underlinedHeight = fieldHeight + line * 0.4;
const middle = (height: number) => (height - line) / 2;
// At rest, and raised: with its middle on the border of a box, or at the top inside an underlined field.
const labelTop: Record<Look, [number, number]> = {
  box: [middle(fieldHeight) - 1, -line / 2],
  underline: [middle(underlinedHeight), 0],
};

// The border shows the focus; of the browser's own ring only a drawn one can have no width.
const noRing = { outlineStyle: 'solid', outlineWidth: 0 } as const;

const styles = StyleSheet.create({
  frame: {
    minHeight: fieldHeight,
    flexDirection: 'row',
    alignItems: 'center',
    backgroundColor: colors.white,
  },
  box: { borderWidth: 1, borderRadius: normalize(4) },
  underline: { borderBottomWidth: 1, minHeight: underlinedHeight },
  tinted: { backgroundColor: '#F2F5FF' },
  area: { flex: 1, alignSelf: 'stretch' },
  text: { color: colors.blackShade, fontFamily: FONT_FAMILY.LatoRegular, fontSize: textSize(16) },
  input: { flex: 1, minHeight: fieldHeight - 2, paddingHorizontal: 12, paddingVertical: 0, ...noRing },
  lowText: { paddingTop: line * 0.5 },
  lines: { paddingTop: middle(fieldHeight), paddingBottom: 10, textAlignVertical: 'top' },
  value: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 12,
    paddingVertical: line * 0.4,
  },
  faint: { color: colors.grey },
  labelPlace: {
    position: 'absolute',
    top: 0,
    left: 8,
    right: 8,
    flexDirection: 'row',
    pointerEvents: 'none',
  },
  labelBox: { flexShrink: 1, paddingHorizontal: 4, transformOrigin: 'left center' },
  /** Interrupts the border behind a raised label. */
  gap: { position: 'absolute', left: 0, right: 0, top: line / 2 - 3, height: 6 },
  label: { fontFamily: FONT_FAMILY.LatoRegular, fontSize: textSize(16), lineHeight: line },
  star: { color: fieldColors.star },
  error: {
    marginTop: 4,
    marginHorizontal: 12,
    color: fieldColors.error,
    fontFamily: FONT_FAMILY.LatoRegular,
    fontSize: textSize(12),
  },
  picture: { width: normalize(20), height: normalize(20), marginHorizontal: 10, resizeMode: 'contain' },
});
