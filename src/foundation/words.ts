/** Every word gets a capital first letter and small ones after it; runs of blanks survive. */
export const convertToTitleCase = (text: string) =>
  text
    .split(' ')
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase())
    .join(' ');

/** Puts the values in place of "{0}", "{1}" and "{2}", each in its first place. Values are plain text, never patterns. */
export const fill = (text: string, ...values: readonly (string | number)[]) =>
  values.reduce<string>((filled, value, index) => filled.replace(`{${index}}`, () => String(value)), text);

/** For a word that begins with a capital in its own place, and now stands inside a line. */
export const insideLine = (text: string) => text.charAt(0).toLowerCase() + text.slice(1);

/**
 * For what must be found by its letters. An iPhone writes ’ for ' and ” for ", also in a field that corrects nothing, and
 * no search would find "Chef's".
 */
export const withPlainQuotes = (typed: string) => typed.replace(/[‘’]/g, "'").replace(/[“”]/g, '"');

/** A longer text ends after so many characters, with "...". */
export const trimText = (text: string, limit = 20) =>
  text.length > limit ? `${text.slice(0, limit)}...` : text;
