import { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { isTablet } from '#/foundation/device';
import { colors, normalize, widthScale } from '#/foundation/theme';

import { Header } from '../frames/Header';
import { Overlay } from '../layers/Overlay';

type FormFrameProps = {
  title: string;
  /** The cross, and on tablets the back key. */
  onClose: () => void;
  /** On tablets: a panel along one side, or a box in the middle that is as high as its content. */
  place?: keyof typeof places;
  /** On tablets, in design units. */
  width?: number;
  /** On phones it lies over the screen: it has no route of its own. */
  overScreen?: boolean;
  /** On phones the cross stands at the left. */
  leftCross?: boolean;
  /** What else the header shows, or shows differently. */
  header?: ComponentProps<typeof Header>;
  /** Must scroll by itself if it can be long. */
  children: ReactNode;
};

/** A form: the whole screen on phones, where it is a route of its own; a panel above the screen on tablets. */
export function FormFrame({
  title,
  onClose,
  place = 'centre',
  width = 480,
  overScreen = false,
  leftCross = false,
  header,
  children,
}: FormFrameProps) {
  const cross =
    leftCross && !isTablet
      ? { leftCross, onLeftCrossPress: onClose }
      : { showCross: true, onPressCross: onClose };
  const form = (
    <>
      <Header headerText={title} {...cross} {...header} />
      {children}
    </>
  );
  if (!isTablet && overScreen)
    return (
      <Overlay name={title} onClose={onClose} style={styles.whole}>
        <View style={styles.screen}>{form}</View>
      </Overlay>
    );
  if (!isTablet) return <View style={styles.screen}>{form}</View>;
  return (
    <Overlay name={title} onClose={onClose} style={[styles.place, places[place]]}>
      <View
        style={[styles.panel, { width: widthScale(width) }, place === 'centre' ? styles.box : styles.side]}
      >
        {form}
      </View>
    </Overlay>
  );
}

const places = {
  left: { alignItems: 'flex-start' },
  centre: { alignItems: 'center', padding: 24 },
  right: { alignItems: 'flex-end' },
} as const;

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.screenBackground },
  whole: { alignItems: 'stretch' },
  place: { justifyContent: 'center' },
  panel: { maxWidth: '100%', overflow: 'hidden', backgroundColor: colors.white },
  side: { height: '100%' },
  box: { maxHeight: '100%', borderRadius: normalize(8) },
});
