import { TextKey, translate } from '#/texts';

/** With one colon at its end, whether or not the text brings its own. */
export const labelOf = (key: TextKey) => `${translate(key).replaceAll(':', '')}:`;
