import { FlatList, StyleSheet, Text, View } from 'react-native';

import { colors, heightScale, normalize, textBold, widthScale } from '#/foundation/theme';
import { titled, translate } from '#/texts';

import { TextLink } from '../controls/TextLink';
import { BulletinRow } from './BulletinRow';
import { NoBulletins, Separator, showBulletinBoard } from './pieces';
import { useBulletins } from './useBulletins';

/** The announcements under the tablet's bell. */
export function Notifications({ closeNotificationModal }: { closeNotificationModal: () => void }) {
  const { list, open, markAllRead, element } = useBulletins({ heading: 'Announcements' }); // English in every language
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <Text role="heading" style={styles.title}>
          {translate('Notifications').toUpperCase()} ({list.length})
        </Text>
        <TextLink text={titled('MarkAllAsRead')} disabled={list.length === 0} onPress={markAllRead} />
      </View>
      <FlatList
        data={list}
        keyExtractor={({ id }) => String(id)}
        renderItem={({ item }) => <BulletinRow bulletin={item} look="popOver" onPress={() => open(item)} />}
        ItemSeparatorComponent={Separator}
        ListEmptyComponent={<NoBulletins message={translate('noNewNotificationAvailable')} />}
        style={styles.list}
      />
      <TextLink
        text={translate('ViewAll')}
        onPress={() => {
          closeNotificationModal();
          showBulletinBoard();
        }}
      />
      {element}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    width: widthScale(336),
    maxWidth: '100%',
    borderRadius: normalize(8),
    backgroundColor: colors.white,
    boxShadow: '0 8px 24px rgba(0, 24, 106, 0.25)',
  },
  head: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingLeft: widthScale(16),
    borderBottomWidth: 1,
    borderBottomColor: colors.grayScale1,
  },
  title: textBold(14),
  list: { flexGrow: 0, flexShrink: 1, maxHeight: heightScale(388) },
});
