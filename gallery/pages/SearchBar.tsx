/*
 * Shows the search bar under two kinds of host. In the plain states the host made by `show` keeps
 * `value` and changes it when the bar reports typing or the cross. In the two written states
 * `useSearchText` holds the text, and the bar gets its `search` object in place of a value and
 * handlers. The export at the end joins both kinds into one page.
 */
import { useState } from 'react';
import { Animated, StyleSheet, Text } from 'react-native';

import { SearchBar } from '#/components/search/SearchField';
import { useSearchText } from '#/components/search/useSearchText';
import { textRegular } from '#/foundation/theme';

import { noted, Page, show, Tell } from '../show';

const page = show(SearchBar, {
  hears: {
    // The typed text returns as `value`; with `noted` here the property would stay as the state
    // gave it.
    onChangeText: ([value]) => ({ value }),
    onSubmitEditing: noted,
    // An empty string and not null, since null would mean that the host closes the component.
    onPressCross: () => ({ value: '' }),
    onPressMic: noted,
    onPressScan: noted,
    onFocus: noted,
  },
  states: {
    empty: { value: '' },
    filled: { value: 'milk' },
    focused: { value: '' },
    'without a value': {},
    'typed text only': { value: '', hideMic: true, hideScan: true },
    'longest text': {
      value: 'milk, whole, from the northern provinces, in cases of twelve',
      placeholder: 'Search by product name, catalog number or customer number',
    },
  },
});

/** The field opens dictation and scanner by itself, and the search runs a second after the last change. */
function Searching({ tell }: { tell: Tell }) {
  // Each search that the hook runs is reported to the gallery under the name 'search'.
  const search = useSearchText((text) => tell('search', text));
  return <SearchBar search={search} />;
}

/**
 * The list's scrolling writes `offset`, and the bar receives the same object as `floating`, so no
 * state changes while scrolling.
 */
function Floating() {
  const search = useSearchText();
  // Made by an initializer, so every render shares one value; a new one per render would part the
  // bar from the list.
  const [offset] = useState(() => new Animated.Value(0));
  return (
    <>
      <SearchBar search={search} floating={offset} hideScan />
      <Animated.ScrollView
        tabIndex={0}
        style={styles.list}
        contentContainerStyle={styles.rows}
        scrollEventThrottle={16}
        onScroll={Animated.event([{ nativeEvent: { contentOffset: { y: offset } } }], {
          useNativeDriver: false,
        })}
      >
        {Array.from({ length: 40 }, (_, row) => (
          <Text key={row} style={styles.row}>{`Unit ${row + 1}`}</Text>
        ))}
      </Animated.ScrollView>
    </>
  );
}

const styles = StyleSheet.create({
  list: { height: 240 },
  rows: { paddingTop: 60 },
  row: { padding: 12, ...textRegular(14) },
});

/**
 * `states` is spread again inside, because a plain `states` key would replace those that `show`
 * made.
 */
export default {
  ...page,
  states: { ...page.states, 'searching by itself': Searching, 'floating over a list': Floating },
} satisfies Page;
