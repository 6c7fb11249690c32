import { locale } from '#/foundation/device';
import { ask } from '#/foundation/messages';
import { translate } from '#/texts';

// One tab of a browser can hold the database. A second one waits for it and says so; with an empty inventory it would
// look as if the counts were gone.

const openElsewhere = {
  en: 'The app is open in another tab. Close it there to continue here.',
  fr: 'L’application est ouverte dans un autre onglet. Fermez-la là-bas pour continuer ici.',
  es: 'La aplicación está abierta en otra pestaña. Ciérrela allí para continuar aquí.',
};

let ours: Promise<void> | null = null;

/** Resolves when the database is this tab's, which it stays until the tab is closed. */
export const databaseIsOurs = (): Promise<void> =>
  (ours ??= new Promise((resolve) => {
    const waiting = setTimeout(sayWhy, 1000);
    void navigator.locks.request('UserDatabase.db', () => {
      clearTimeout(waiting);
      resolve();
      return new Promise<never>(() => undefined);
    });
  }));

function sayWhy() {
  const language = locale.startsWith('fr') ? 'fr' : locale.startsWith('es') ? 'es' : 'en';
  void ask({ title: translate('Alert'), message: openElsewhere[language], buttons: { ok: translate('Ok') } });
}
