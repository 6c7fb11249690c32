import path from 'node:path';

import english from '../../src/texts/en-US.json';
import french from '../../src/texts/fr-CA.json';
import { labelTable } from '../../src/texts/labelTable';
import { App, Form, test } from '../app';
import { expectUsable } from '../usable';

// Every screen and dialog is visited on a phone, on a tablet, and on a small phone in French. With SHOTS naming a folder,
// each stop leaves a picture there.

export type Tour = {
  app: App;
  form: Form;
  isTablet: boolean;
  language: string;
  /** Matches the whole text of a key in the tour's language, in any case and with any values. */
  text: (key: keyof typeof english) => RegExp;
  /** The same anywhere in a longer name. */
  containing: (key: keyof typeof english) => RegExp;
  /** The name of a control that is drawn as a picture. */
  label: (name: keyof typeof labelTable) => string;
  /** Checks what is on the screen now. Wait for its content first. */
  stop: (name: string) => Promise<void>;
};

const rounds = [
  { form: 'phone', language: 'en-US', texts: english, column: 0 },
  { form: 'tablet', language: 'en-US', texts: english, column: 0 },
  { form: 'small phone', language: 'fr-CA', texts: french, column: 1 },
] as const;

export function tour(title: string, visit: (tour: Tour) => Promise<void>, only?: 'phones' | 'tablet'): void {
  for (const { form, language, texts, column } of rounds) {
    const isTablet = form === 'tablet';
    if (only && isTablet !== (only === 'tablet')) continue;
    test.describe(() => {
      test.use({ language });
      test(`${title} (${form}, ${language})`, ({ app }) => {
        test.slow();
        return visit({
          app,
          form,
          isTablet,
          language,
          text: (key) => new RegExp(`^\\s*${patternOf(texts[key])}\\s*$`, 'i'),
          containing: (key) => new RegExp(patternOf(texts[key]), 'i'),
          label: (name) => labelTable[name][column],
          stop: (name) => test.step(name, () => stop(app, path.join(form, `${title}, ${name}.png`))),
        });
      });
    });
  }
}

async function stop(app: App, picture: string): Promise<void> {
  await expectUsable(app);
  if (process.env.SHOTS) await app.page.screenshot({ path: path.join(process.env.SHOTS, picture) });
}

function patternOf(text: string): string {
  const literal = (piece: string) => piece.replace(/[.*+?^${}()|[\]\\]/g, '\\$&').replace(/\s+/g, '\\s+');
  return text
    .trim()
    .split(/\{\d\}/)
    .map(literal)
    .join('.*');
}
