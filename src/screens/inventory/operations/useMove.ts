import { useEffect, useEffectEvent, useState } from 'react';
import { Keyboard } from 'react-native';

import { useConfirm } from '#/components/layers/Dialog';
import { logConsolesOnCrashlytics } from '#/foundation/analytics';
import { atom, useStableCallback } from '#/foundation/atom';
import { toast } from '#/foundation/messages';
import { countColumns, CountEdit } from '#/offline/counts';
import { openDb } from '#/offline/db';
import { readPlaces } from '#/offline/hits';
import { useStored } from '#/offline/hooks';
import type { CountKind } from '#/offline/products';
import type { ProductRow } from '#/offline/schema';
import { haveMoved, moveChange } from '#/offline/sync/changes';
import { newStamp } from '#/offline/syncStamps';
import { countsWritten } from '#/offline/totals';
import { placeKey } from '#/offline/unsent';
import { getFiscalId } from '#/session/fiscalWeek';
import type { LocationRow } from '#/store/inventory';
import { store } from '#/store/store';
import { TextKey, translate } from '#/texts';

import { ChangeLines, changeInventory } from '../changeInventory';
import { moveText } from '../confirmTexts';
import { emptiesRow, moveRows } from './move';
import { isQuantity, nextQuantity, Quantities, quantityKey } from './quantities';
import { useTargetTree } from './TargetTree';

export type MoveRules = {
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

/**
 * The rows of a move that got no answer, as they were before it. Until they look different it may or may not have been
 * made, so the next attempt checks first, also when the form was closed in between.
 */
const unanswered = atom<readonly ProductRow[]>([]);

/** Moves products of one level to another. `chosen` only names them: their counts are the device's. */
export function useMove(chosen: readonly ProductRow[], rules: MoveRules) {
  const { isTakingInventory, lines, onClose } = rules;
  const confirm = useConfirm();
  const tree = useTargetTree();
  const [target, setTarget] = useState<LocationRow | null>(null);
  const [quantities, setQuantities] = useState<Quantities>({});
  const [attempt] = useState(() => atom<'none' | 'running' | 'unanswered'>('none'));

  const stored = useStored(() => currentRows(chosen), chosen.map(placeKey));
  const rows = stored?.length ? stored : chosen;

  const followDevice = useEffectEvent(() => {
    if (!stored || attempt.get() === 'running') return;
    const before = inDoubt(chosen);
    const hasChanged = haveMoved(before, stored);
    if (hasChanged) unanswered.set([]);
    if (hasChanged && attempt.get() === 'unanswered') {
      toast.success(translate('itemHasBeenMoved'));
      rules.onMoved?.();
      onClose();
    } else if (!stored.length) {
      toast.error(translate('unableToMoveItem'));
      onClose();
    }
  });
  useEffect(() => followDevice(), [stored]);

  async function send(to: number, isChecked: boolean) {
    const fiscalId = getFiscalId();
    const isAsked = isChecked && fiscalId !== null && emptiesRow(rows, quantities);
    if (isAsked && !(await confirm(moveText(rows[0]?.classificationName)))) return;
    if (attempt.get() === 'running') return;

    const refusal = refusalOf(rows, to);
    if (rules.closesAtOnce) onClose();
    if (refusal) return toast.error(translate(refusal));

    const earlier = inDoubt(chosen);
    const before = earlier.length ? earlier : rows;
    attempt.set('running');
    const result = await changeInventory({
      ...moveChange(moveRows(rows, quantities, newStamp(), fiscalId), to, before),
      isInDoubt: earlier.length > 0,
      texts: { renewed: 'itemHasBeenMoved', refused: 'unableToMoveItem' },
      showsMessage: true,
      offline: 'toast',
      lines,
    });
    if (result === 'unanswered') unanswered.set(before);
    else if (result !== 'unsent') unanswered.set([]);
    // After a successful move it stays set: the row's removal must not close the form a second time.
    if (result !== 'done') return attempt.set(inDoubt(chosen).length ? 'unanswered' : 'none');
    rules.onMoved?.();
    if (!rules.closesAtOnce) onClose();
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
      if (level.classificationId === 0) void send(0, rules.checksUnassigned);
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
      if (target) void send(target.classificationId, true);
    },
  };
}
export type Move = ReturnType<typeof useMove>;

/** null when they can't be read. */
const currentRows = (chosen: readonly ProductRow[]) =>
  countsWritten()
    .then(() => readPlaces(openDb(), chosen))
    .catch(() => null);

const inDoubt = (chosen: readonly ProductRow[]) =>
  unanswered
    .get()
    .filter((row) => chosen.some((one) => placeKey(one) === placeKey(row) && one.unitId === row.unitId));

function refusalOf(rows: readonly ProductRow[], target: number): TextKey | null {
  if (rows[0]?.classificationId === target) return 'cannotMoveToSameClassification';
  return store.getState().main.isConnected ? null : 'noInternet';
}
