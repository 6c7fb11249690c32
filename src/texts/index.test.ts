import { editionFor, setI18nConfig, translate } from './index';

test.each([
  ['an edition of the app', { localizationKey: 'TRM_fr-CA', languageCode: 'fr-CA' }, 'TRM_fr-CA', 'fr-CA'],
  ['an edition without a language code', { localizationKey: 'es-MX' }, 'es-MX', null],
  ['none, and French', { localizationKey: null, languageCode: 'fr-CA' }, 'fr-CA', 'fr-CA'],
  ['an unknown one, and French', { localizationKey: 'NEW_fr-CA', languageCode: 'fr-CA' }, 'fr-CA', 'fr-CA'],
  ['none, and Spanish', { languageCode: 'es-MX' }, 'en-US', 'en'],
  ['nothing', {}, 'en-US', 'en'],
])('the login info names %s', (_name, info, edition, languageCode) => {
  expect(editionFor(info)).toEqual({ edition, languageCode });
});

test('an edition takes the place of the former one; an unknown one is English', () => {
  const shown = ['ZPL_fr-CA', 'es-MX', 'NEW_fr-CA'].map((languageTag) => {
    setI18nConfig({ languageTag, isRTL: false });
    return translate('Cancel');
  });
  expect(shown).toEqual(['Annuler', 'Cancelar', 'Cancel']);
});
