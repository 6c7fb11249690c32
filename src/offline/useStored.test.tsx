import { Text } from 'react-native';
import { act, create, ReactTestRenderer } from 'react-test-renderer';

import { announceChange } from './db';
import { useStored } from './useStored';

let answers: ((found: string) => void)[];
const read = () => new Promise<string>((resolve) => void answers.push(resolve));

function Shown({ level }: { level: number }) {
  return <Text>{useStored(read, [level]) ?? 'nothing yet'}</Text>;
}

test('a screen reads again after a change or for another level, and the newest read wins', async () => {
  answers = [];
  let screen: ReactTestRenderer | undefined;
  const shown = () => screen?.root.findByType(Text).props.children;
  await act(async () => void (screen = create(<Shown level={1} />)));
  expect(shown()).toBe('nothing yet');
  await act(async () => answers[0]?.('first'));
  expect(shown()).toBe('first');

  await act(async () => announceChange());
  await act(async () => screen?.update(<Shown level={2} />));
  await act(async () => answers[2]?.('level 2'));
  await act(async () => answers[1]?.('late'));
  expect(shown()).toBe('level 2');

  // Changes during a read lead to one more, and what it found is shown meanwhile.
  await act(async () => [1, 2, 3].forEach(announceChange));
  await act(async () => answers[3]?.('after the first change'));
  expect(shown()).toBe('after the first change');
  await act(async () => answers[4]?.('after all three'));
  expect(shown()).toBe('after all three');

  await act(async () => screen?.unmount());
  announceChange();
  expect(answers).toHaveLength(5);
});
