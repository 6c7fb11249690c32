import { render, screen } from '@testing-library/react-native/pure';
import * as fc from 'fast-check';
import { cloneElement, useState } from 'react';
import { Keyboard } from 'react-native';

import { TextEntry } from '#/components/fields/TextEntry';
import { TextField } from '#/components/fields/TextField';
import { Overlay, OverlayHost } from '#/components/layers/Overlay';
import { SearchInput } from '#/components/search/SearchField';
import { atom, useAtom } from '#/foundation/atom';

import { disagreements, fieldOf, focusedField, keyboard, lag, pass, tellApp } from './nativeFields';

// Someone types a text, as fast as they like, on a screen or in dialogs above it. Its owner takes all of it or only some,
// puts another text there right after a key, or closes the field.

jest.spyOn(Keyboard, 'isVisible').mockImplementation(() => keyboard.isKnown);
jest.useFakeTimers({ doNotFake: ['setImmediate', 'queueMicrotask', 'nextTick'] });
Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });

const owners = {
  'takes all': (text: string) => text,
  'takes digits': (text: string) => text.replace(/\D/g, ''),
  'takes three': (text: string) => text.slice(0, 3),
  'changes quotes': (text: string) => text.replace('’', "'"),
};
type Owner = keyof typeof owners;

const given = atom({ text: '', isOpen: true });

function Form({ dialogs, owner }: { dialogs: number; owner: Owner }) {
  const { isOpen, text } = useAtom(given);
  const [behind, setBehind] = useState('');
  const change = (typed: string) => given.set({ isOpen, text: owners[owner](typed) });
  let field = <TextEntry aria-label="Name" value={text} onChangeText={change} />;
  for (let dialog = 0; dialog < dialogs; dialog++) field = <Overlay>{field}</Overlay>;
  return (
    <>
      <TextEntry aria-label="Search" value={behind} onChangeText={setBehind} />
      {isOpen && field}
    </>
  );
}

const isKey = (step: string) => step.length === 1;

async function run(dialogs: number, owner: Owner, steps: readonly string[], lags: readonly number[]) {
  let messages = 0;
  lag.next = () => lags[messages++ % lags.length]!;
  given.set({ text: '', isOpen: true });
  render(
    <OverlayHost>
      <Form dialogs={dialogs} owner={owner} />
    </OverlayHost>,
  );
  await pass(500);
  await fieldOf('Name').tap();
  await pass(200);

  const name = fieldOf('Name');
  let meant = '';
  let mayHurry = false;
  for (const step of steps) {
    if (!isKey(step)) {
      meant = step === 'put' ? '12' : '';
      const text = meant;
      tellApp(() => given.set({ isOpen: true, text }));
    } else {
      await pass(mayHurry ? 5 : 200);
      meant = owners[owner](meant + step);
      name.type(step);
    }
    mayHurry = owner === 'takes all' && isKey(step);
  }
  await pass(300);
  const texts = [name.text, given.get().text];
  const faults = disagreements();
  given.set({ text: '', isOpen: false });
  await pass(300);
  const isTypedInto = focusedField() !== null || keyboard.isOpen;
  faults.push(...disagreements());
  screen.unmount();
  await pass(100);
  expect(texts).toEqual([meant, meant]);
  if (owner === 'takes all' && steps.every(isKey)) expect(name.written).toEqual([]);
  expect([isTypedInto, ...faults]).toEqual([false]);
}

test('a text field shows what was typed and what its owner makes of it, and leaves the focus when it goes', async () => {
  const keys = ['1', 'a', '’'];
  const [typing, all] = [keys, [...keys, 'put', 'clear']].map((does) =>
    fc.array(fc.constantFrom(...does), { maxLength: 8 }),
  );
  const steps = fc.oneof(typing!, all!);
  const owner = fc.constantFrom(...(Object.keys(owners) as Owner[]));
  const lags = fc.array(fc.nat(30), { minLength: 1 });
  const numRuns = Number(process.env.RUNS ?? 50);
  await fc.assert(fc.asyncProperty(fc.nat(2), owner, steps, lags, run), {
    numRuns,
    seed: Number(process.env.SEED ?? 1),
  });
});

test.each([
  ['a search', <SearchInput key="" size={16} placeholder="Name" />, "Chef's"],
  ['a name', <TextField key="" label="Name" value="" autoCorrect={false} />, "Chef's"],
  ['a note, as dictating would end', <TextField key="" label="Name" value="" multiline />, 'Chef’s'],
])('the quotes of an iPhone in %s', async (_, field, expected) => {
  const onChangeText = jest.fn();
  render(cloneElement(field, { onChangeText }));
  fieldOf('Name').type('Chef’s');
  await pass(100);
  expect(onChangeText).toHaveBeenCalledWith(expected);
  screen.unmount();
});
