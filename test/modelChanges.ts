import * as fc from 'fast-check';

import type { CloseInventoryBody, MoveProductRow, ProductPlace } from '#/api/inventory';
import { removeProducts } from '#/offline/removal';
import type { ProductRow } from '#/offline/schema';
import { Change, closing, closingChange, moveChange } from '#/offline/sync/changes';
import { deleteProductItem } from '#/store/inventoryActions';

import { Held, isChange, keyOf, Reply } from './heldService';
import { idle, testSync, unitNow } from './testSync';

// For the random runs: a move, a deletion or a closing from its beginning to its end. As on the screens, nothing is
// counted meanwhile, and one that got no answer is tried again.

export const changeStep = fc.record({
  do: fc.constantFrom(...(['move', 'move', 'move', 'delete', 'close'] as const)),
  /** Among the rows that the device has, those with the most cases first. */
  row: fc.constantFrom(0, 0, 0, 0, 1, 2, 3, 4),
  target: fc.constantFrom(0, 5, 6),
  cases: fc.constantFrom(0, 1, 2.5, 9),
  eaches: fc.constantFrom(0, 1, 9),
  upload: fc.constantFrom<Reply | 'refuse'>('list', 'list', 'list', 'some rows', 'reset', 'refuse'),
  /** `overtaken`: a download ends between the service's work and its answer. `killed`: the app ends there. */
  request: fc.constantFrom(
    ...([
      'answer',
      'answer',
      'overtaken',
      'refuse',
      'lost',
      'answer lost',
      'never answered',
      'killed',
    ] as const),
  ),
  downloadFails: fc.boolean(),
  /** Without an answer, the next try asks for the same or for other quantities. */
  changesItsMind: fc.boolean(),
  /** Before it, after a long time out of reach, a download brings what the service holds, and the form opens anew. */
  syncsBetween: fc.boolean(),
});
export type ChangeStep = typeof changeStep extends fc.Arbitrary<infer Step> ? Step : never;

type Device = Awaited<ReturnType<typeof testSync>>;

/** `onMade` is called each time that the service makes a change, with what it was asked for. */
export async function runChange(
  device: Device,
  step: ChangeStep,
  row: ProductRow,
  weekId: number,
  onMade: (asked: ChangeStep) => void,
) {
  const { service } = device;
  const unitId = unitNow();
  let canAsk = !step.downloadFails;
  let asked = step;
  let made: ChangeStep | null = null;
  /** What a form opens with. */
  async function begin() {
    const [earlier] = await device.sync.unanswered(unitId, closing);
    return changeOf(asked, row, weekId, String(earlier?.form ?? service.closings(unitId)), async () =>
      canAsk ? { inventoryStatus: 0, inventoryDateTime: String(service.closings(unitId)) } : null,
    );
  }
  let change = await begin();
  let result = '';
  service.onChange = () => {
    made = asked;
    onMade(asked);
  };

  async function settle(request: Held, fate: ChangeStep) {
    if (request.kind === 'upload')
      return fate.upload === 'refuse' ? request.refuse() : request.answer(fate.upload);
    if (!isChange(request)) return fate.downloadFails ? request.refuse() : request.answer();
    if (fate.request === 'refuse') return request.refuse();
    if (fate.request !== 'lost') request.take();
    if (fate.request === 'never answered') request.orphan();
    if (fate.request === 'killed') {
      await device.restart();
      device.sync.startSync();
      result = 'killed';
      return;
    }
    if (fate.request === 'overtaken') {
      void device.sync.downloadInventory(unitId);
      await device.answerAll((other) => other !== request);
    }
    return fate.request.endsWith('lost') ? request.lose() : request.answer();
  }

  async function attempt(fate: ChangeStep) {
    result = '';
    void device.sync.makeChange(unitId, change).then(async (outcome) => {
      if (outcome.result === 'done') await outcome.renewed;
      result = outcome.result;
    });
    for (let rounds = 0; await idle(), !result; rounds++) {
      if (rounds > 200) throw new Error('The change never ends');
      const [next] = service.held;
      await (next ? settle(next, fate) : device.wait(200));
    }
  }

  await attempt(step);
  if (result === 'done' && made !== asked) throw new Error(`The ${step.do} was called done, and never made`);
  if (!['unanswered', 'refused', 'killed'].includes(result)) return;
  canAsk = true;
  if (!change.once) {
    void device.sync.downloadInventory(unitId); // it is owed
    return device.answerAll();
  }
  if (step.do === 'move' && step.target !== 0 && step.changesItsMind)
    asked = { ...step, cases: step.cases === 1 ? 9 : 1 };
  if (step.syncsBetween) {
    await device.wait(20 * 60);
    void device.sync.downloadInventory(unitId);
    await device.answerAll();
  }
  if (result === 'killed' || step.syncsBetween || asked !== step) change = await begin();
  await attempt({ ...step, upload: 'list', request: 'answer', downloadFails: false });
  if (result === 'done' && made !== asked) throw new Error(`Another ${step.do} was called done`);
}

function changeOf(
  step: ChangeStep,
  row: ProductRow,
  fiscalInventoryId: number,
  ...summary: [closedAt: string, loadSummary: Parameters<typeof closingChange>[2]]
): Change<unknown> {
  const place: ProductPlace = { productId: row.productId, classificationId: row.classificationId };
  if (step.do === 'close')
    return closingChange({ unitId: row.unitId } as CloseInventoryBody, ...summary, summary[0]);
  if (step.do === 'delete')
    return {
      request: (unitId) => deleteProductItem(place, unitId),
      apply: (_, unitId) => removeProducts(unitId, [place]),
      download: 'awaited',
    };
  const quantities = step.target === 0 ? [0, 0] : [step.cases, step.eaches];
  const [caseInventoryCount = 0, eachInventoryCount = 0] = quantities;
  const moved: MoveProductRow = {
    ...place,
    caseInventoryCount,
    eachInventoryCount,
    unixTimestamp: '1',
    fiscalInventoryId,
  };
  return moveChange([moved], step.target);
}

export type CountColumn = 'caseInventoryCount' | 'eachInventoryCount';

/** What the user has entered for the unit, which the change is worked out on: never the service's own figures. */
type Entered = {
  weekIds: readonly number[];
  get: (weekId: number, place: string, column: CountColumn) => number;
  set: (weekId: number, place: string, column: CountColumn, value: number) => void;
  forget: (place: string) => void;
};

export function expectMove(entered: Entered, step: ChangeStep, row: ProductPlace, weekId: number) {
  const [from, to] = [keyOf(row), keyOf({ ...row, classificationId: step.target })];
  const quantities = [
    ['caseInventoryCount', step.cases],
    ['eachInventoryCount', step.eaches],
  ] as const;
  const isWhole =
    step.target === 0 ||
    quantities.every(([column, quantity]) => quantity >= entered.get(weekId, from, column));
  for (const week of isWhole ? entered.weekIds : [weekId])
    for (const [column, quantity] of quantities) {
      const had = entered.get(week, from, column);
      const coming = week === weekId && step.target !== 0 ? quantity : had;
      entered.set(week, to, column, entered.get(week, to, column) + coming);
      entered.set(week, from, column, Math.max(0, had - coming));
    }
  if (isWhole) entered.forget(from);
}
