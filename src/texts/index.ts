import { I18nManager } from 'react-native';

import { locale, os } from '#/foundation/device';
import { atom, useAtom } from '#/foundation/atom';
import { convertToTitleCase } from '#/foundation/words';

import clients from './clients.json';
import english from './en-US.json';

// One complete table is in force at a time: the language's own, with the client enterprise's wordings laid over it.
// Keys are spelled as everywhere in the system; they may hold blanks, dots and signs.

export type TextKey = keyof typeof english;
export type Edition = keyof typeof clients.editions;
type Texts = Readonly<Record<string, string>>;

// Loaded when an edition of the language is first applied.
const bases: Record<string, () => Texts> = {
  'en-US': () => english,
  'fr-CA': () => require('./fr-CA.json') as Texts,
  'es-MX': () => require('./es-MX.json') as Texts,
};

export const translationKeys = Object.keys(clients.editions) as Edition[];

const isEdition = (key: unknown): key is Edition => translationKeys.some((known) => known === key);

const edition = atom<Edition>('en-US');
let texts: Texts = english;

/** The edition in force. A screen that stays while it changes must be re-rendered. */
export const useEdition = () => useAtom(edition);
export const currentEdition = (): Edition => edition.get();

/** Without an edition, the one of the device's language. */
export function setI18nConfig(
  config: { languageTag: string; isRTL: boolean } = { languageTag: deviceEdition(), isRTL: false },
): void {
  const next = isEdition(config.languageTag) ? config.languageTag : 'en-US';
  const table = clients.editions[next] as keyof typeof clients.bases;
  const changes: Partial<Record<string, Texts>> = clients.tables;
  texts = { ...bases[clients.bases[table]]!(), ...changes[table] };
  I18nManager.forceRTL(config.isRTL);
  if (os === 'web') document.documentElement.lang = clients.bases[table]; // for the voice of a screen reader
  edition.set(next);
}

const deviceEdition = () => Object.keys(bases).find((tag) => tag.startsWith(locale.slice(0, 3))) ?? 'en-US';

/** The text of a key. Values for "{0}" and its like are put in by `fill`. */
export const translate = (key: TextKey): string => texts[key] ?? key;

/** The text of a key in title case. */
export const titled = (key: TextKey): string => convertToTitleCase(translate(key));

/** With one colon at its end, whether or not the text brings its own. */
export const labelOf = (key: TextKey): string => `${translate(key).replaceAll(':', '')}:`;

/** The edition of a login info, and the language code that goes with it. */
export function editionFor(info: { localizationKey?: string | null; languageCode?: string | null }): {
  edition: Edition;
  languageCode: string | null;
} {
  if (isEdition(info.localizationKey))
    return { edition: info.localizationKey, languageCode: info.languageCode ?? null };
  if (info.languageCode === 'fr-CA') return { edition: 'fr-CA', languageCode: 'fr-CA' };
  return { edition: 'en-US', languageCode: 'en' };
}
