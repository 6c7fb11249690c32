/*
 * Shows the tablet toolbar closed, open and in its new view. The host made by `show` keeps its
 * text, its filter switch and which of its menus are open, all as properties changed by the
 * toolbar's messages. One more state leaves the text to `useSearchText`.
 */
import { TabToolBar } from '#/components/frames/TabToolBar';
import { useSearchText } from '#/components/search/useSearchText';

import { noted, Page, show, Tell } from '../show';

/**
 * The names become `items`-like entries of the 'closed' state, each checked at the start.
 */
const columns = ['Brand', 'Pack Type', 'Price', 'Inventory Count', 'Last Inventory Quantity', 'Total Price'];

const page = show(TabToolBar, {
  hears: {
    // Goes back in as `value`, which starts as '' from `common` unless the state gives its own.
    onChangeText: ([value]) => ({ value }),
    onSubmitEditing: noted,
    onPressCross: () => ({ value: '' }),
    onPressMic: noted,
    onPressScan: noted,
    // Turns the filter over: undefined becomes true, while 'new view, filtered' starts at true and
    // goes to false.
    onPressFilter: (_, { filterData }) => ({ filterData: !filterData }),
    onPressSortBy: noted,
    clearSearch: noted,
    // The toolbar says whether its options are open, and the host only stores the answer.
    showOptions: ([showSearchOptions]) => ({ showSearchOptions }),
    showPressOptions: ([showPressMoreOption]) => ({ showPressMoreOption }),
    // One change both opens the column chooser and closes the menu, so the two are not open
    // together after it.
    showAndHideColumn: () => ({ showandHideColStatus: true, showPressMoreOption: false }),
    setShowAndHideCol: ([showAndHideItems]) => ({ showAndHideItems }),
    // Hides the chooser but leaves `showAndHideItems` as last set, so the choice is there when it
    // opens again.
    closeShowHideCol: () => ({ showandHideColStatus: false }),
  },
  wide: true,
  common: { value: '', showMic: true, showScanner: true, showFilter: true },
  states: {
    closed: {
      showCross: true,
      autoFocus: true,
      pressMoreIconVisible: true,
      showAndHideItems: columns.map((text) => ({ text, checked: true })),
    },
    'closed, search only': { showSearchOnly: true, isGridView: true, showCross: true, autoFocus: true },
    open: { showAll: true, showCross: true, value: 'milk' },
    'new view': { showNewView: true, showSortBy: true, sortByText: 'Sort By: Brand (A-Z)' },
    'new view, filtered': { showNewView: true, filterData: true, value: 'milk' },
  },
});

function Searching({ tell }: { tell: Tell }) {
  // No `value` is passed here; the toolbar gets its text through `search`.
  const search = useSearchText((text) => tell('search', text));
  return <TabToolBar search={search} showNewView showMic showScanner />;
}

export default { ...page, states: { ...page.states, 'searching by itself': Searching } } satisfies Page;
