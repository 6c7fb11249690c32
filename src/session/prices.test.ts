import { saveLoginInfo } from '#/store/signInActions';
import { store } from '#/store/store';

import { currencyFormat } from './prices';

test('prices are in dollars until the login info names language and currency', () => {
  expect(currencyFormat(1234.5)).toBe('$1,234.50');
  expect(currencyFormat(0.12345)).toBe('$0.12345');
  expect(currencyFormat(0.12345, true)).toBe('$0.12');
  const info = { username: 'ana', fullName: 'Ana', enterpriseCode: 'E', unitId: 7 };
  store.dispatch(saveLoginInfo({ ...info, languageCode: 'fr-CA', currencyFormat: { currency: 'CAD' } }));
  expect(currencyFormat(1234.5).replace(/\s/g, ' ')).toBe('1 234,50 $');
});
