import { currencyText } from '#/foundation/money';
import { asRecord } from '#/store/read';
import { store } from '#/store/store';

/** An amount in the user's language and the enterprise's currency; totals are rounded to cents. */
export function currencyFormat(value: number, toCents = false): string {
  const info = asRecord(store.getState().signInReducer.loginInfo, 'username');
  return currencyText(value, info?.languageCode || 'en-US', info?.currencyFormat?.currency || 'USD', toCents);
}
