import { urgentFirst } from './queue';

test('urgent operations go first, though never for ever, and a failure is only its own', async () => {
  const next = urgentFirst();
  const done: string[] = [];
  const run = (name: string) => next(async () => void done.push(name), /\d/.test(name));
  const all = ['a', 'b', 'c', '1', '2', '3', '4', '5'].map(run);
  await expect(next(() => Promise.reject(new Error('refused')), true)).rejects.toThrow('refused');
  await Promise.all(all);
  expect(done).toEqual(['a', '1', '2', '3', 'b', '4', '5', 'c']);
  await run('d');
  expect(done.at(-1)).toBe('d');
});
