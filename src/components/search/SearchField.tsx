import { Fragment, ReactNode, Ref, useState } from 'react';
import { Animated, StyleProp, StyleSheet, TextInput, View, ViewStyle } from 'react-native';

import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, FONT_FAMILY, heightScale, normalize, textSize } from '#/foundation/theme';
import { withPlainQuotes } from '#/foundation/words';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { DecorativeImage } from '../controls/DecorativeImage';
import { useBarcodeOverlay } from './BarcodeOverlay';
import { Dictation } from './Dictation';
import { IconButton, TOUCH_TARGET } from '../controls/IconButton';
import { TextEntry } from '../fields/TextEntry';
import type { SearchText } from './useSearchText';

export type SearchProps = {
  /** Holds the text, and lets the field supply spoken and scanned ones. Individual props override it. */
  search?: SearchText;
  /** Whether scanning needs a connection. */
  internetCheck?: boolean;
  /** `handOver`: the field's scanner also offers the recent codes. */
  mode?: 'capture' | 'handOver';
  /** Opens dictation or the scanner as soon as the field appears. */
  startsWith?: 'dictation' | 'scanner';
  /** Called when the user opens the field's own scanner. */
  onScanOpen?: () => void;
  /** The field's own scanner was closed without a code. */
  onScanClose?: () => void;
  value?: string;
  onChangeText?: (text: string) => void;
  onSubmitEditing?: () => void;
  onPressCross?: () => void;
  onPressMic?: () => void;
  onPressScan?: () => void;
  placeholder?: string;
  autoFocus?: boolean;
  onFocus?: () => void;
  /** Called with the input when it mounts. */
  setRef?: Ref<TextInput>;
};

type ToolChoice = { hideMic?: boolean; hideScan?: boolean };

type SearchBarProps = SearchProps &
  ToolChoice & {
    /** The scroll offset of the list below the field: the field slides up and away as the list scrolls. */
    floating?: Animated.Value;
    /** The style of the text. */
    size?: number;
    style?: StyleProp<ViewStyle>;
  };

/** A field that is always open. Its cross only notifies the parent. */
export function SearchBar({ hideMic, hideScan, floating, size = 16, style, ...props }: SearchBarProps) {
  const { field, overlays } = useSearch(props);
  const [focused, setFocused] = useState(false);
  const bar = (
    <View style={[styles.bar, floating ? styles.white : styles.apart, focused && styles.focused, style]}>
      {field.value === undefined && <View style={styles.indent} />}
      {field.value === '' && <SearchPicture />}
      {Boolean(field.value) && (
        <IconButton
          picture="Cross"
          name={a11yLabel('clear')}
          size={13}
          color="#424242"
          onPress={field.onPressCross}
        />
      )}
      <SearchInput {...field} size={size} onFocusChange={setFocused} />
      {!hideMic && <Mic onPress={field.onPressMic} />}
      {!hideScan && <Scan onPress={field.onPressScan} />}
      {overlays}
    </View>
  );
  return floating ? (
    <Floating offset={floating} kept={focused}>
      {bar}
    </Floating>
  ) : (
    bar
  );
}

type SearchBarNewProps = SearchProps &
  ToolChoice & {
    /** The search icon calls `onFocus` and opens nothing: the search has a screen of its own. */
    overrideSearchIconPress?: boolean;
    /** The colour of the closed row. */
    color?: string;
    /** Where the icons stand, and where the open field does. */
    closedStyle?: StyleProp<ViewStyle>;
    openStyle?: StyleProp<ViewStyle>;
  };

/** Three icons; the last one opens the field. It is open, too, whenever a text arrives. */
export function SearchBarNew(props: SearchBarNewProps) {
  const { hideMic, hideScan, overrideSearchIconPress, color, closedStyle, openStyle, ...rest } = props;
  const { field, overlays } = useSearch(rest);
  const { value } = field;
  const [open, setOpen] = useState(Boolean(value));
  const [before, setBefore] = useState(value);
  if (value !== before) {
    setBefore(value);
    setOpen(Boolean(value));
  }

  if (!open)
    return (
      <View style={[styles.icons, closedStyle]}>
        {!hideMic && <Mic color={color} onPress={field.onPressMic} />}
        {!hideScan && <Scan color={color} onPress={field.onPressScan} />}
        <IconButton
          picture="Search"
          name={translate('Search')}
          size={16}
          color={color ?? colors.grayScale3}
          onPress={overrideSearchIconPress ? field.onFocus : () => setOpen(true)}
        />
        {overlays}
      </View>
    );
  return (
    <View style={[styles.bar, styles.folding, openStyle]}>
      <SearchPicture />
      <SearchInput {...field} size={14} />
      <IconButton
        key="cross" // or React would make it of the icon that opened the field, and the second tap close it again
        picture="Cross"
        name={a11yLabel('clear')}
        size={12}
        color="#424242"
        onPress={() => {
          setOpen(false);
          field.onPressCross?.();
        }}
      />
    </View>
  );
}

/** What a search field shows and does, and what it opens by itself. */
export function useSearch({
  search,
  internetCheck,
  mode,
  startsWith,
  onScanOpen,
  onScanClose,
  ...given
}: SearchProps) {
  const [listening, setListening] = useState(startsWith === 'dictation');
  const barcode = useBarcodeOverlay({
    mode,
    onCode: (code, source) => search?.take(code, source),
    onClose: onScanClose,
    startsOpen: startsWith === 'scanner',
    internetCheck,
  });
  const own = search && {
    value: search.text,
    onChangeText: search.setText,
    onSubmitEditing: search.submit,
    onPressCross: search.clear,
    onPressMic: () => setListening(true),
    onPressScan: () => {
      onScanOpen?.();
      barcode.open();
    },
  };
  // The key keeps the overlays mounted when the bar beneath them changes its layout.
  const overlays: ReactNode = search && (
    <Fragment key="overlays">
      {listening && (
        <Dictation
          onClose={() => setListening(false)}
          onText={(text) => {
            setListening(false);
            search.take(text);
          }}
        />
      )}
      {barcode.element}
    </Fragment>
  );
  return { field: { ...own, ...given }, overlays };
}

type SearchInputProps = SearchProps & { size: number; onFocusChange?: (focused: boolean) => void };

/** The input of every search field: one line, never corrected. */
export function SearchInput({ size, onFocusChange, ...props }: SearchInputProps) {
  const { placeholder = translate('Search'), setRef, onSubmitEditing, onFocus } = props;
  return (
    <TextEntry
      ref={setRef}
      role="searchbox"
      aria-label={placeholder}
      placeholder={placeholder}
      placeholderTextColor={colors.grey}
      value={props.value}
      onChangeText={(typed) => props.onChangeText?.(withPlainQuotes(typed))}
      onSubmitEditing={() => onSubmitEditing?.()}
      autoFocus={props.autoFocus}
      autoCorrect={false}
      autoCapitalize="none"
      autoComplete="off"
      returnKeyType="search"
      onFocus={() => {
        onFocusChange?.(true);
        onFocus?.();
      }}
      onBlur={() => onFocusChange?.(false)}
      style={[styles.input, { fontSize: textSize(size) }]}
    />
  );
}

type ToolProps = { onPress?: () => void; color?: string };

export const Mic = ({ onPress, color = colors.grayScale3 }: ToolProps) => (
  <IconButton
    picture="Mic"
    name={a11yLabel('voiceSearch')}
    size={isTablet ? 18 : 16}
    color={color}
    onPress={onPress}
  />
);

export const Scan = ({ onPress, color = colors.grayScale3 }: ToolProps) => (
  <IconButton picture="Scan" name={a11yLabel('scanBarcode')} size={18} color={color} onPress={onPress} />
);

export const SearchPicture = () => (
  <View style={styles.pictureBox}>
    <DecorativeImage source={images.Search} style={styles.picture} />
  </View>
);

/** Hides within the first fifty units scrolled down, and reappears as soon as the list scrolls up. */
function Floating({
  offset,
  kept,
  children,
}: {
  offset: Animated.Value;
  kept: boolean;
  children: ReactNode;
}) {
  const [way] = useState(() => {
    // A list pulled down beyond its top reports less than 0.
    const scrolled = offset.interpolate({
      inputRange: [0, 1],
      outputRange: [0, 1],
      extrapolateLeft: 'clamp',
    });
    return Animated.diffClamp(scrolled, 0, 50);
  });
  const gone = {
    opacity: way.interpolate({ inputRange: [0, 1], outputRange: [1, 0], extrapolate: 'clamp' }),
    // As soon as it can't be seen: it would take the touches of what stands above it.
    transform: [
      { translateY: way.interpolate({ inputRange: [0, 1], outputRange: [0, -250], extrapolate: 'clamp' }) },
    ],
  };
  // Whoever reaches it by keyboard sees where they are.
  const [reached, setReached] = useState(false);
  return (
    <Animated.View
      onFocus={() => setReached(true)}
      onBlur={() => setReached(false)}
      style={[styles.floating, !kept && !reached && gone]}
    >
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  bar: {
    minHeight: TOUCH_TARGET + 2,
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderColor: colors.disabledGray,
    borderRadius: normalize(8),
  },
  apart: { marginTop: heightScale(15) },
  white: { backgroundColor: colors.white },
  focused: { borderColor: colors.blueShade },
  folding: { flex: 1, borderColor: '#E6E6E6', borderRadius: normalize(4) },
  icons: { flexDirection: 'row', justifyContent: 'flex-end' },
  indent: { width: 12 },
  pictureBox: { width: TOUCH_TARGET, alignItems: 'center' },
  picture: {
    width: normalize(16),
    height: normalize(16),
    resizeMode: 'contain',
    tintColor: colors.grayScale3,
  },
  input: {
    flex: 1,
    minWidth: TOUCH_TARGET,
    minHeight: TOUCH_TARGET,
    paddingVertical: 0,
    color: '#424242',
    fontFamily: FONT_FAMILY.LatoRegular,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  floating: { position: 'absolute', top: 0, left: 0, right: 0, zIndex: 1 },
});
