import { StyleSheet } from 'react-native';

import { translate } from '#/texts';

import { Overlay } from '../layers/Overlay';
import { useOnHomeShown } from '../useOnHomeShown';
import { useVoiceSearch } from './voice/useVoiceSearch';
import { VoiceView } from './voice/VoiceView';

type DictationProps = { onText: (text: string) => void; onClose: () => void };

/** Listens as soon as it is mounted, and hands over what was said. */
export function Dictation({ onText, onClose }: DictationProps) {
  const voice = useVoiceSearch(onText, onClose);
  useOnHomeShown(onClose);
  return (
    <Overlay name={translate('VoiceSearch')} onClose={onClose} style={styles.whole}>
      <VoiceView voice={voice} />
    </Overlay>
  );
}

const styles = StyleSheet.create({ whole: { alignItems: 'stretch', justifyContent: 'flex-start' } });
