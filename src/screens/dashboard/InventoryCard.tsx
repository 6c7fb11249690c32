import dayjs from 'dayjs';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { showHome } from '#/components/navigation';
import { CountRings, DaysRing } from '#/components/controls/InventoryRings';
import { isTablet } from '#/foundation/device';
import { colors, FONT_FAMILY, heightScale, textSize, widthScale } from '#/foundation/theme';
import { openDb } from '#/offline/db';
import { useStored } from '#/offline/useStored';
import { fetchLocationData } from '#/offline/locations';
import type { DashboardData } from '#/session/dashboard';
import type { Reminder } from '#/session/reminder';
import type { LocationRow } from '#/store/inventory';
import { isInventoryOpenedFromDrawer } from '#/store/inventoryActions';
import { store, useAppSelector } from '#/store/store';
import { translate } from '#/texts';

import { dashBoardStyles, margin } from '#/components/orders/dashBoardStyles';
import { useUnitId } from '#/store/signedIn';
import { Section } from './Section';

/** How far the count has come; before any, when it is due. Both rings fit beside each other on the smallest phone. */
export function InventoryCard({ dashboard }: { dashboard: DashboardData }) {
  const { summary, reminder } = dashboard;
  const locations = useCountedHere() ?? dashboard.locations;
  const title = translate(summary ? 'inventoryInProgress' : 'TakeNextInventoryIn').replace('{0}', '');
  const rings = summary
    ? locations && <CountRings locations={locations} size={isTablet ? 110 : 104} />
    : reminder && <DaysLeft reminder={reminder} />;
  return (
    <View style={isTablet && [dashBoardStyles.horizontalItem, styles.tablet]}>
      <Section title={title} link={translate('MoreDetails')} onLink={openInventory}>
        {rings && (
          <Pressable
            role="button"
            aria-label={title}
            disabled={!summary}
            onPress={openInventory}
            style={[styles.rings, !isTablet && [dashBoardStyles.horizontalItem, styles.card]]}
          >
            {rings}
          </Pressable>
        )}
      </Section>
    </View>
  );
}

function openInventory() {
  store.dispatch(isInventoryOpenedFromDrawer(true));
  showHome('InventoryHome', { fromDashboard: true });
}

/** Once inventory has been opened, the device's figures are used: its counts may not be uploaded yet. */
function useCountedHere(): readonly LocationRow[] | null {
  const unitId = useUnitId();
  const isOpened = useAppSelector(({ inventoryReducer }) => inventoryReducer.isInventoryModuleOpened);
  const rows = useStored(
    async () => (isOpened && unitId !== null ? fetchLocationData(openDb(), unitId) : []),
    [isOpened, unitId],
  );
  return rows?.length ? rows : null;
}

function DaysLeft({ reminder }: { reminder: Reminder }) {
  const day = `${translate('on')} ${dayjs(reminder.dueDate).format('MMM DD, ddd')}`.toUpperCase();
  return (
    <View style={styles.days}>
      <DaysRing reminder={reminder} size={isTablet ? 120 : 180} />
      <Text style={isTablet ? styles.tabletDay : styles.day}>{isTablet ? `*${day}` : day}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  tablet: { padding: 0, paddingBottom: heightScale(12), width: '34%' },
  card: { marginHorizontal: margin },
  rings: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: widthScale(8) },
  days: { alignItems: 'center', gap: heightScale(8) },
  day: { fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(13), color: colors.blackShade },
  tabletDay: { fontFamily: FONT_FAMILY.LatoItalic, fontSize: textSize(13), color: colors.blackShade },
});
