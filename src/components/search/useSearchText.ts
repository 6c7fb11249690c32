import { useEffect, useId, useState } from 'react';

import { debounce, drop } from '#/foundation/debounce';
import { atom } from '#/foundation/atom';

type Options = {
  /** How long the user must pause, in ms. */
  delay?: number;
  /** A shorter text searches nothing; an empty one brings the whole list back. */
  minLength?: number;
  /** An emptied field does not wait for the pause. */
  clearsAtOnce?: boolean;
  /** A search that is in force already when the field appears. */
  initialText?: string;
};

export type SearchText = ReturnType<typeof useSearchText>;

/** The text of a searched list. `search` is called once the user pauses; a waiting search ends with its screen. */
export function useSearchText(search: (text: string) => unknown = () => {}, options: Options = {}) {
  const { delay = 1000, minLength = 1, clearsAtOnce = false } = options;
  const [text, keepText] = useState(options.initialText ?? '');
  const purpose = `search ${useId()}`;
  const [latest] = useState(() => atom(search));
  useEffect(() => latest.set(search), [latest, search]);
  useEffect(() => () => drop(purpose), [purpose]);

  function searchFor(next: string, wait: number) {
    drop(purpose);
    if (wait === 0) latest.get()(next);
    else debounce(purpose, () => latest.get()(next), wait);
  }

  return {
    text,

    setText(typed: string) {
      keepText(typed);
      if (typed === '') searchFor('', clearsAtOnce ? 0 : delay);
      else if (typed.length >= minLength) searchFor(typed, delay);
      else drop(purpose);
    },

    /** Spoken or scanned: such a text is complete. A spoken one may come as a number. */
    take(found: string | number) {
      keepText(String(found));
      searchFor(String(found), 0);
    },

    submit: () => searchFor(text, 0),

    clear() {
      keepText('');
      searchFor('', 0);
    },
  };
}
