import { useEffect, useState } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';

import { BulletinRow } from '#/components/bulletins/BulletinRow';
import { NoBulletins, Separator } from '#/components/bulletins/pieces';
import { useBulletins } from '#/components/bulletins/useBulletins';
import { TextLink } from '#/components/controls/TextLink';
import { useBottomInset } from '#/components/fields/FieldScrollView';
import { Header } from '#/components/frames/Header';
import { Loader } from '#/components/layers/Loader';
import { leaveHome } from '#/components/homes';
import { toast } from '#/foundation/messages';
import { colors, textBold, widthScale } from '#/foundation/theme';
import { hasPermission } from '#/session/rights';
import { fetchOrderApprovals } from '#/store/notificationActions';
import { isOnline } from '#/store/online';
import { store } from '#/store/store';
import { translate } from '#/texts';

/** The enterprise's announcements, on phones. */
export function NotificationBoard() {
  const { list, open, markAllRead, element } = useBulletins();
  const [busy, setBusy] = useState(() => hasPermission('APPROVE_WORKFLOWS'));
  const aboveSystemBar = useBottomInset();

  useEffect(() => {
    if (!isOnline()) toast.error(translate('offlineMessage'));
    if (hasPermission('APPROVE_WORKFLOWS'))
      void store.dispatch(fetchOrderApprovals()).then(() => setBusy(false)); // for the menu's badge
  }, []);

  return (
    <View style={styles.page}>
      <Header
        headerText={translate('Notifications')}
        showBack
        goBack={() => leaveHome('NotificationBoard')}
      />
      <Text role="heading" style={styles.title}>
        {translate('Announcements').toUpperCase()} ({list.length})
      </Text>
      <FlatList
        data={list}
        contentContainerStyle={aboveSystemBar}
        keyExtractor={({ id }) => String(id)}
        renderItem={({ item }) => <BulletinRow bulletin={item} look="phone" onPress={() => open(item)} />}
        ItemSeparatorComponent={Separator}
        ListEmptyComponent={<NoBulletins message={translate('NoUnreadMessages')} />}
        ListFooterComponent={
          list.length > 0 ? <TextLink text={translate('MarkAllAsRead')} onPress={markAllRead} /> : null
        }
      />
      {element}
      {busy && <Loader />}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  title: {
    paddingHorizontal: widthScale(16),
    paddingVertical: 12,
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
    ...textBold(13, colors.blueShade),
  },
});
