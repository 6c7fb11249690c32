import { ReactNode, useEffect, useState } from 'react';
import { Animated, Easing, StyleProp, StyleSheet, Text, View, ViewStyle } from 'react-native';

import { os } from '#/foundation/device';
import { ImageName, images } from '#/foundation/images';
import { colors, FONT_FAMILY, normalize, textRegular, textSize } from '#/foundation/theme';

import { AlertText } from '../controls/AlertText';
import { DecorativeImage } from '../controls/DecorativeImage';
import { TOUCH_TARGET } from '../controls/IconButton';

// What `TextField` and `MaterialTouchable` share: a field whose label rests inside while it is empty and idle,
// and moves up, smaller, once it is focused or filled.

export const fieldColors = {
  rest: '#616161',
  focused: '#0336FF',
  error: '#B00020',
  disabled: '#BDBDBD',
  star: colors.errorText,
};

export type FieldLook = 'box' | 'underline';

export type FieldLabelProps = {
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
  /** Positions the field. */
  style?: StyleProp<ViewStyle>;
};

type FieldFrameProps = Pick<
  FieldLabelProps,
  'label' | 'errorText' | 'hideStar' | 'showStar' | 'labelNote' | 'style'
> & {
  /** Whether the label is raised above the text. */
  raised: boolean;
  focused: boolean;
  color: string;
  labelColor: string;
  background?: string;
  look?: FieldLook;
  picture?: ImageName;
  trail: ReactNode;
  height?: number;
  children: ReactNode;
};

export function FieldFrame(props: FieldFrameProps) {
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
        {picture && <FieldPicture name={picture} />}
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
      {Boolean(errorText) && <AlertText style={styles.error}>{errorText}</AlertText>}
    </View>
  );
}

type LabelProps = { raised: boolean; look: FieldLook; background?: string; children: ReactNode };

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

export const FieldPicture = ({ name, color = colors.grayScale3 }: { name: ImageName; color?: string }) => (
  <DecorativeImage source={images[name]} style={[styles.picture, { tintColor: color }]} />
);

export const line = textSize(16) * 1.35;
export const fieldHeight = Math.max(TOUCH_TARGET, line * 1.8); // a raised label reaches into large text otherwise
const underlinedHeight = fieldHeight + line * 0.4;
export const middle = (height: number) => (height - line) / 2;
// At rest, and raised: with its middle on the border of a box, or at the top inside an underlined field.
const labelTop: Record<FieldLook, [number, number]> = {
  box: [middle(fieldHeight) - 1, -line / 2],
  underline: [middle(underlinedHeight), 0],
};

export const fieldText = textRegular(16);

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
  error: { marginTop: 4, marginHorizontal: 12, ...textRegular(12, fieldColors.error) },
  picture: { width: normalize(20), height: normalize(20), marginHorizontal: 10, resizeMode: 'contain' },
});
