import { ReactNode, useEffect, useState } from 'react';
import { Animated, Easing, PanResponder, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { isTablet, os } from '#/foundation/device';
import { atom } from '#/foundation/atom';
import { colors, FONT_FAMILY, normalize, textSize } from '#/foundation/theme';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { TOUCH_TARGET } from '../controls/IconButton';
import { Overlay } from './Overlay';
import { PanelBody, PanelList } from './PanelBody';
import { TitleRow } from './TitleRow';

type BottomSheetProps = {
  title: string;
  onClose: () => void;
  /** A share of the screen, such as 0.8, for a long list, which then scrolls by itself. Otherwise the sheet is as high as its content. */
  height?: number;
  /** A swipe down on the head closes it too; one on the content scrolls. */
  swipe?: boolean;
  /** On a wider screen it stands in the middle. */
  maxWidth?: number;
  children: ReactNode;
};

export function BottomSheet({ title, onClose, height, swipe = false, maxWidth, children }: BottomSheetProps) {
  const { bottom } = useSafeAreaInsets();
  const { offset, handlers } = useSlide(swipe ? onClose : null);
  const size = height === undefined ? styles.low : { height: `${height * 100}%` as const };
  return (
    <Overlay name={title} onClose={onClose} style={styles.atBottom}>
      <Animated.View
        style={[styles.sheet, size, { maxWidth, paddingBottom: bottom, transform: [{ translateY: offset }] }]}
      >
        <View {...handlers}>
          {swipe && <View style={styles.handle} />}
          <TitleRow title={title} onClose={onClose} />
        </View>
        {height === undefined ? <PanelBody>{children}</PanelBody> : <PanelList>{children}</PanelList>}
      </Animated.View>
    </Overlay>
  );
}

type PopUpMenuProps = {
  data: readonly { displayName: string; onPressAction: () => void }[];
  onCancelPress: () => void;
  textColor?: string;
  /** The colour of CANCEL. */
  cancelColor?: string;
};

/** The actions on one thing, from the bottom of the screen. It closes with `onCancelPress`, also before an action. */
export function PopUpMenu(props: PopUpMenuProps) {
  const { data, onCancelPress, textColor = colors.black, cancelColor = colors.blueShade } = props;
  const { top, bottom } = useSafeAreaInsets();
  const { offset } = useSlide(null);
  return (
    <Overlay name={a11yLabel('menu')} onClose={onCancelPress} closesBeside style={styles.atBottom}>
      <Animated.View
        style={[
          styles.menu,
          { paddingTop: top + 12, paddingBottom: bottom + 15, transform: [{ translateY: offset }] },
        ]}
      >
        <ScrollView
          style={[styles.body, styles.rows]}
          alwaysBounceVertical={false}
          showsVerticalScrollIndicator={false}
        >
          {data.map(({ displayName, onPressAction }, index) => (
            <Pressable
              key={displayName}
              role="button"
              onPress={() => {
                onCancelPress();
                onPressAction();
              }}
              style={({ pressed }) => [styles.row, index > 0 && styles.line, pressed && styles.pressed]}
            >
              <Text style={[styles.rowText, { color: textColor }]}>{displayName}</Text>
            </Pressable>
          ))}
        </ScrollView>
        <Pressable
          role="button"
          onPress={onCancelPress}
          style={({ pressed }) => [styles.row, styles.cancel, pressed && styles.pressed]}
        >
          <Text style={[styles.rowText, styles.cancelText, { color: cancelColor }]}>
            {translate('CANCELCAPS')}
          </Text>
        </Pressable>
      </Animated.View>
    </Overlay>
  );
}

/** Less than half a row: a quick press, aimed at where a row is about to stand, must not hit another one or miss it. */
const slideDistance = 16;

/** Slides into place from just below. With `onSwiped` it follows a downward drag, and closes on a deliberate swipe. */
export function useSlide(onSwiped: (() => void) | null) {
  const [offset] = useState(() => new Animated.Value(slideDistance));
  useEffect(() => slide(offset, 0), [offset]);

  const [latest] = useState(() => atom(onSwiped));
  useEffect(() => latest.set(onSwiped), [latest, onSwiped]);
  const [pan] = useState(() =>
    PanResponder.create({
      onMoveShouldSetPanResponder: (_, { dy }) => dy > 4,
      onPanResponderMove: (_, { dy }) => offset.setValue(Math.max(0, dy)),
      onPanResponderRelease: (_, { dy, vy }) => (dy > 100 || vy > 0.8 ? latest.get()?.() : slide(offset, 0)),
      onPanResponderTerminate: () => slide(offset, 0),
    }),
  );
  return { offset, handlers: onSwiped ? pan.panHandlers : {} };
}

function slide(offset: Animated.Value, toValue: number): void {
  const easing = Easing.out(Easing.cubic);
  Animated.timing(offset, { toValue, duration: 200, easing, useNativeDriver: os !== 'web' }).start();
}

const styles = StyleSheet.create({
  atBottom: { justifyContent: 'flex-end' },
  sheet: {
    width: '100%',
    borderTopLeftRadius: normalize(8),
    borderTopRightRadius: normalize(8),
    backgroundColor: colors.white,
    boxShadow: '0 -4px 20px rgba(0, 24, 106, 0.2)',
  },
  low: { maxHeight: '90%' },
  handle: {
    alignSelf: 'center',
    width: 32,
    height: 4,
    marginTop: 8,
    borderRadius: 2,
    backgroundColor: colors.disabledGray,
  },
  body: { flexGrow: 0, flexShrink: 1 },
  menu: {
    width: isTablet ? '30%' : '100%',
    maxHeight: '100%',
    paddingHorizontal: isTablet ? 0 : 12,
  },
  rows: { borderRadius: normalize(10) },
  row: {
    minHeight: TOUCH_TARGET,
    justifyContent: 'center',
    padding: isTablet ? 16 : 12,
    backgroundColor: colors.white,
  },
  line: { borderTopWidth: 1, borderTopColor: colors.grayScale1 },
  pressed: { backgroundColor: colors.grayScale1 },
  rowText: {
    textAlign: 'center',
    fontFamily: FONT_FAMILY.LatoRegular,
    fontSize: textSize(isTablet ? 20 : 16),
  },
  cancel: { marginTop: isTablet ? 4 : 8, borderRadius: normalize(8) },
  cancelText: { fontFamily: FONT_FAMILY.LatoBold },
});
