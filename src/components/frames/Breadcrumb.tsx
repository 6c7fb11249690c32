import { useRef, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { images } from '#/foundation/images';
import { FONT_FAMILY, normalize, textBold, textRegular, textSize, widthScale } from '#/foundation/theme';
import { a11yLabel } from '#/texts/labels';

import { DecorativeImage } from '../controls/DecorativeImage';
import { IconButton, TOUCH_TARGET } from '../controls/IconButton';
import { Pill } from '../controls/Pill';
import { PopOver } from '../layers/PopOver';
import type { BreadcrumbEntry } from '../navigation';

type BreadcrumbProps = {
  /** From the outermost to the one on the screen. */
  entries: readonly BreadcrumbEntry[];
  /** Given the position of a level above, 0 for the outermost. */
  onPress: (index: number) => void;
  /** How many rows the level holds. */
  count?: number;
};

const mostInLine = 3;

/** The breadcrumb above a tablet's list. A long one collapses its upper levels into a pop-over. */
export function Breadcrumb({ entries, onPress, count }: BreadcrumbProps) {
  const names = entries.map((entry) => (typeof entry === 'string' ? entry : entry.orderGuideName));
  const above = names.slice(0, -1);
  return (
    <View role="navigation" style={styles.line}>
      {names.length > mostInLine ? (
        <>
          <Levels names={above} onPress={onPress} />
          <Arrow />
        </>
      ) : (
        above.map((name, index) => (
          <View key={index} style={styles.step}>
            <Pressable role="button" onPress={() => onPress(index)} style={styles.link}>
              <Text numberOfLines={1} style={[styles.text, styles.underlined]}>
                {name}
              </Text>
            </Pressable>
            <Arrow />
          </View>
        ))
      )}
      <Text role="heading" numberOfLines={1} style={[styles.here, names.length === 1 && styles.alone]}>
        {names.at(-1)}
      </Text>
      {count !== undefined && <Pill>{String(count)}</Pill>}
    </View>
  );
}

/** Shown instead of the breadcrumb, where there is only one level to go back to. */
export const BackTitle = ({ title, onBack }: { title?: string; onBack: () => void }) => (
  <View style={styles.line}>
    <IconButton picture="Back" name={a11yLabel('back')} onPress={onBack} style={styles.dots} />
    {title !== undefined && (
      <Text role="heading" numberOfLines={1} style={[styles.here, styles.alone]}>
        {title}
      </Text>
    )}
  </View>
);

function Levels({ names, onPress }: { names: readonly string[]; onPress: (index: number) => void }) {
  const dots = useRef<View>(null);
  const [open, setOpen] = useState(false);
  const name = a11yLabel('more');
  function choose(index: number) {
    setOpen(false);
    onPress(index);
  }

  return (
    <View ref={dots} style={styles.dots}>
      <IconButton picture="HorizontalDots" name={name} onPress={() => setOpen(true)} />
      {open && (
        <PopOver name={name} anchor={dots} edge="left" width={widthScale(240)} onClose={() => setOpen(false)}>
          {names.map((level, index) => (
            <Pressable key={index} role="button" onPress={() => choose(index)} style={styles.level}>
              <Text style={[styles.text, index === 0 && styles.outermost]}>{level}</Text>
            </Pressable>
          ))}
        </PopOver>
      )}
    </View>
  );
}

const Arrow = () => <DecorativeImage source={images.RightArrow} style={styles.arrow} />;

const styles = StyleSheet.create({
  line: { minHeight: TOUCH_TARGET, flexDirection: 'row', alignItems: 'center' },
  step: { flexShrink: 1, flexDirection: 'row', alignItems: 'center' },
  link: {
    minWidth: TOUCH_TARGET,
    minHeight: TOUCH_TARGET,
    maxWidth: widthScale(160),
    flexShrink: 1,
    justifyContent: 'center',
  },
  text: textRegular(14),
  underlined: { textDecorationLine: 'underline' },
  here: { flexShrink: 1, maxWidth: widthScale(160), marginRight: 10, ...textBold(18) },
  alone: { maxWidth: widthScale(300) },
  dots: { marginLeft: -12 }, // the picture, not its touch target, lines up with what is below
  arrow: { width: normalize(10), height: normalize(10), marginHorizontal: 10, resizeMode: 'contain' },
  level: { minHeight: TOUCH_TARGET, justifyContent: 'center', paddingHorizontal: 16, paddingVertical: 6 },
  outermost: { fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(16) },
});
