import {
  atTab,
  cleared,
  firstView,
  goesOn,
  inOrder,
  ListRules,
  ListView,
  searched,
  sorted,
  withNextPage,
} from './listRules';

// A level of seven products in pages of three. Letters are descriptions; "-" has none.
const level = ['d', 'b', 'f', 'a', '-', 'c', 'e'].map((name, index) => ({
  sequenceNumber: index + 1,
  productDescription: name === '-' ? null : name,
  brandName: null,
}));
const [unassigned, area]: ListRules[] = [
  { pageSize: 3, sorts: 'firstPages', emptiedGivesAll: true },
  { pageSize: 3, sorts: 'allPages', emptiedGivesAll: false },
];

const shown = (view: ListView) =>
  inOrder(level.slice(0, view.rows), view)
    .map(({ productDescription }) => productDescription ?? '-')
    .join('');

type Step = (view: ListView, rules: ListRules) => ListView;
const byDescription: Step = (view, rules) => sorted(view, 3, rules);
const searchFor =
  (text: string): Step =>
  (view, rules) =>
    searched(view, text, rules);
const tab =
  (number: 1 | 2 | 3): Step =>
  (view, rules) =>
    atTab(view, number, rules);

test.each<{ name: string; steps: Step[]; inUnassigned: string; inArea: string }>([
  { name: 'the first page', steps: [], inUnassigned: 'dbf', inArea: 'dbf' },
  { name: 'a page more', steps: [withNextPage], inUnassigned: 'dbfa-c', inArea: 'dbfa-c' },
  { name: 'in order', steps: [byDescription], inUnassigned: 'bdf', inArea: 'bdf' },
  {
    name: 'a page added to ordered rows',
    steps: [byDescription, withNextPage],
    inUnassigned: 'bdfa-c',
    inArea: 'abcdf-',
  },
  {
    name: 'the chosen order on another tab',
    steps: [byDescription, withNextPage, tab(3)],
    inUnassigned: 'bdf',
    inArea: 'bdf',
  },
  {
    name: 'a search, in the own sequence of the level',
    steps: [byDescription, searchFor('milk')],
    inUnassigned: 'dbfa-ce',
    inArea: 'dbfa-ce',
  },
  {
    name: 'an emptied search',
    steps: [searchFor('milk'), searchFor('')],
    inUnassigned: 'dbfa-ce',
    inArea: 'dbf',
  },
  {
    name: 'a search ended by its cross',
    steps: [searchFor('milk'), cleared],
    inUnassigned: 'dbf',
    inArea: 'dbf',
  },
  {
    name: 'ALL beside a searched text',
    steps: [searchFor('milk'), tab(1)],
    inUnassigned: 'dbf',
    inArea: 'dbf',
  },
])('$name', ({ steps, inUnassigned, inArea }) => {
  const after = (rules: ListRules) =>
    shown(steps.reduce((view, step) => step(view, rules), firstView(rules)));
  expect([after(unassigned!), after(area!)]).toEqual([inUnassigned, inArea]);
});

test('only a search and a page that is not full end the paging', () => {
  const view = firstView(area!);
  expect([2, 3].map((rows) => goesOn(view, rows))).toEqual([false, true]);
  expect(goesOn(searched(view, 'milk', area!), 3)).toBe(false);
  expect(goesOn(atTab(searched(view, 'milk', area!), 1, area!), 3)).toBe(false);
});

test('a searched text chooses the rows of UNCOUNTED and COUNTED, not those of ALL', () => {
  const view = searched(firstView(area!), 'milk', area!);
  expect(([1, 2, 3] as const).map((number) => atTab(view, number, area!).isFiltered)).toEqual([
    false,
    true,
    true,
  ]);
});

test('on tablets an order holds for the whole level, and for the matches of a search on ALL', () => {
  const tablet: ListRules = { ...area!, sorts: 'level', searchesInPlace: true };
  const view = searched(sorted(firstView(tablet), 3, tablet), 'milk', tablet);
  expect(atTab(view, 1, tablet).isFiltered).toBe(true);
  const all = cleared(view, tablet);
  for (const one of [view, all, atTab(all, 2, tablet)]) expect(shown(one)).toBe('abcdef-');
  expect(shown(atTab(sorted(all, 1, tablet), 2, tablet))).toBe('dbf');
});
