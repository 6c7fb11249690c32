import { currentEdition } from './index';
import { labelTable } from './labelTable';

type LabelName = keyof typeof labelTable;

/** The name in the language of the edition in force. */
export function a11yLabel(name: LabelName): string {
  const [english, french, spanish] = labelTable[name];
  const edition = currentEdition();
  if (edition.includes('fr-')) return french;
  return edition.includes('es-') ? spanish : english;
}
