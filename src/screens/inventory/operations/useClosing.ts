import dayjs from 'dayjs';
import { useEffect, useEffectEvent, useState } from 'react';
import { Keyboard } from 'react-native';

import type { CloseInventoryBody, InventorySummary } from '#/api/inventory';
import { useOnReconnect } from '#/components/useOnReconnect';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { atom } from '#/foundation/atom';
import { utcSeconds } from '#/foundation/day';
import { timeZone } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { currentLogin, selectedUnitId } from '#/offline/currentUnit';
import { Change, closingChange } from '#/offline/sync/changes';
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
  /** The time of the last closing. If it changes, a closing that got no response has succeeded. */
  closedAt: string | null | undefined;
};

type Doubt = {
  unitId: number;
  isMade: Change<unknown>['isMade'];
  summary: InventorySummary | null;
  since: number;
};

/** A closing that got no answer. The next form checks whether it succeeded before it offers another. */
const unanswered = atom<Doubt | null>(null);

const quarterOfAnHour = 15 * 60_000;

/** An old unanswered closing, whose outcome the home has shown since, must not be mistaken for the next inventory's. */
function doubtOf(unitId: number): Doubt | null {
  const doubt = unanswered.get();
  if (doubt?.unitId !== unitId) return null;
  return doubt.summary === home.get().summary || Date.now() - doubt.since < quarterOfAnHour ? doubt : null;
}

/** State and actions of the form that closes the inventory. */
export function useClosing(onClose: () => void) {
  const run = useRequest();
  const [unitId] = useState(() => Number(selectedUnitId()));
  const [info, setInfo] = useState<Info | null>(null);
  const [entries, setEntries] = useState(firstEntries);
  const [doubt] = useState(() => atom(doubtOf(unitId)));

  const loadInfo = useEffectEvent(async (): Promise<Info | null> => {
    logEnterpriseEvent('CloseInventoryScreen');
    logConsolesOnCrashlytics('Close Inventory screen focus');
    const { isConnected } = store.getState().main;
    const ask = () =>
      Promise.all([run('info', fetchCloseInventoryInfo(unitId)), loadInventorySummary(unitId)]);
    const [answer, summary] = isConnected ? await withLoader(ask) : [];
    if (answer === null) return null;
    if (!answer?.ok) {
      toast.error(translate(isConnected ? 'somethingWentWrong' : 'noInternet'));
      onClose();
      return null;
    }
    const warns = answer.data?.showCloseInventoryWarning;
    return {
      warning: warns ? (answer.data?.closeInventoryCinfirmationMessage ?? '') : null,
      closedAt: summary ? (summary.inventoryDateTime ?? null) : undefined,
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
    const closing = closingChange(body, info?.closedAt, () => loadInventorySummary(unitId));
    const isMade = doubt.get()?.isMade ?? closing.isMade;
    const result = await changeInventory({
      ...closing,
      isMade,
      isInDoubt: doubt.get() !== null,
      onlyAsks,
      texts: { done: 'InventoryHasBeenClosed', refused: 'somethingWentWrong' },
      offline: 'toast',
      lines: {
        sent: 'Close Inventory API called',
        done: ['Close Inventory API success'],
        refused: 'Close Inventory API error',
      },
    });
    if (result === 'unanswered') {
      doubt.set({ unitId, isMade, summary: home.get().summary, since: Date.now() });
      unanswered.set(doubt.get());
    }
    if (result !== 'done') return;
    unanswered.set(null);
    logEnterpriseEvent('InventoryClosed');
    onClose();
  }

  const settleDoubt = () => void (info && doubt.get() && send(true));
  const settleAtOpening = useEffectEvent(settleDoubt);
  useEffect(() => settleAtOpening(), [info]);
  useOnReconnect(settleDoubt);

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
