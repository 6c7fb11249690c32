import type { App } from './app';

/** Every start of the recognizer hears this; null is a browser without one. */
export const hears = (app: App, words: string | null) =>
  app.page.addInitScript((said) => {
    class Recognizer extends EventTarget {
      start() {
        const results = [Object.assign([{ transcript: said, confidence: 1 }], { isFinal: true })];
        const heard = Object.assign(new Event('result'), { resultIndex: 0, results });
        setTimeout(() => this.dispatchEvent(heard), 50);
      }
      abort() {}
    }
    const offered = said === null ? undefined : Recognizer;
    Object.assign(window, { SpeechRecognition: offered, webkitSpeechRecognition: offered });
  }, words);
