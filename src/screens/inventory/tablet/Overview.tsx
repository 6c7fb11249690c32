import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { Button } from '#/components/controls/Button';
import { EmptyView } from '#/components/controls/EmptyView';
import { IconButton } from '#/components/controls/IconButton';
import { CountRings, DaysRing } from '#/components/controls/InventoryRings';
import { colors, normalize, textBold, widthScale } from '#/foundation/theme';
import { reminderDays } from '#/session/reminder';
import { useRights } from '#/session/rights';
import type { LocationRow } from '#/store/inventory';
import { translate } from '#/texts';

import { ClosingControls } from '../home/ClosingControls';
import { NotArrived } from '../home/notices';
import type { Session } from '../home/useInventorySession';
import { Week } from '../home/Week';

type OverviewProps = {
  session: Session;
  isTakingInventory: boolean;
  onCloseInventory: () => void;
  onSetUpReminder: () => void;
};

/** The right pane while no level is open: the week, how far the count has come, and the way to its end. */
export function Overview({ session, isTakingInventory, ...controls }: OverviewProps) {
  const may = useRights();
  const locations = session.locations ?? [];
  const closing = <ClosingControls hasLocations={locations.length > 0} {...controls} />;
  if (session.isMissing) return <NotArrived />;
  if (!may('TAKE_INVENTORY')) return <View style={styles.middle}>{closing}</View>;
  return (
    <ScrollView contentContainerStyle={styles.card} alwaysBounceVertical={false}>
      <View style={styles.week}>
        <Week session={session} />
      </View>
      <View style={styles.middle}>
        {isTakingInventory ? (
          <Rings locations={locations} />
        ) : (
          <DaysLeft summary={session.summary} onSetUpReminder={controls.onSetUpReminder} />
        )}
        {isTakingInventory && closing}
      </View>
    </ScrollView>
  );
}

const Rings = ({ locations }: { locations: readonly LocationRow[] }) => (
  <>
    <Text role="heading" style={styles.title}>
      {translate('inventoryInProgress').toLocaleUpperCase()}
    </Text>
    <View style={styles.row}>
      <CountRings locations={locations} />
    </View>
  </>
);

function DaysLeft({
  summary,
  onSetUpReminder,
}: Pick<Session, 'summary'> & Pick<OverviewProps, 'onSetUpReminder'>) {
  const reminder = summary && reminderDays(summary);
  if (!reminder)
    return (
      <EmptyView picture="Reminder" message={translate('setReminderMessgae')}>
        <Button buttonText={translate('setUpReminder').toLocaleUpperCase()} onButtonPress={onSetUpReminder} />
      </EmptyView>
    );
  return (
    <>
      <View style={styles.row}>
        <Text role="heading" style={styles.title}>
          {translate('TAKEINVENTORYIN')}
        </Text>
        <IconButton picture="HorizontalDots" name={translate('setUpReminder')} onPress={onSetUpReminder} />
      </View>
      <DaysRing reminder={reminder} />
    </>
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
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center', gap: 48 },
  title: textBold(18),
});
