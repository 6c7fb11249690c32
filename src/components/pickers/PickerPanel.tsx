import { PropsWithChildren } from 'react';
import { Animated, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { isTablet } from '#/foundation/device';
import { colors, normalize, textBold, textSize, widthScale } from '#/foundation/theme';
import { translate } from '#/texts';

import { useSlide } from '../layers/BottomSheet';
import { TOUCH_TARGET } from '../controls/IconButton';
import { Overlay } from '../layers/Overlay';

type PickerPanelProps = PropsWithChildren<{
  /** What is chosen: the label of the field that opened it. */
  name: string;
  onDone: () => void;
  /** Disables Done: there is nothing to confirm. */
  isDoneOff?: boolean;
  /** Leaves everything as it was. */
  onClose: () => void;
  /** Says so in words as well. */
  hasCancel?: boolean;
}>;

/** A panel at the foot of the screen in which one thing is chosen. */
export function PickerPanel(props: PickerPanelProps) {
  const { name, onDone, isDoneOff = false, onClose, hasCancel = false, children } = props;
  const { bottom } = useSafeAreaInsets();
  const { offset } = useSlide(null);
  return (
    <Overlay name={name} onClose={onClose} closesBeside style={styles.atBottom}>
      <Animated.View style={[styles.panel, { paddingBottom: bottom, transform: [{ translateY: offset }] }]}>
        <View style={styles.bar}>
          {hasCancel && <BarButton text={translate('Cancel')} onPress={onClose} />}
          <Text role="heading" style={[styles.name, hasCancel && styles.between]}>
            {name}
          </Text>
          <BarButton text={translate('Done')} onPress={onDone} disabled={isDoneOff} />
        </View>
        {children}
      </Animated.View>
    </Overlay>
  );
}

type BarButtonProps = { text: string; onPress: () => void; disabled?: boolean };

const BarButton = ({ text, onPress, disabled }: BarButtonProps) => (
  <Pressable
    role="button"
    disabled={disabled}
    onPress={onPress}
    style={({ pressed }) => [styles.button, (pressed || disabled) && styles.faint]}
  >
    <Text style={styles.buttonText}>{text}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  atBottom: { justifyContent: 'flex-end' },
  panel: {
    width: isTablet ? widthScale(420) : '100%',
    maxWidth: '100%',
    maxHeight: '70%',
    borderTopLeftRadius: normalize(8),
    borderTopRightRadius: normalize(8),
    overflow: 'hidden',
    backgroundColor: colors.white,
  },
  bar: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', backgroundColor: colors.gray },
  name: {
    flex: 1,
    minWidth: textSize(36),
    paddingVertical: 8,
    paddingLeft: widthScale(isTablet ? 16 : 12),
    ...textBold(14),
  },
  between: { paddingLeft: 0, textAlign: 'center' },
  button: {
    minWidth: TOUCH_TARGET,
    minHeight: TOUCH_TARGET,
    alignItems: 'center',
    justifyContent: 'center',
    marginLeft: 'auto',
    paddingHorizontal: widthScale(isTablet ? 16 : 12),
  },
  faint: { opacity: 0.4 },
  buttonText: textBold(14, colors.blueShade),
});
