import { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, FONT_FAMILY, normalize, textBold, textRegular, textSize } from '#/foundation/theme';

type SectionProps = {
  title: string;
  /** In grey below the title. */
  note?: string | null;
  isOpen: boolean;
  /** Without it the section cannot open, and has no arrow. */
  onToggle?: () => void;
  children: ReactNode;
};

/** A part of the details that collapses. */
export function Section({ title, note, isOpen, onToggle, children }: SectionProps) {
  return (
    <View style={styles.section}>
      <Pressable
        role="button"
        aria-label={[title, note].filter(Boolean).join(', ')}
        aria-expanded={isOpen}
        disabled={!onToggle}
        onPress={onToggle}
        style={styles.head}
      >
        <View style={styles.texts}>
          <Text style={styles.title}>{title.charAt(0).toUpperCase() + title.slice(1)}</Text>
          {Boolean(note) && <Text style={sectionText.small}>{note}</Text>}
        </View>
        {onToggle && (
          <DecorativeImage source={isOpen ? images.UpArrow : images.DownArrow} style={styles.arrow} />
        )}
      </Pressable>
      {isOpen && <View style={styles.body}>{children}</View>}
    </View>
  );
}

export const sectionText = StyleSheet.create({
  plain: { ...textRegular(13), lineHeight: textSize(18) },
  bold: { fontFamily: FONT_FAMILY.LatoBold },
  small: textRegular(12, colors.grayScale3),
});

const styles = StyleSheet.create({
  section: { borderTopWidth: 1, borderTopColor: colors.borderGray },
  head: {
    minHeight: TOUCH_TARGET + 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 10,
  },
  texts: { flex: 1, gap: 3 },
  title: textBold(isTablet ? 16 : 14),
  arrow: { width: normalize(14), height: normalize(14), resizeMode: 'contain' },
  body: { paddingBottom: 12 },
});
