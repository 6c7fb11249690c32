import { setDateLanguage } from '#/foundation/day';
import { getItem, storeItem } from '#/foundation/storage';
import { cahngeLanguage } from '#/store/signInActions';
import { store } from '#/store/store';
import { editionFor, setI18nConfig } from '#/texts';

type Language = { localizationKey?: string | null; languageCode?: string | null };

/**
 * Puts the login info's language in force, for texts and dates, now and at the next start. Only before the homes open:
 * they look their texts up once.
 */
export function applyLoginInfo(info: Language): void {
  const { edition, languageCode } = editionFor(info);
  setI18nConfig({ languageTag: edition, isRTL: false });
  setDateLanguage(info.languageCode);
  store.dispatch(cahngeLanguage(edition));
  void storeItem('selectedLanguage', edition);
  if (languageCode) void storeItem('languageCode', languageCode);
}

/** What an earlier run of the app left behind, before the service has said anything. */
export async function applyStoredLanguage(): Promise<void> {
  const [languageCode, edition] = await Promise.all([getItem('languageCode'), getItem('selectedLanguage')]);
  setDateLanguage(languageCode);
  setI18nConfig({ languageTag: edition ?? 'en-US', isRTL: false });
}
