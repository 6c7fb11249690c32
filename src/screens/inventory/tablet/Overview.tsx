import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { CountRings } from '#/components/controls/InventoryRings';
import { colors, normalize, textBold, widthScale } from '#/foundation/theme';
import { useRights } from '#/session/rights';
import { translate } from '#/texts';

import { ClosingControls } from '../home/ClosingControls';
import { NotArrived } from '../home/notices';
import type { Session } from '../home/useInventorySession';
import { Week } from '../home/Week';

type OverviewProps = {
  session: Session;
  onCloseInventory: () => void;
  onSetUpReminder: () => void;
};

/** The right pane while no level is open: the week, how far the count has come, and the way to its end. */
export function Overview({ session, ...controls }: OverviewProps) {
  const may = useRights();
  const locations = session.locations ?? [];
  const closing = <ClosingControls hasLocations={locations.length > 0} {...controls} />;
  if (session.isMissing) return <NotArrived />;
  if (!may('TAKE_INVENTORY')) return <View style={styles.middle}>{closing}</View>;
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.card}
      alwaysBounceVertical={false}
    >
      <View style={styles.week}>
        <Week session={session} />
      </View>
      <View style={styles.middle}>
        <Text role="heading" style={styles.title}>
          {translate('inventoryInProgress').toLocaleUpperCase()}
        </Text>
        <View style={styles.rings}>
          <CountRings locations={locations} />
        </View>
        {closing}
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  card: {
    flexGrow: 1,
    margin: widthScale(16),
    marginLeft: widthScale(28),
    padding: widthScale(16),
    borderRadius: normalize(8),
    backgroundColor: colors.white,
  },
  week: { alignItems: 'flex-end' },
  middle: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 32, paddingVertical: 16 },
  rings: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center', gap: 48 },
  title: textBold(18),
});
