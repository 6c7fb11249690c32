import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { Bulletin } from '#/api/announcements';
import { BulletinPreview } from '#/components/bulletins/BulletinRow';
import { bulletinAge, bulletinDate } from '#/components/bulletins/bulletins';
import { showBulletinBoard, useNeverCame } from '#/components/bulletins/pieces';
import { useBulletins } from '#/components/bulletins/useBulletins';
import { LoadFailed } from '#/components/controls/EmptyView';
import { useConnectionLoss } from '#/components/useConnectionLoss';
import { useAtom } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { colors, textBold, textRegular, textSize } from '#/foundation/theme';
import { bulletinsAskedAt } from '#/session/bulletins';
import { loadDashboard } from '#/session/dashboard';
import { translate } from '#/texts';

import { dashBoardStyles } from '#/components/orders/dashBoardStyles';
import { Section, Strip } from './Section';

/** The enterprise's announcements, the latest first. Every home has them, so a failure reloads all of it. */
export function Announcements() {
  const { list, open, dropViewer, element } = useBulletins({ latestFirst: true, tellsFailure: false });
  const neverCame = useNeverCame();
  useConnectionLoss(dropViewer);
  if (!list.length) return neverCame ? <LoadFailed onRetry={() => void loadDashboard()} /> : null;
  return (
    <Section
      title={translate('Announcements')}
      onLink={showBulletinBoard}
      count={{ value: list.length, of: 'Announcements' }}
    >
      <Strip
        rows={list}
        keyOf={({ id }) => String(id)}
        card={(bulletin) => <AnnouncementCard bulletin={bulletin} onPress={() => open(bulletin)} />}
      />
      {element}
    </Section>
  );
}

function AnnouncementCard({ bulletin, onPress }: { bulletin: Bulletin; onPress: () => void }) {
  const { senderName, subject, body, dateTimeCreated } = bulletin;
  const now = useAtom(bulletinsAskedAt);
  const time = isTablet ? bulletinDate(dateTimeCreated) : bulletinAge(dateTimeCreated, now);
  return (
    <Pressable
      role="button"
      aria-label={[senderName, subject, time].filter(Boolean).join(', ')}
      onPress={onPress}
      style={({ pressed }) => [
        dashBoardStyles.horizontalItem,
        dashBoardStyles.wideItem,
        styles.card,
        pressed && styles.pressed,
      ]}
    >
      <View style={styles.head}>
        <Text numberOfLines={1} style={[styles.small, styles.sender]}>
          {senderName}
        </Text>
        <Text style={styles.small}>{time}</Text>
      </View>
      <Text numberOfLines={1} style={styles.subject}>
        {subject}
      </Text>
      <View style={styles.excerpt}>
        <BulletinPreview body={body} {...preview} />
      </View>
    </Pressable>
  );
}

const preview = isTablet ? { size: 16, lineHeight: 24, lines: 3 } : { size: 14, lineHeight: 20, lines: 2 };

const styles = StyleSheet.create({
  card: { gap: 4 },
  excerpt: { minHeight: 2 * textSize(preview.lineHeight) }, // what is below stays in place when the text arrives
  pressed: { opacity: 0.7 },
  head: { flexDirection: 'row', gap: 12, marginBottom: 4 },
  sender: { flex: 1 },
  small: textRegular(isTablet ? 16 : 12, colors.grayScale3),
  subject: textBold(isTablet ? 18 : 14, colors.black),
});
