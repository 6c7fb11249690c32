/*
 * Shows the newer search bar, first with a host that keeps its `value`, then with `useSearchText`
 * holding the text. Both kinds of state end up in one page.
 */
import { SearchBarNew } from '#/components/search/SearchField';
import { useSearchText } from '#/components/search/useSearchText';

import { noted, Page, show, Tell } from '../show';

const page = show(SearchBarNew, {
  hears: {
    // Keeps what was typed, so 'closed' can go on from '' to a filled field.
    onChangeText: ([value]) => ({ value }),
    onSubmitEditing: noted,
    onPressCross: () => ({ value: '' }),
    onPressMic: noted,
    onPressScan: noted,
    onFocus: noted,
  },
  states: {
    closed: { value: '', autoFocus: true },
    open: { value: 'milk' },
    'leading to another screen': { value: '', overrideSearchIconPress: true, color: '#0336FF' },
  },
});

function Searching({ tell }: { tell: Tell }) {
  // Differs from the call on the `SearchBar` page by its options, here a `minLength` of 3 and
  // `clearsAtOnce`.
  const search = useSearchText((text) => tell('search', text), { minLength: 3, clearsAtOnce: true });
  return <SearchBarNew search={search} autoFocus />;
}

export default { ...page, states: { ...page.states, 'searching by itself': Searching } } satisfies Page;
