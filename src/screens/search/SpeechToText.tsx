import { RouteProp, StackActions, useNavigation, useRoute } from '@react-navigation/native';

import type { StackParams } from '#/components/navigation';
import { useVoiceSearch } from '#/components/search/voice/useVoiceSearch';
import { VoiceView } from '#/components/search/voice/VoiceView';
import { useGoBack } from '#/components/useGoBack';

/** Searches for what is said: in the catalog, in the inventory on the device, or among an order line's replacements. */
export function SpeechToText() {
  const screen = useNavigation();
  const { params } = useRoute<RouteProp<StackParams, 'SpeechToText'>>();
  const { searchLocalDb, moveToReplaceProducts, ...handedOn } = params ?? {};
  const findReplacement = (searchedText: string) =>
    screen.dispatch(StackActions.replace('OaReplaceProducts', { ...handedOn, searchedText }));
  const target = searchLocalDb ? 'inventory' : moveToReplaceProducts ? findReplacement : 'catalog';
  const voice = useVoiceSearch(target, useGoBack());
  return <VoiceView voice={voice} />;
}
