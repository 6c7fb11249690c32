import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { Bulletin } from '#/api/announcements';
import { useAtom } from '#/foundation/atom';
import { colors, FONT_FAMILY, normalize, textRegular, textSize, widthScale } from '#/foundation/theme';
import { bulletinsAskedAt } from '#/session/bulletins';
import { a11yLabel } from '#/texts/labels';

import { HtmlText } from '../controls/HtmlText';
import { bulletinAge } from './bulletins';

type PreviewLook = {
  size: number;
  lineHeight: number;
  /** How many lines of the text are shown. */ lines: number;
};

type Look = {
  age: 'full' | 'compact';
  sender: number;
  preview: PreviewLook;
  /** Senders' names line up, whether or not they have an unread dot. */
  aligned: boolean;
};

const looks = {
  phone: { age: 'full', sender: 14, preview: { size: 14, lineHeight: 20, lines: 3 }, aligned: false },
  tablet: { age: 'compact', sender: 16, preview: { size: 16, lineHeight: 24, lines: 4 }, aligned: true },
  popOver: { age: 'compact', sender: 14, preview: { size: 12, lineHeight: 16, lines: 2 }, aligned: true },
} as const satisfies Record<string, Look>;

type BulletinRowProps = { bulletin: Bulletin; look: keyof typeof looks; onPress: () => void };

/** An announcement in a list: a dot while it is unread, who sent it, how long ago, and how it begins. */
export function BulletinRow({ bulletin, look, onPress }: BulletinRowProps) {
  const { senderName, subject, dateTimeCreated, body, unRead } = bulletin;
  const { age, sender, preview, aligned } = looks[look];
  const time = bulletinAge(dateTimeCreated, useAtom(bulletinsAskedAt), age);
  return (
    <Pressable
      role="button"
      aria-label={[unRead && a11yLabel('unread'), senderName, subject, time].filter(Boolean).join(', ')}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View style={styles.head}>
        {(unRead || aligned) && <View style={[styles.dot, unRead && styles.unread]} />}
        <Text numberOfLines={1} style={[styles.sender, { fontSize: textSize(sender) }]}>
          {senderName}
        </Text>
        <Text style={styles.age}>{time}</Text>
      </View>
      <BulletinPreview body={body} {...preview} />
    </Pressable>
  );
}

/** The beginning of the text. Its links only work in the full text. */
export function BulletinPreview({ body, lines, ...face }: PreviewLook & Pick<Bulletin, 'body'>) {
  return (
    <View
      aria-hidden
      pointerEvents="none"
      style={[styles.preview, { maxHeight: lines * textSize(face.lineHeight) }]}
      {...{ inert: true }}
    >
      <HtmlText html={body ?? ''} lines={lines} {...face} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { paddingHorizontal: widthScale(16), paddingVertical: 12, gap: 6 },
  pressed: { backgroundColor: colors.grayScale1 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  dot: { width: normalize(8), height: normalize(8), borderRadius: normalize(4) },
  unread: { backgroundColor: colors.orangeDot },
  sender: { flex: 1, color: colors.blackShade, fontFamily: FONT_FAMILY.LatoBold },
  age: textRegular(12, colors.grayScale3),
  preview: { overflow: 'hidden' },
});
