import { useRef } from 'react';
import { Animated, StyleSheet, TextInput } from 'react-native';

import { SearchBar, SearchProps } from '#/components/search/SearchField';
import { useSearchText } from '#/components/search/useSearchText';
import { insideLine } from '#/foundation/words';
import { translate } from '#/texts';

type Place = {
  /** The scroll offset of the list that it lies over: it slides away as the list scrolls. */
  floating?: Animated.Value;
};

type InventorySearchBoxProps = Place &
  Pick<SearchProps, 'startsWith'> & {
    /** Typed, spoken or scanned. */
    onSearch: (text: string) => void;
    /** A search that is in force already when the box appears. */
    initialText?: string;
    /** The cross; otherwise it searches for an empty text. */
    onClear?: () => void;
    /** A shorter text searches nothing. */
    minLength?: number;
    delay?: number;
    /** An emptied box does not wait. */
    clearsAtOnce?: boolean;
    hideScan?: boolean;
    /**
     * The box of a screen that only searches: it takes the focus, hides its icons to make room for a text, and is
     * emptied for the scanner while the results stay.
     */
    isScreen?: boolean;
  };

/** Searches the device's own rows, so it needs no connection. */
export function InventorySearchBox({
  floating,
  onSearch,
  onClear,
  hideScan,
  isScreen = false,
  startsWith,
  ...options
}: InventorySearchBoxProps) {
  const search = useSearchText((text) => onSearch(text), options);
  const hidesIcons = isScreen && search.text !== '';
  return (
    <SearchBar
      search={search}
      onPressCross={() => {
        search.clear();
        onClear?.();
      }}
      placeholder={placeholder()}
      autoFocus={isScreen && !startsWith}
      startsWith={startsWith}
      onScanOpen={() => isScreen && search.show('')}
      hideMic={hidesIcons}
      hideScan={hideScan || hidesIcons}
      floating={floating}
      style={styles.box}
    />
  );
}

type SearchOpenerProps = Place & { onOpen: (by: 'text' | 'mic' | 'scan') => void };

/** Looks the same, and opens a search that has a screen of its own. */
export function SearchOpener({ floating, onOpen }: SearchOpenerProps) {
  const input = useRef<TextInput>(null);
  return (
    <SearchBar
      value=""
      setRef={input}
      onFocus={() => {
        input.current?.blur();
        onOpen('text');
      }}
      onPressMic={() => onOpen('mic')}
      onPressScan={() => onOpen('scan')}
      placeholder={placeholder()}
      floating={floating}
      style={styles.box}
    />
  );
}

const placeholder = () => `${translate('Search')} ${insideLine(translate('items'))}`;

const styles = StyleSheet.create({ box: { marginHorizontal: 16, marginVertical: 8 } });
