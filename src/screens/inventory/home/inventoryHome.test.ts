import { progressOf } from '#/offline/progress';

import { nextStep } from './inventorySession';

jest.mock('#/foundation/storage', () => jest.requireActual('../../../../test/memoryStorage'));

describe('what an arrival asks for, once its counts are up', () => {
  const known = { flushed: 'none', isDue: false, isInformed: true } as const;
  test.each([
    { name: 'everything is known', expected: 'nothing' },
    { name: 'counts have just been sent', flushed: 'sent', expected: 'summary' },
    { name: 'no summary or weeks so far', isInformed: false, expected: 'summary' },
    { name: 'the copy is out of date', isDue: true, expected: 'download' },
    { name: 'counts are stuck', flushed: 'failed', isDue: true, isInformed: false, expected: 'nothing' },
    { name: 'no connection', flushed: 'offline', isInformed: false, expected: 'nothing' },
    { name: 'automatic sync is off', flushed: 'off', isDue: true, expected: 'nothing' },
  ] as const)('$name: $expected', ({ name: _, expected, ...changes }) => {
    expect(nextStep({ ...known, ...changes })).toBe(expected);
  });
});

test('a location without products counts as completed', () => {
  const location = (productProgressCurrent: number, productProgressTarget: number) => ({
    productProgressCurrent,
    productProgressTarget,
  });
  expect(progressOf([location(5, 10), location(4, 4), location(0, 0)])).toEqual({
    items: { done: 9, all: 14 },
    locations: { done: 2, all: 3 },
  });
});
