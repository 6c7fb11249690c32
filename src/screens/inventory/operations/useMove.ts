import { useEffect, useEffectEvent, useState } from 'react';
import { Keyboard } from 'react-native';

import { useConfirm } from '#/components/layers/Dialog';
import { useBusy } from '#/components/useBusy';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { atom, useStableCallback } from '#/foundation/atom';
import { toast } from '#/foundation/messages';
import { countColumns, CountEdit } from '#/offline/counts';
import { openDb } from '#/offline/db';
import { readPlaces } from '#/offline/hits';
import { useStored } from '#/offline/useStored';
import type { CountKind } from '#/offline/products';
import type { ProductRow } from '#/offline/schema';
import { haveMoved, moveChange } from '#/offline/sync/changes';
import { newStamp } from '#/offline/syncStamps';
import { countsWritten } from '#/offline/recordCount';
import { placeKey } from '#/offline/unsent';
import { getFiscalId } from '#/session/fiscalWeek';
import type { LocationRow } from '#/store/inventory';
import { isOnline } from '#/store/online';
import { TextKey, translate } from '#/texts';

import { ChangeLines, changeInventory } from '../changeInventory';
import { moveText } from '../confirmTexts';
import { emptiesRow, moveRows } from './move';
import { isQuantity, nextQuantity, Quantities, quantityKey } from './quantities';
import { useTargetTree } from './TargetTree';

type MoveRules = {
  /** Otherwise nothing can be typed, and plus stops at the count. */
  isTakingInventory: boolean;
  /** Does the fiscal check come before a move to Unassigned, too? */
  checksUnassigned: boolean;
  /** Closes as soon as the move is sent or can't be; otherwise only when it is done. */
  closesAtOnce: boolean;
  /** For the crash report. */
  lines?: ChangeLines & { typed?: string; pressed?: string };
  onClose: () => void;
  /** The move has been made; the form may have closed long before. */
  onMoved?: () => void;
};

/** A move that got no answer, as it stood in the form. */
type Attempt = { to: number; quantities: Quantities; before: readonly ProductRow[] };

/** Moves products of one level to another. `chosen` only names them: their counts are the device's. */
export function useMove(chosen: readonly ProductRow[], rules: MoveRules) {
  const { isTakingInventory, lines, onClose } = rules;
  const confirm = useConfirm();
  const tree = useTargetTree();
  const [target, setTarget] = useState<LocationRow | null>(null);
  const [quantities, setQuantities] = useState<Quantities>({});
  const [unanswered] = useState(() => atom<Attempt | null>(null));
  const { busy, run } = useBusy();

  const stored = useStored(() => currentRows(chosen), chosen.map(placeKey));
  const rows = stored?.length ? stored : chosen;

  const [isMoved] = useState(() => atom(false));
  function finish() {
    isMoved.set(true); // the row's removal must not close the form a second time
    rules.onMoved?.();
    if (!rules.closesAtOnce) onClose();
  }

  const followDevice = useEffectEvent(() => {
    if (!stored || busy || isMoved.get()) return;
    const last = unanswered.get();
    const hasArrived = last !== null && haveMoved(last.before, stored);
    if (hasArrived) unanswered.set(null);
    if (hasArrived && (!target || (target.classificationId === last.to && quantities === last.quantities))) {
      toast.success(translate('itemHasBeenMoved'));
      return finish();
    }
    if (hasArrived || !stored.length) toast.error(translate('unableToMoveItem'));
    if (!stored.length) onClose();
  });
  useEffect(() => followDevice(), [stored, busy]);

  async function send(to: number, isChecked: boolean) {
    const fiscalId = getFiscalId();
    const isAsked = isChecked && fiscalId !== null && emptiesRow(rows, quantities);
    if (isAsked && !(await confirm(moveText(rows[0]?.classificationName)))) return;

    const refusal = refusalOf(rows, to);
    if (rules.closesAtOnce) onClose();
    if (refusal) return toast.error(translate(refusal));

    const result = await changeInventory({
      ...moveChange(moveRows(rows, quantities, newStamp(), fiscalId), to, rows),
      texts: { renewed: 'itemHasBeenMoved', refused: 'unableToMoveItem' },
      showsMessage: true,
      offline: 'toast',
      lines,
    });
    if (result === 'done') return finish();
    if (result !== 'unsent')
      unanswered.set(result === 'unanswered' ? { to, quantities, before: rows } : null);
  }

  const edit = useStableCallback((row: ProductRow, kind: CountKind, change: CountEdit): boolean => {
    if (!isQuantity(change)) return false;
    const line = lines?.[typeof change === 'string' ? 'pressed' : 'typed'];
    if (line) logConsolesOnCrashlytics(line);
    const key = quantityKey(row, kind);
    const most = isTakingInventory ? Infinity : (row[countColumns[kind]] ?? 0);
    setQuantities((now) => ({ ...now, [key]: nextQuantity(now[key], change, most) }));
    return true;
  });

  const name = target?.classificationName;
  return {
    rows,
    /** For the choice of the target. */
    tree,
    /** null while it is being chosen. */
    target,
    title: !target
      ? translate('MoveItem')
      : name
        ? `${translate('moveTo')} ${name}`
        : translate('moveToUnassigned'),
    quantities,
    isTakingInventory,

    /** Unassigned takes a product whole: there is no quantity to set. */
    choose(level: LocationRow) {
      Keyboard.dismiss();
      if (level.classificationId === 0) void run(() => send(0, rules.checksUnassigned));
      else setTarget(level);
    },
    back() {
      setTarget(null);
      setQuantities({});
    },
    edit,
    selectAll: (row: ProductRow, kind: CountKind) =>
      setQuantities((now) => ({ ...now, [quantityKey(row, kind)]: row[countColumns[kind]] ?? undefined })),
    submit() {
      Keyboard.dismiss();
      if (target) void run(() => send(target.classificationId, true));
    },
  };
}
export type Move = ReturnType<typeof useMove>;

/** null when they can't be read. */
const currentRows = (chosen: readonly ProductRow[]) =>
  countsWritten()
    .then(() => readPlaces(openDb(), chosen))
    .catch(() => null);

function refusalOf(rows: readonly ProductRow[], target: number): TextKey | null {
  if (rows[0]?.classificationId === target) return 'cannotMoveToSameClassification';
  return isOnline() ? null : 'noInternet';
}
