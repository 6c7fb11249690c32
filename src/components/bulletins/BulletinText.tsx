import { StyleSheet, Text, View } from 'react-native';

import type { Bulletin } from '#/api/announcements';
import { isTablet } from '#/foundation/device';
import { colors, textBold, textRegular } from '#/foundation/theme';

import { HtmlText } from '../controls/HtmlText';

/** A whole announcement: who sent it and when, what it is about, and its text. */
export function BulletinText({ bulletin, time }: { bulletin: Bulletin; time: string }) {
  return (
    <View style={styles.parts}>
      <View style={styles.head}>
        <Text style={[styles.small, styles.sender]}>{bulletin.senderName}</Text>
        <Text style={styles.small}>{time}</Text>
      </View>
      <Text style={styles.subject}>{bulletin.subject}</Text>
      <HtmlText html={bulletin.body ?? ''} size={isTablet ? 16 : 14} lineHeight={isTablet ? 24 : 21} />
    </View>
  );
}

const styles = StyleSheet.create({
  parts: { gap: 12 },
  head: { flexDirection: 'row', gap: 16 },
  sender: { flex: 1 },
  small: textRegular(14, colors.grayScale3),
  subject: textBold(isTablet ? 18 : 16, colors.black),
});
