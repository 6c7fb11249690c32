/*
 * Turns speech into a search or hands the words to a callback, with `status` deciding what happens
 * next. While it is 'listening' and the screen is in front, an effect keeps the microphone open;
 * final words go to the catalog, the inventory or the callback. Some outcomes lead to a question,
 * whose answer either starts listening again or closes the screen. Leaving the screen ends both
 * the listening and an open question.
 */
import { useEffect, useEffectEvent, useState } from 'react';

import { isTablet } from '#/foundation/device';
import { ask, toast } from '#/foundation/messages';
import { listen } from '#/foundation/platform/speech';
import { isOnline } from '#/store/online';
import { useRequest } from '#/store/useRequest';
import { TextKey, translate } from '#/texts';

import { useConnectionLoss } from '../../useConnectionLoss';
import { useIsInFront } from '../../useIsInFront';
import { openRemoval, openResults, searchCatalog, searchInventory } from '../productSearch';
import { recordRecent } from '../useRecents';

/** Where the words are searched, or the callback that receives them. */
type VoiceTarget = 'catalog' | 'inventory' | ((text: string) => void);

/**
 * 'silence' and 'unavailable' are set only through `onFail` of `listen`. The two that begin with
 * 'below' mean that this screen has opened another one on top.
 */
export type VoiceStatus =
  | 'listening'
  | 'searching'
  | 'silence'
  | 'unavailable'
  | 'notFound'
  | 'failed'
  | 'belowList'
  | 'belowRemoval'
  | 'backFromList';

/** Listens as soon as it is mounted, and only while its screen is in front. */
export function useVoiceSearch(target: VoiceTarget, onClose: () => void) {
  const run = useRequest();
  const isInFront = useIsInFront();
  const [status, setStatus] = useState<VoiceStatus>('listening');
  const [heard, setHeard] = useState('');
  // While results lie on top, a lost connection does not close this screen.
  useConnectionLoss(() => isInFront && onClose());

  function startVoiceSearch() {
    setHeard('');
    setStatus('listening');
  }

  const [wasInFront, setWasInFront] = useState(isInFront);
  // Set during rendering, so React renders again before any effect runs and the microphone never
  // sees the old status. Updating `wasInFront` first keeps this from repeating. Coming back from
  // results leads to a question, coming back from a removal to listening; other statuses stay,
  // such as 'notFound'.
  if (isInFront !== wasInFront) {
    setWasInFront(isInFront);
    if (isInFront && (status === 'belowList' || status === 'belowRemoval')) {
      setHeard('');
      setStatus(status === 'belowList' ? 'backFromList' : 'listening');
    }
  }

  function fail(reason: TextKey) {
    toast.error(translate(reason));
    setStatus('failed');
  }

  async function findInCatalog(text: string) {
    // Comes before the connection check, so the words are on the screen even if the search is
    // refused.
    setHeard(text);
    if (!isOnline()) return fail('noInternet');
    setStatus('searching');
    const hits = await run('search', searchCatalog(text, { by: 'words' }));
    if (hits === null) return;
    if (hits === 'failed') return fail('somethingWentWrong');
    if (hits.content.length === 0) return setStatus('notFound');
    // Not awaited: it never rejects, and the results need not wait for the database.
    void recordRecent('voice', text, hits);
    // Must be set before the results open, because the return to this screen is recognized by it.
    setStatus('belowList');
    openResults({ searchedText: text });
  }

  // Unlike the catalog search it checks no connection and remembers nothing; the found rows are
  // handed on to the next screen.
  async function findInInventory(text: string) {
    setHeard(text);
    setStatus('searching');
    const rows = await run('search', searchInventory(text));
    if (rows === null) return;
    if (rows.length === 0) return setStatus('notFound');
    setStatus('belowRemoval');
    openRemoval(rows, text);
  }

  // Reads the current `target` without restarting the microphone. Interim words are only shown.
  // Except for the catalog, digits are joined: "12 34 5" becomes "12345", while "7 up" keeps its
  // gap.
  const hear = useEffectEvent((text: string, isFinal: boolean) => {
    if (!isFinal) setHeard(text);
    else if (target === 'catalog') void findInCatalog(text);
    else if (target === 'inventory') void findInInventory(withoutGaps(text));
    else target(withoutGaps(text));
  });
  const listens = isInFront && status === 'listening';
  // Depends on one boolean, so interim words do not reopen the microphone. What `listen` returns
  // is the cleanup.
  useEffect(() => {
    if (listens) return listen({ onHeard: (...said) => hear(...said), onFail: setStatus });
  }, [listens]);

  const question = isInFront ? questionOf(status, target) : null;
  const takeAnswer = useEffectEvent((answer: 'stop' | 'again') =>
    answer === 'again' ? startVoiceSearch() : onClose(),
  );
  // Compares questions by identity, which works because they are constants; an object built on
  // each render would close and reopen the dialog.
  useEffect(() => {
    if (!question) return;
    const asking = new AbortController();
    void ask(wordsOf(question), asking.signal).then((answer) => takeAnswer(answer));
    return () => asking.abort();
  }, [question]);

  return {
    status,
    heard,
    startVoiceSearch,
    /** Searches the catalog, also while dictating. */
    repeat: (text: string) => void findInCatalog(text),
    offersRecents: isTablet && target !== 'inventory',
    close: onClose,
  };
}
export type VoiceSearch = ReturnType<typeof useVoiceSearch>;

/** Digits are heard in groups, but a number is searched as one. */
const withoutGaps = (text: string) => (/^[\d\s]+$/.test(text) ? text.replace(/\s/g, '') : text);

const questions = {
  silence: { title: 'Alert', message: 'noSpeechDetected', stop: 'No', again: 'Yes', inCapitals: true },
  notFound: { title: 'error', message: 'noProductsAvailable', stop: 'Cancel', again: 'Ok', inCapitals: true },
  backFromList: {
    title: 'Alert',
    message: 'doYouWantToSearchAgain',
    stop: 'No',
    again: 'Yes',
    inCapitals: false,
  },
} as const;
type Question = (typeof questions)[keyof typeof questions];

/** Where a phone asks, a tablet shows its message and the microphone. */
function questionOf(status: VoiceStatus, target: VoiceTarget): Question | null {
  // Stands before the tablet check, so this question is asked on every device. A miss in the
  // inventory asks nothing, even on a phone.
  if (status === 'backFromList') return questions.backFromList;
  if (isTablet) return null;
  if (status === 'silence') return questions.silence;
  return status === 'notFound' && target === 'catalog' ? questions.notFound : null;
}

/**
 * The keys of `buttons` are the answers that `takeAnswer` receives.
 */
function wordsOf({ title, message, stop, again, inCapitals }: Question) {
  const button = (key: TextKey) => (inCapitals ? translate(key).toUpperCase() : translate(key));
  return {
    title: translate(title),
    message: translate(message),
    buttons: { stop: button(stop), again: button(again) },
  };
}
