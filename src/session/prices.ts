import { currencyText } from '#/foundation/money';
import { loginInfoOf } from '#/store/signedIn';

/** An amount in the user's language and the enterprise's currency; totals are rounded to cents. None is empty. */
export function currencyFormat(value: number | null | undefined, toCents = false): string {
  if (value == null) return '';
  const info = loginInfoOf();
  return currencyText(value, info?.languageCode || 'en-US', info?.currencyFormat?.currency || 'USD', toCents);
}
