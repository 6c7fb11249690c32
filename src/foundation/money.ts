/** An amount as the user's language writes it, with the currency's sign and at least two decimals. */
export function currencyText(value: number, locale: string, currency: string, toCents = false): string {
  const amount = toCents ? roundTo(value, 2) : value;
  return new Intl.NumberFormat(locale, {
    style: 'currency',
    currency,
    minimumFractionDigits: 2,
    maximumFractionDigits: 10,
  }).format(amount);
}

/** Half a cent goes up, also where the binary value lies a hair below it: 1.005 gives 1.01. */
export function roundTo(value: number, decimals: number): number {
  const [digits, exponent = '0'] = String(value).split('e');
  const shifted = Math.round(Number(`${digits}e${Number(exponent) + decimals}`));
  return Number(`${shifted}e-${decimals}`);
}
