import { AppState } from 'react-native';

import { os } from '../device';

type Listener = {
  /** What was understood so far; the last one is final. */
  onHeard: (text: string, isFinal: boolean) => void;
  /** Nobody spoke; or there is no recognizer, no microphone or no permission. */
  onFail: (reason: 'silence' | 'unavailable') => void;
};

const patience = 4000;
const unheard = new Set(['no-speech', 'speech-timeout']);

export const loadRecognizer = () => import('expo-speech-recognition');

/** Listens for one phrase, always in US English, and returns a function that stops. */
export function listen({ onHeard, onFail }: Listener): () => void {
  let over = false;
  const endings: (() => void)[] = [];
  function finish() {
    over = true;
    endings.splice(0).forEach((end) => end());
  }
  function fail(reason: 'silence' | 'unavailable') {
    if (over) return;
    finish();
    onFail(reason);
  }

  async function start() {
    const { ExpoSpeechRecognitionModule: recognizer } = await loadRecognizer();
    // A browser asks for the permission by itself.
    const allowed = os === 'web' || (await recognizer.requestPermissionsAsync()).granted;
    if (over) return;
    if (!allowed || !recognizer.isRecognitionAvailable()) return fail('unavailable');

    let heard = '';
    let timer: ReturnType<typeof setTimeout> | undefined;
    function countSilence() {
      clearTimeout(timer);
      if (!heard) timer = setTimeout(() => fail('silence'), patience);
    }
    function hear(text: string, isFinal: boolean) {
      if (over || text === '') return;
      heard = text;
      clearTimeout(timer);
      if (isFinal) finish();
      onHeard(text, isFinal);
    }
    if (os !== 'web') countSilence(); // a browser starts only once its permission prompt has been answered
    const listeners = [
      recognizer.addListener('start', countSilence),
      recognizer.addListener('result', ({ results, isFinal }) => hear(results[0]?.transcript ?? '', isFinal)),
      recognizer.addListener('error', ({ error }) => fail(unheard.has(error) ? 'silence' : 'unavailable')),
      // Some recognizers end without a final result.
      recognizer.addListener('end', () => (heard ? hear(heard, true) : fail('silence'))),
      // Not before the permission is given: on Android the permission prompt puts the app in the background.
      AppState.addEventListener('change', (state) => state === 'background' && fail('silence')),
    ];
    endings.push(
      () => clearTimeout(timer),
      () => listeners.forEach((listener) => listener.remove()),
      () => recognizer.abort(),
    );
    recognizer.start({ lang: 'en-US', interimResults: true });
  }

  start().catch(() => fail('unavailable'));
  return finish;
}
