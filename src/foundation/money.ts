/** An amount as the user's language writes it, with the currency's sign and at least two decimals. */
export function currencyText(value: number, locale: string, currency: string, toCents = false): string {
  return formatOf(locale, currency).format(toCents ? roundTo(value, 2) : value);
}

/** Cached: creating a formatter takes longer than formatting hundreds of amounts. */
const formats = new Map<string, Intl.NumberFormat>();

function formatOf(locale: string, currency: string): Intl.NumberFormat {
  const key = `${locale} ${currency}`;
  const known = formats.get(key);
  if (known) return known;
  const options = {
    style: 'currency',
    currency,
    minimumFractionDigits: 2,
    maximumFractionDigits: 10,
  } as const;
  const format = new Intl.NumberFormat(locale, options);
  formats.set(key, format);
  return format;
}

/** Half a cent rounds up, even where the binary value is slightly below it: 1.005 gives 1.01. */
export function roundTo(value: number, decimals: number): number {
  const [digits, exponent = '0'] = String(value).split('e');
  const shifted = Math.round(Number(`${digits}e${Number(exponent) + decimals}`));
  return Number(`${shifted}e-${decimals}`);
}
