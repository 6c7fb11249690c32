import dayjs from 'dayjs';
import { useEffect, useEffectEvent, useState } from 'react';
import { Keyboard } from 'react-native';

import type { CloseInventoryBody } from '#/api/inventory';
import { useBusy } from '#/components/useBusy';
import { useOnReconnect } from '#/components/useOnReconnect';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { utcSeconds } from '#/foundation/day';
import { timeZone } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { openDb } from '#/offline/db';
import { fetchLocationData } from '#/offline/locations';
import { progressOf } from '#/offline/progress';
import { closing, closingChange, isLongShown } from '#/offline/sync/changes';
import { unanswered } from '#/offline/sync/sync';
import { logEnterpriseEvent } from '#/session/events';
import { dashboard, loadInventorySummary } from '#/session/dashboard';
import { fetchCloseInventoryInfo } from '#/store/inventoryActions';
import { isOnline } from '#/store/online';
import { loginInfoOf, unitIdOf } from '#/store/signedIn';
import { useRequest } from '#/store/useRequest';
import { translate } from '#/texts';

import { changeInventory, ChangeResult } from '../changeInventory';
import { withLoader } from '../loader';

type Info = {
  /** With a warning the closing must be certified. */
  warning: string | null;
  /** The time of the last closing. If it changes, a closing that got no response has succeeded. */
  closedAt: string | null | undefined;
};

/** What is kept of a closing without an answer. */
type Sent = Pick<Info, 'closedAt'> & { entries: ReturnType<typeof firstEntries>; sentAt: number };

const halfADay = 12 * 3600_000;

/**
 * An old unanswered closing, whose outcome the home has shown since, must not be mistaken for the next inventory's. A
 * device that is seldom used may show it only when that one has been counted.
 */
async function unansweredClosing(unitId: number): Promise<Sent | null> {
  const [sent] = await unanswered(unitId, closing);
  const form = sent?.form as Sent | undefined;
  if (!sent || !form) return null;
  const hasShown = (dashboard.get().summary?.inventoryDateTime ?? null) !== form.closedAt;
  const isNextCounted =
    sent.shownAt !== undefined &&
    Date.now() - form.sentAt > halfADay &&
    progressOf(await fetchLocationData(openDb(), unitId)).items.done > 0;
  if (hasShown && (isLongShown(sent) || isNextCounted)) return null;
  return { ...form, entries: { ...form.entries, date: dayjs(form.entries.date) } };
}

/** State and actions of the form that closes the inventory. */
export function useClosing(onClose: () => void) {
  const run = useRequest();
  const [unitId] = useState(() => Number(unitIdOf()));
  const [info, setInfo] = useState<Info | null>(null);
  const [entries, setEntries] = useState(firstEntries);
  /** Whether a closing with these entries may have been made. */
  const [isInDoubt, setIsInDoubt] = useState(false);
  const { run: once } = useBusy();

  const loadInfo = useEffectEvent(async () => {
    logEnterpriseEvent('CloseInventoryScreen');
    logConsolesOnCrashlytics('Close Inventory screen focus');
    const isConnected = isOnline();
    const earlier = await unansweredClosing(unitId);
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
      closedAt: earlier ? earlier.closedAt : summary ? (summary.inventoryDateTime ?? null) : undefined,
      earlier,
    };
  });
  const show = useEffectEvent((loaded: Awaited<ReturnType<typeof loadInfo>>) => {
    if (loaded?.earlier) setEntries(loaded.earlier.entries);
    setIsInDoubt(Boolean(loaded?.earlier));
    setInfo(loaded);
  });
  useEffect(() => void loadInfo().then((loaded) => show(loaded)), []);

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

  async function send(onlyAsks: boolean): Promise<ChangeResult> {
    Keyboard.dismiss();
    const sent: Sent = { closedAt: info?.closedAt, entries, sentAt: Date.now() };
    const result = await changeInventory({
      ...closingChange(body, info?.closedAt, () => loadInventorySummary(unitId), sent),
      onlyAsks,
      texts: { done: 'InventoryHasBeenClosed', refused: 'somethingWentWrong' },
      offline: 'toast',
      lines: {
        sent: 'Close Inventory API called',
        done: ['Close Inventory API success'],
        refused: 'Close Inventory API error',
      },
    });
    if (result !== 'unsent') setIsInDoubt(result === 'unanswered');
    if (result === 'done') {
      logEnterpriseEvent('InventoryClosed');
      onClose();
    }
    return result;
  }

  const settleDoubt = async () => (info && isInDoubt ? once(() => send(true)) : null);
  const settleAtOpening = useEffectEvent(settleDoubt);
  const beginAnew = () => setEntries(firstEntries()); // the kept ones may be long out of date
  useEffect(() => void settleAtOpening().then((result) => result === 'refused' && beginAnew()), [info]);
  useOnReconnect(() => void settleDoubt());

  return {
    /** null until the service has answered. */
    info,
    isCertified,
    entries,
    /** A closing can't be undone: until its outcome is known, nothing but the same one can be asked for. */
    isLocked: isInDoubt,
    change: (changes: Partial<typeof entries>) => setEntries((now) => ({ ...now, ...changes })),
    isComplete: body.name !== '' && body.certifiedBy !== '',
    submit: () => void once(() => send(false)),
  };
}

function firstEntries() {
  const fullName = loginInfoOf()?.fullName ?? '';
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
