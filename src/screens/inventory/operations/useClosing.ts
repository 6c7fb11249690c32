import dayjs from 'dayjs';
import { useEffect, useEffectEvent, useState } from 'react';
import { Keyboard } from 'react-native';

import type { CloseInventoryBody } from '#/api/inventory';
import { useOnReconnect } from '#/components/useOnReconnect';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { atom } from '#/foundation/atom';
import { utcSeconds } from '#/foundation/day';
import { timeZone } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { currentLogin, selectedUnitId } from '#/offline/currentUnit';
import { closingChange } from '#/offline/sync/changes';
import { logEnterpriseEvent } from '#/session/events';
import { home, loadInventorySummary } from '#/session/home';
import { fetchCloseInventoryInfo } from '#/store/inventoryActions';
import { store } from '#/store/store';
import { useRequest } from '#/store/useRequest';
import { translate } from '#/texts';

import { changeInventory } from '../changeInventory';
import { withLoader } from '../loader';

type Info = {
  /** With a warning the closing must be certified. */
  warning: string | null;
  /** The last closing's time: another one tells that a closing without an answer was made. */
  closedAt: string | null;
};

/** What the form that closes the inventory knows and can do. */
export function useClosing(onClose: () => void) {
  const run = useRequest();
  const [unitId] = useState(() => Number(selectedUnitId()));
  const [info, setInfo] = useState<Info | null>(null);
  const [entries, setEntries] = useState(firstEntries);
  const [isInDoubt] = useState(() => atom(false));

  const loadInfo = useEffectEvent(async (): Promise<Info | null> => {
    logEnterpriseEvent('CloseInventoryScreen');
    logConsolesOnCrashlytics('Close Inventory screen focus');
    const { isConnected } = store.getState().main;
    const ask = () =>
      Promise.all([run('info', fetchCloseInventoryInfo(unitId)), loadInventorySummary(unitId)]);
    const [answer] = isConnected ? await withLoader(ask) : [];
    if (answer === null) return null;
    if (!answer?.ok) {
      toast.error(translate(isConnected ? 'somethingWentWrong' : 'noInternet'));
      onClose();
      return null;
    }
    const warns = answer.data?.showCloseInventoryWarning;
    return {
      warning: warns ? (answer.data?.closeInventoryCinfirmationMessage ?? '') : null,
      closedAt: home.get().summary?.inventoryDateTime ?? null,
    };
  });
  useEffect(() => void loadInfo().then(setInfo), []);

  const isCertified = info !== null && info.warning !== null;
  const body: CloseInventoryBody = {
    unitId,
    name: entries.closureBy,
    description: entries.notes,
    selectedPricingOption: entries.selectedPricingOption,
    monthEndInventory: entries.isChecked,
    timeZone,
    inventoryTakenOn: utcSeconds(entries.date),
    ...(isCertified && { certifiedBy: entries.name }),
  };

  async function send(onlyAsks: boolean) {
    Keyboard.dismiss();
    const result = await changeInventory({
      ...closingChange(body, info?.closedAt ?? null, () => loadInventorySummary(unitId)),
      isInDoubt: isInDoubt.get(),
      onlyAsks,
      texts: { done: 'InventoryHasBeenClosed', refused: 'somethingWentWrong' },
      offline: 'toast',
      lines: {
        sent: 'Close Inventory API called',
        done: ['Close Inventory API success'],
        refused: 'Close Inventory API error',
      },
    });
    if (result === 'unanswered') isInDoubt.set(true);
    if (result !== 'done') return;
    logEnterpriseEvent('InventoryClosed');
    onClose();
  }
  useOnReconnect(() => void (isInDoubt.get() && send(true)));

  return {
    /** null until the service has answered. */
    info,
    isCertified,
    entries,
    change: (changes: Partial<typeof entries>) => setEntries((now) => ({ ...now, ...changes })),
    isComplete: body.name !== '' && body.certifiedBy !== '',
    submit: () => void send(false),
  };
}

function firstEntries() {
  const fullName = currentLogin()?.fullName ?? '';
  return {
    closureBy: fullName,
    /** Who certifies it. */
    name: fullName,
    notes: '',
    /** It is the month-end inventory. */
    isChecked: false,
    selectedPricingOption: 0,
    date: dayjs(),
  };
}
