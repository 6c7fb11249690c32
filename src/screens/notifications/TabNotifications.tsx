import { useEffect } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';

import { BulletinRow } from '#/components/bulletins/BulletinRow';
import { NoBulletins, Separator } from '#/components/bulletins/pieces';
import { useBulletins } from '#/components/bulletins/useBulletins';
import { TextLink } from '#/components/controls/TextLink';
import { Card } from '#/components/controls/Card';
import { TabletFrame } from '#/components/frames/TabletFrame';
import { colors, heightScale, textBold, useNarrowing, widthScale } from '#/foundation/theme';
import { hasPermission } from '#/session/rights';
import { fetchOrderApprovals } from '#/store/notificationActions';
import { useAppDispatch } from '#/store/store';
import { titled, translate } from '#/texts';

/** The enterprise's announcements, on tablets. */
export function TabNotifications() {
  const { list, open, markAllRead, element } = useBulletins();
  const dispatch = useAppDispatch();
  const marginHorizontal = widthScale(175) * useNarrowing();
  useEffect(() => {
    if (hasPermission('APPROVE_WORKFLOWS')) void dispatch(fetchOrderApprovals()); // for the rail's badge
  }, [dispatch]);

  return (
    <TabletFrame>
      <View style={styles.page}>
        <Text role="heading" style={styles.title}>
          {translate('Notifications')}
        </Text>
        <Card mainViewStyle={[styles.card, { marginHorizontal }]}>
          <Text role="heading" style={styles.heading}>
            {translate('Announcements')} ({list.length})
          </Text>
          <FlatList
            data={list}
            keyExtractor={({ id }) => String(id)}
            renderItem={({ item }) => (
              <BulletinRow bulletin={item} look="tablet" onPress={() => open(item)} />
            )}
            ItemSeparatorComponent={Separator}
            ListEmptyComponent={<NoBulletins message={translate('NoUnreadMessages')} />}
          />
          {list.length > 0 && (
            <>
              <Separator />
              <TextLink text={titled('MarkAllAsRead')} onPress={markAllRead} />
            </>
          )}
        </Card>
      </View>
      {element}
    </TabletFrame>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, padding: widthScale(16), paddingBottom: heightScale(24) },
  title: textBold(24),
  card: { flexShrink: 1, marginTop: 16, padding: 0 },
  heading: {
    padding: 16,
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
    letterSpacing: 0.5,
    ...textBold(16),
  },
});
