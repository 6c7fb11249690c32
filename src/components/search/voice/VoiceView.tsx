/*
 * Draws the voice screen from the `voice` object alone and keeps no state of its own. The message
 * and the picture below it are both chosen from `status` and `heard`, so they change together.
 * Presses go back through `voice`: closing, listening again, or repeating an earlier search, which
 * is offered only after a miss.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { isTablet } from '#/foundation/device';
import { colors, heightScale, normalize, textRegular } from '#/foundation/theme';
import { fill } from '#/foundation/words';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { IconButton } from '../../controls/IconButton';
import { Quoted } from '../Quoted';
import { RecentPanel } from '../RecentList';
import { Dots, RunningBar, Waves } from './activity';
import type { VoiceSearch, VoiceStatus } from './useVoiceSearch';

/**
 * After these the microphone returns. 'unavailable' is left out because it shows the microphone
 * without the earlier searches.
 */
const misses: readonly VoiceStatus[] = ['silence', 'notFound', 'failed'];

/** What dictation and the voice search show. */
export function VoiceView({ voice }: { voice: VoiceSearch }) {
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.page, { paddingTop: top }]}>
      <View style={styles.head}>
        <IconButton picture="Close" name={a11yLabel('close')} onPress={voice.close} />
      </View>
      <Text role="status" style={styles.message}>
        {messageOf(voice)}
      </Text>
      <View style={styles.middle}>
        <Activity voice={voice} />
      </View>
      {voice.offersRecents && misses.includes(voice.status) && (
        <RecentPanel kind="voice" onPick={voice.repeat} />
      )}
    </View>
  );
}

/**
 * The order matters: the first two cases have a text of their own even when nothing was heard, and
 * only then does an empty `heard` ask the user to speak. What remains shows the words in quotes,
 * also after a failure.
 */
function messageOf({ status, heard }: VoiceSearch) {
  if (status === 'unavailable') return a11yLabel('noVoiceSearch');
  if (status === 'silence') return translate('couldNotHear');
  if (status === 'notFound') return fill(translate('noVoiceSearchFound'), `"${heard}"`);
  if (heard === '') return translate('tellMeMessage');
  if (status !== 'searching') return `"${heard}"`;
  return (
    <>
      {translate('SearchingFor')}
      <Quoted text={heard} />
    </>
  );
}

/**
 * Dots stand for listening before the first word, and also for the statuses around an opened list.
 * The microphone is left for the misses and 'unavailable'; pressing it empties `heard` and listens
 * again.
 */
function Activity({ voice: { status, heard, startVoiceSearch } }: { voice: VoiceSearch }) {
  if (status === 'searching') return <RunningBar />;
  if (status === 'listening' && heard !== '') return <Waves heard={heard} />;
  if (status !== 'unavailable' && !misses.includes(status)) return <Dots />;
  return (
    <IconButton
      picture="Mic"
      name={a11yLabel('voiceSearch')}
      size={28}
      color={colors.white}
      onPress={startVoiceSearch}
      style={styles.mic}
    />
  );
}

/**
 * The microphone's radius is half its side, 36 of 72, which makes it round. `middle` takes the
 * free height but keeps at least 88, so the button still fits above the earlier searches.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  head: { flexDirection: 'row', padding: normalize(4) },
  message: {
    alignSelf: 'center',
    maxWidth: normalize(550),
    paddingHorizontal: 32,
    paddingTop: heightScale(24),
    textAlign: 'center',
    ...textRegular(isTablet ? 24 : 20),
  },
  middle: { flex: 1, minHeight: normalize(88), alignItems: 'center', justifyContent: 'center' },
  mic: {
    width: normalize(72),
    height: normalize(72),
    borderRadius: normalize(36),
    backgroundColor: colors.buttonBgColor,
  },
});
