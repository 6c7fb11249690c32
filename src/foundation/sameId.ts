type Id = number | string | null | undefined;

/** The service writes an id as a number in one reply and as a text in another. */
export const sameId = (one: Id, other: Id) => String(one ?? '') === String(other ?? '');
