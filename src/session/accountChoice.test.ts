import { toggleAll, toggleOne } from './accountChoice';

/** "ab-" stands for three accounts, of which the third is not chosen. */
const listOf = (marks: string) =>
  [...marks].map((mark, index) => ({ accountId: index + 1, selected: mark !== '-' }));

test.each([
  { name: 'from some to all', before: 'a-c', after: 'abc' },
  { name: 'from all to the first', before: 'abc', after: 'a--' },
  { name: 'from none to the first', before: '---', after: 'a--' },
  { name: 'a single account stays', before: 'a', after: 'a' },
  { name: 'no account at all', before: '', after: '' },
])('the box of all accounts: $name', ({ before, after }) => {
  expect(toggleAll(listOf(before))).toEqual(listOf(after));
});

test.each([
  { name: 'adds', before: 'a--', press: 3, after: 'a-c' },
  { name: 'takes away', before: 'abc', press: 1, after: '-bc' },
  { name: 'the last one stays chosen', before: '-b-', press: 2, after: '-b-' },
])('the box of one account: $name', ({ before, press, after }) => {
  expect(toggleOne(listOf(before), press)).toEqual(listOf(after));
});
