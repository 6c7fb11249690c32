import { pause } from '#/foundation/pause';

import { Edits, toLine } from './lines';
import { createSaves, LineSave, SaveResult, Save } from './saves';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const line = toLine(
  { productId: 1, accountId: 1, productName: '', caseDetail: null, eachDetail: null },
  'Celsius',
);
const entered = (edits: Edits): LineSave => ({ line, accountIds: [1], edits });
const quantity = (cs: number) => entered({ cs });
const pass = (milliseconds = 0) => jest.advanceTimersByTimeAsync(milliseconds);

/** Every request waits until the test answers it. */
function setUp() {
  const sent: Save[] = [];
  const open: ((result: SaveResult) => void)[] = [];
  const [onSaved, onFailed] = [jest.fn(), jest.fn()];
  const send = (_: Save, take: () => Save | null) => {
    sent.push(take()!);
    return new Promise<SaveResult>((resolve) => open.push(resolve));
  };
  async function answer(result: SaveResult) {
    await pass();
    for (const resolve of open.splice(0)) resolve(result);
    await pass();
  }
  return { saves: createSaves({ send, onSaved, onFailed }), sent, answer, onSaved, onFailed };
}

test('quick edits of one line make one save, of two lines two', async () => {
  const { saves, sent } = setUp();
  saves.schedule('milk', quantity(1), 1000);
  await pass(900);
  saves.schedule('milk', quantity(2), 1000);
  saves.schedule('eggs', quantity(7), 1000);
  await pass(999);
  expect(sent).toEqual([]);
  await pass(1);
  expect(sent).toMatchObject([quantity(2), quantity(7)]);
});

test('the fields that were edited one after the other go together', async () => {
  const { saves, sent } = setUp();
  saves.schedule('milk', entered({ csPrice: '5', ea: 3 }), 1000);
  saves.schedule('milk', { ...entered({ ea: 4, scale: 'Fahrenheit' }), readsLines: true }, 0);
  await pass();
  expect(sent).toMatchObject([{ edits: { csPrice: '5', ea: 4, scale: 'Fahrenheit' }, readsLines: true }]);
});

test.each([
  { first: 'saved', tries: 1 },
  { first: 'lost', tries: 2 },
] as const)(
  'what is entered before the line has been read goes with it: $first',
  async ({ first, tries }) => {
    const sent: (Save | null)[] = [];
    const send = async (_: Save, take: () => Save | null) => {
      await pause(500);
      return sent.push(take()) === 1 ? first : 'saved';
    };
    const saves = createSaves({ send, onSaved() {}, onFailed() {} });
    saves.schedule('milk', quantity(1), 0);
    await pass(400);
    saves.schedule('milk', quantity(2), 1000);
    await pass(3000);
    expect(sent).toEqual(Array(tries).fill(quantity(2)));
  },
);

test('one request of a line is under way at a time, and a flush waits for both', async () => {
  const { saves, sent, answer } = setUp();
  saves.schedule('milk', quantity(1), 0);
  await pass();
  saves.schedule('milk', quantity(2), 1000);
  const flushed = jest.fn();
  void saves.flush().then(flushed);
  await pass(2000);
  expect(sent).toHaveLength(1);

  await answer('saved');
  expect(sent).toMatchObject([quantity(1), quantity(2)]);
  expect(flushed).not.toHaveBeenCalled();
  await answer('saved');
  expect(flushed).toHaveBeenCalledWith(true);
  expect(saves.unsaved().size).toBe(0);
});

test('a failed save is told, waits, and goes with the next one without hiding it', async () => {
  const { saves, sent, answer, onFailed, onSaved } = setUp();
  saves.schedule('milk', { ...entered({ cs: 1, csPrice: '5' }), readsLines: true }, 0);
  await pass();
  saves.schedule('milk', quantity(2), 1000);
  await answer('lost');
  expect(onFailed).toHaveBeenCalledTimes(1);

  await pass(1000);
  await answer('saved');
  expect(sent[1]).toMatchObject({ edits: { cs: 2, csPrice: '5' }, readsLines: true });
  expect(onSaved.mock.calls).toEqual([[sent[1]]]);
});

test('a flush tells of its failures once; only what the service refused is given up', async () => {
  const { saves, answer, onFailed } = setUp();
  saves.schedule('milk', quantity(1), 1000);
  saves.schedule('eggs', quantity(2), 1000);
  const flushed = saves.flush();
  await answer('lost');
  expect(await flushed).toBe(false);
  expect(onFailed).toHaveBeenCalledTimes(1);

  saves.schedule('eggs', quantity(3), 0);
  await answer('refused');
  saves.dropRefused();
  expect([...saves.unsaved().keys()]).toEqual(['milk']);
});

test('what is dropped is neither sent nor brought back by a late failure', async () => {
  const { saves, sent, answer, onFailed } = setUp();
  saves.schedule('milk', quantity(1), 0);
  saves.schedule('eggs', quantity(2), 1000);
  await pass();
  saves.drop();
  await answer('lost');
  await pass(1000);
  expect(await saves.flush()).toBe(true);
  expect(sent).toHaveLength(1);
  expect(onFailed).not.toHaveBeenCalled();
});
