// Searching and sorting a list that the device holds as a whole.

/** From the fourth character on: the rows whose name holds the text, in any case, and those that `also` fit. */
export function filterByName<Given>(
  rows: readonly Given[],
  text: string,
  nameOf: (row: Given) => string | null | undefined,
  also?: (row: Given) => boolean | undefined,
): readonly Given[] {
  if (text.length < 4) return rows;
  const words = text.toLowerCase();
  return rows.filter((row) => nameOf(row)?.toLowerCase().includes(words) || also?.(row));
}

type Line = { productDescription?: string | null; sku?: string | null };

/** By the description, or by the SKU exactly as typed. */
export const filterLines = <Given extends Line>(lines: readonly Given[], text: string) =>
  filterByName(
    lines,
    text,
    ({ productDescription }) => productDescription,
    ({ sku }) => sku?.includes(text),
  );

/** A sorted copy: numbers by value, texts by character code in any case, lines without either last. */
export function sortLines<Given>(lines: readonly Given[], field: keyof Given): Given[] {
  const keyed = lines.map((line) => ({ line, key: keyOf(line[field]) }));
  return keyed.sort((one, other) => compare(one.key, other.key)).map(({ line }) => line);
}

type Key = string | number | null;

const keyOf = (value: unknown): Key =>
  typeof value === 'number' ? value : typeof value === 'string' && value !== '' ? value.toUpperCase() : null;

function compare(one: Key, other: Key): number {
  if (one === other) return 0;
  if (one === null || other === null) return one === null ? 1 : -1;
  return one < other ? -1 : 1;
}

type SortableLine = { brand?: string | null; productDescription?: string | null };

/** By the ids of `SortPopUp`: 2 by brand, 3 by description; any other keeps the service's order. */
export const inSortOrder = <Given extends SortableLine>(lines: readonly Given[], id: number) =>
  id === 2 || id === 3 ? sortLines(lines, id === 2 ? 'brand' : 'productDescription') : lines;
