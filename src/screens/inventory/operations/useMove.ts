import { useState } from 'react';
import { Keyboard } from 'react-native';

import { useConfirm } from '#/components/layers/Dialog';
import { useBusy } from '#/components/useBusy';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { useStableCallback } from '#/foundation/atom';
import { toast } from '#/foundation/messages';
import { countColumns, CountEdit } from '#/offline/counts';
import { openDb } from '#/offline/db';
import { readPlaces } from '#/offline/hits';
import { useStored } from '#/offline/useStored';
import type { CountKind } from '#/offline/products';
import type { ProductRow } from '#/offline/schema';
import { moveChange } from '#/offline/sync/changes';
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

/** Moves products of one level to another. `chosen` only names them: their counts are the device's. */
export function useMove(chosen: readonly ProductRow[], rules: MoveRules) {
  const { lines, onClose } = rules;
  const confirm = useConfirm();
  const tree = useTargetTree();
  const [target, setTarget] = useState<LocationRow | null>(null);
  const [quantities, setQuantities] = useState<Quantities>({});
  const { run } = useBusy();

  const stored = useStored(() => readNow(chosen), chosen.map(placeKey));
  // One that is gone can have been moved by a request without an answer, which is found only by what it asked for.
  const rows = chosen.map((row) => stored?.find((one) => placeKey(one) === placeKey(row)) ?? row);

  async function send(to: number, isChecked: boolean) {
    const isAsked = isChecked && getFiscalId() !== null && emptiesRow(rows, quantities);
    if (isAsked && !(await confirm(moveText(rows[0]?.classificationName)))) return;

    const refusal = refusalOf(rows, to);
    if (rules.closesAtOnce) onClose();
    if (refusal) return toast.error(translate(refusal));

    const result = await changeInventory({
      ...moveChange(moveRows(rows, quantities, newStamp(), getFiscalId()), to),
      texts: { renewed: 'itemHasBeenMoved', refused: 'unableToMoveItem' },
      showsMessage: true,
      offline: 'toast',
      lines,
    });
    if (result !== 'done') return;
    rules.onMoved?.();
    if (!rules.closesAtOnce) onClose();
  }

  const edit = useStableCallback((row: ProductRow, kind: CountKind, change: CountEdit): boolean => {
    if (!isQuantity(change)) return false;
    const line = lines?.[typeof change === 'string' ? 'pressed' : 'typed'];
    if (line) logConsolesOnCrashlytics(line);
    const key = quantityKey(row, kind);
    setQuantities((now) => ({ ...now, [key]: nextQuantity(now[key], change) }));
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
const readNow = (chosen: readonly ProductRow[]) =>
  countsWritten()
    .then(() => readPlaces(openDb(), chosen))
    .catch(() => null);

function refusalOf(rows: readonly ProductRow[], target: number): TextKey | null {
  if (rows[0]?.classificationId === target) return 'cannotMoveToSameClassification';
  return isOnline() ? null : 'noInternet';
}
