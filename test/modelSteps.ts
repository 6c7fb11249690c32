import * as fc from 'fast-check';

import type { CountKind } from '#/offline/products';

import type { Reply } from './heldService';
import { changeStep, ChangeStep } from './modelChanges';

// What can happen in a random run, and how often.

type Plain =
  | 'upload'
  | 'download'
  | 'sync now'
  | 'finish download'
  | 'reconnect'
  | 'restart'
  | 'sign out and in'
  | 'switch unit'
  | 'change accounts'
  | 'forget accounts'
  | 'fill disk';
export type Step =
  | { do: 'count'; place: number; kind: CountKind; value: number | null; how: 'tablet' | 'search' }
  | { do: 'remove'; place: number; kind: CountKind; quantity: number }
  | ChangeStep
  | { do: 'reorder'; level: number }
  | { do: 'colleague counts'; value: number }
  | { do: Plain }
  | { do: 'take' | 'refuse'; request: number }
  | { do: 'answer'; request: number; how: Reply }
  | { do: 'upload and answer'; how: Reply; isManual: boolean }
  | { do: 'change week'; isFinished: boolean }
  | { do: 'kill'; work: 'upload' | 'download'; statements: number }
  | { do: 'wait'; seconds: number };
/** Without a pause the next step comes while this one is still at work. */
export type Timed = Step & { pause: boolean };

const index = fc.nat({ max: 20 });
const only = (...names: Plain[]) => fc.record({ do: fc.constantFrom(...names) });
const oddReply = fc.constantFrom<Reply>('some rows', 'empty list', 'no list', 'reset');
const step = fc.oneof(
  {
    weight: 6,
    arbitrary: fc.record({
      do: fc.constant('count' as const),
      place: index,
      kind: fc.constantFrom<CountKind>('cs', 'ea'),
      value: fc.oneof(fc.nat({ max: 9 }), fc.constantFrom(null, 2.5)),
      how: fc.constantFrom('tablet' as const, 'search' as const),
    }),
  },
  {
    weight: 3,
    arbitrary: fc.record({ do: fc.constant('reorder' as const), level: fc.constantFrom(0, 5, 9, 9) }),
  },
  {
    weight: 1,
    arbitrary: fc.record({ do: fc.constant('colleague counts' as const), value: fc.nat({ max: 9 }) }),
  },
  {
    weight: 2,
    arbitrary: fc.record({
      do: fc.constant('remove' as const),
      place: index,
      kind: fc.constantFrom<CountKind>('cs', 'ea'),
      quantity: fc.constantFrom(1, 0.5, 4),
    }),
  },
  { weight: 4, arbitrary: changeStep },
  { weight: 3, arbitrary: only('upload') },
  { weight: 3, arbitrary: only('download') },
  { weight: 3, arbitrary: only('sync now', 'finish download') },
  { weight: 1, arbitrary: only('change accounts', 'forget accounts') },
  { weight: 1, arbitrary: only('fill disk') },
  { weight: 2, arbitrary: fc.record({ do: fc.constant('change week' as const), isFinished: fc.boolean() }) },
  {
    weight: 2,
    arbitrary: fc.record({
      do: fc.constant('upload and answer' as const),
      how: oddReply,
      isManual: fc.boolean(),
    }),
  },
  {
    weight: 1,
    arbitrary: fc.record({
      do: fc.constant('kill' as const),
      work: fc.constantFrom('upload' as const, 'download' as const),
      statements: fc.nat({ max: 25 }),
    }),
  },
  { weight: 2, arbitrary: only('reconnect', 'restart', 'sign out and in', 'switch unit') },
  {
    weight: 2,
    arbitrary: fc.record({ do: fc.constantFrom('take' as const, 'refuse' as const), request: index }),
  },
  {
    weight: 9,
    arbitrary: fc.record({
      do: fc.constant('answer' as const),
      request: index,
      how: fc.oneof(
        { weight: 4, arbitrary: fc.constant('list' as const) },
        { weight: 2, arbitrary: oddReply },
      ),
    }),
  },
  {
    weight: 2,
    arbitrary: fc.record({ do: fc.constant('wait' as const), seconds: fc.constantFrom(3, 61, 181) }),
  },
);
export const steps: fc.Arbitrary<Timed[]> = fc.array(
  fc.tuple(step, fc.boolean()).map(([what, pause]): Timed => ({ ...what, pause })),
  { minLength: 5, maxLength: 40, size: 'max' },
);
