import { StyleSheet, View } from 'react-native';

import { colors, widthScale } from '#/foundation/theme';
import { loadBulletins } from '#/session/bulletins';
import { useAppSelector } from '#/store/store';

import { EmptyView, LoadFailed } from '../controls/EmptyView';
import { Loader } from '../layers/Loader';
import { showHome } from '../navigation';
import { useBusy } from '../useBusy';

// Pieces that the lists of announcements share, apart from their rows.

export const showBulletinBoard = () => showHome('NotificationBoard', { fromDashboard: true });

export const Separator = () => <View style={styles.separator} />;

/** They have never come: a later failure leaves an empty list as it is. */
export const useNeverCame = () =>
  useAppSelector(
    ({ notificationReducer: { bulletin } }) => bulletin.error && !Array.isArray(bulletin.response),
  );

/** In place of an empty list; announcements that failed to load can be requested again. */
export function NoBulletins({ message }: { message: string }) {
  const neverCame = useNeverCame();
  const { busy, run } = useBusy();
  if (!neverCame) return <EmptyView message={message} />;
  return (
    <>
      <LoadFailed onRetry={() => void run(loadBulletins)} />
      {busy && <Loader />}
    </>
  );
}

const styles = StyleSheet.create({
  separator: { height: 1, marginHorizontal: widthScale(16), backgroundColor: colors.grayScale1 },
});
