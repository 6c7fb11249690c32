import { useEffect, useId, useState } from 'react';

import { debounce, drop } from '#/foundation/debounce';
import { useStableCallback } from '#/foundation/atom';
import { whenOnline } from '#/store/online';

/** How a text was entered. `submitted` is the return key, `cleared` the cross. */
export type TextSource = 'typed' | 'submitted' | 'cleared' | FoundBy;
export type FoundBy = 'spoken' | 'camera' | 'typedCode';

type Options = {
  /** How long the user must pause, in ms. */
  delay?: number;
  /** A shorter text searches nothing; an empty one brings the whole list back. */
  minLength?: number;
  /** An emptied field does not wait for the pause. */
  clearsAtOnce?: boolean;
  /** The wait in ms after a spoken or scanned text; none where it is not named. */
  waits?: Partial<Record<FoundBy, number>>;
  /** Neither typing nor the cross searches: only the return key, voice and scan do. */
  onSubmitOnly?: boolean;
  /** A search that is in force already when the field appears. */
  initialText?: string;
  /** What a toast refuses without a connection: the search for a text that is entered, or the text as well. */
  needsConnection?: 'search' | 'text' | false;
};

export type SearchText = ReturnType<typeof useSearchText>;

/** The text of a searched list. `search` is called once the user pauses; a pending search is cancelled on unmount. */
export function useSearchText(
  search: (text: string, source: TextSource) => unknown = () => {},
  options: Options = {},
) {
  const { delay = 1000, minLength = 1, clearsAtOnce = false, waits, onSubmitOnly = false } = options;
  const { needsConnection } = options;
  const [text, keepText] = useState(options.initialText ?? '');
  const purpose = `search ${useId()}`;
  const searchNow = useStableCallback(search);
  useEffect(() => () => drop(purpose), [purpose]);

  const maySearch = () => !needsConnection || whenOnline(() => true)();

  function show(shown: string) {
    keepText(shown);
    drop(purpose);
  }

  /** Returns whether the text may be searched. Where not even the text is accepted, the old one stays. */
  function enter(next: string, showsAlways = needsConnection === 'search') {
    const isAccepted = maySearch();
    if (isAccepted || showsAlways) show(next);
    return isAccepted;
  }

  function searchFor(next: string, source: TextSource, wait = 0) {
    drop(purpose);
    if (wait === 0) searchNow(next, source);
    else debounce(purpose, () => searchNow(next, source), wait);
  }

  return {
    text,

    setText(typed: string) {
      if (!enter(typed) || onSubmitOnly) return;
      if (typed === '') searchFor('', 'typed', clearsAtOnce ? 0 : delay);
      else if (typed.length >= minLength) searchFor(typed, 'typed', delay);
    },

    /** Spoken or scanned: such a text is complete. A spoken one may come as a number. */
    take(found: string | number, source: FoundBy = 'spoken') {
      if (enter(String(found))) searchFor(String(found), source, waits?.[source]);
    },

    /** Changes the text without searching, and cancels a search that is pending. */
    show,

    submit: () => maySearch() && searchFor(text, 'submitted'),

    clear() {
      if (enter('', false) && !onSubmitOnly) searchFor('', 'cleared');
    },
  };
}
