// A path down a tree, kept as a list of levels: the last one is on the screen. Every step gives a new list.

export const push = <Level>(levels: readonly Level[], level: Level): Level[] => [...levels, level];

/** Without the last level; an empty list stays empty. */
export const pop = <Level>(levels: readonly Level[]): Level[] => levels.slice(0, -1);

/** In an empty list the level becomes the only one. */
export const replaceLast = <Level>(levels: readonly Level[], level: Level): Level[] => [
  ...pop(levels),
  level,
];

/** An index that names no level changes nothing. */
export const replaceAt = <Level>(levels: readonly Level[], index: number, level: Level): Level[] =>
  levels.map((now, at) => (at === index ? level : now));
