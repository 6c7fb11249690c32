import type { App } from './app';

/**
 * What the recognizer hears at each start; the last is repeated. An empty text is silence, and null a browser without a
 * recognizer.
 */
export const hears = (app: App, ...phrases: (string | null)[]) =>
  app.page.addInitScript((left) => {
    class Recognizer extends EventTarget {
      start() {
        const said = left.length > 1 ? left.shift() : left[0];
        const results = [Object.assign([{ transcript: said, confidence: 1 }], { isFinal: true })];
        const heard = Object.assign(new Event('result'), { resultIndex: 0, results });
        setTimeout(() => this.dispatchEvent(said ? heard : new Event('end')), 50);
      }
      abort() {}
    }
    const offered = left[0] === null ? undefined : Recognizer;
    Object.assign(window, { SpeechRecognition: offered, webkitSpeechRecognition: offered });
  }, phrases);
