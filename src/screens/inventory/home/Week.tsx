import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { FiscalWeek } from '#/api/inventory';
import { useConfirm } from '#/components/layers/Dialog';
import { isTablet } from '#/foundation/device';
import { fiscalLines, getFiscalLabel } from '#/offline/weekLabel';
import { isClosed } from '#/offline/weeks';
import { useIsOnline } from '#/store/online';
import { useAppSelector } from '#/store/store';
import { translate } from '#/texts';

import { FiscalDateView } from './FiscalDateView';
import type { Session } from './useInventorySession';
import { WeekList } from './WeekList';

/** The fiscal week, and the others to choose from. A closed one can't be counted any more. */
export function Week({ session: { week, weeks, changeWeek } }: { session: Session }) {
  const [isOpen, setIsOpen] = useState(false);
  const field = useRef<View>(null);
  const isConnected = useIsOnline();
  const canChange = useAppSelector(
    ({ inventoryReducer }) => inventoryReducer.autoSyncEnabled && !inventoryReducer.manualSyncInProgress,
  );
  const confirm = useConfirm();
  // A tablet shows its field also while every week is closed.
  if (!week && !(isTablet && weeks.length)) return null;

  function choose(next: FiscalWeek) {
    setIsOpen(false);
    if (!isClosed(next)) return void changeWeek(next);
    void confirm({
      label: translate('fiscalWeekClosed'),
      message: translate('fiscalWeekCloseMsg'),
      noBtnText: 'Cancel',
      yesBtnText: 'Ok',
    });
  }

  return (
    <View ref={field} collapsable={false} style={styles.week}>
      <FiscalDateView
        fiscalDateValue={week && (isTablet ? getFiscalLabel : fiscalLines)(week)}
        fiscalDatesData={weeks}
        showFiscal={isOpen}
        isConnected={isConnected}
        autoSyncEnabled={canChange}
        disable={!canChange}
        showDropDown
        onPress={() => setIsOpen(weeks.length > 1)}
      />
      {isOpen && (
        <WeekList
          weeks={weeks}
          chosen={week}
          field={field}
          onChoose={choose}
          onClose={() => setIsOpen(false)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ week: { maxWidth: '100%' } });
