import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { ask } from '#/foundation/messages';
import { listen } from '#/foundation/speech';
import { colors, FONT_FAMILY, heightScale, normalize, textSize } from '#/foundation/theme';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { DecorativeImage } from '../controls/DecorativeImage';
import { IconButton } from '../controls/IconButton';
import { Overlay } from '../layers/Overlay';
import { useConnectionLoss } from '../useConnectionLoss';

type DictationProps = { onText: (text: string) => void; onClose: () => void };

/** Listens as soon as it is drawn, and hands over what was said. */
export function Dictation({ onText, onClose }: DictationProps) {
  const [state, setState] = useState<'listening' | 'silence' | 'unavailable'>('listening');
  const [heard, setHeard] = useState('');
  const { top } = useSafeAreaInsets();
  useConnectionLoss(onClose);

  function listenAgain() {
    setHeard('');
    setState('listening');
  }
  const hear = useEffectEvent((text: string, isFinal: boolean) => {
    if (isFinal) onText(withoutGaps(text));
    else setHeard(text);
  });
  const fail = useEffectEvent(async (reason: 'silence' | 'unavailable') => {
    setState(reason);
    if (reason === 'unavailable' || isTablet) return;
    const buttons = { no: translate('No').toUpperCase(), yes: translate('Yes').toUpperCase() };
    const message = translate('noSpeechDetected');
    const again = await ask({ title: translate('Alert'), message, buttons });
    if (again === 'yes') listenAgain();
    else onClose();
  });
  useEffect(() => {
    if (state !== 'listening') return;
    return listen({ onHeard: (...said) => hear(...said), onFail: (reason) => void fail(reason) });
  }, [state]);

  return (
    <Overlay name={translate('VoiceSearch')} onClose={onClose} style={styles.whole}>
      <View style={[styles.page, { paddingTop: top }]}>
        <View style={styles.head}>
          <IconButton picture="Close" name={a11yLabel('close')} onPress={onClose} />
        </View>
        <Text role="status" style={styles.message}>
          {state === 'unavailable'
            ? a11yLabel('noVoiceSearch')
            : state === 'silence'
              ? translate('couldNotHear')
              : heard
                ? `"${heard}"`
                : translate('tellMeMessage')}
        </Text>
        <View style={styles.middle}>
          {state === 'listening' ? (
            <DecorativeImage
              source={images.AnimationInamgeOne}
              style={[styles.waves, !heard && styles.still]}
            />
          ) : (
            <IconButton
              picture="Mic"
              name={a11yLabel('voiceSearch')}
              size={28}
              color={colors.white}
              onPress={listenAgain}
              style={styles.mic}
            />
          )}
        </View>
      </View>
    </Overlay>
  );
}

/** Digits are heard in groups, but a number is searched as one. */
const withoutGaps = (text: string) => (/^[\d\s]+$/.test(text) ? text.replace(/\s/g, '') : text);

const styles = StyleSheet.create({
  whole: { alignItems: 'stretch', justifyContent: 'flex-start' },
  page: { flex: 1, backgroundColor: colors.white },
  head: { flexDirection: 'row', padding: normalize(4) },
  message: {
    alignSelf: 'center',
    maxWidth: normalize(550),
    paddingHorizontal: 32,
    paddingTop: heightScale(24),
    textAlign: 'center',
    color: colors.blackShade,
    fontFamily: FONT_FAMILY.LatoRegular,
    fontSize: textSize(isTablet ? 24 : 20),
  },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  waves: { width: '100%', maxWidth: 550, height: heightScale(155), resizeMode: 'contain' },
  still: { height: heightScale(30) },
  mic: {
    width: normalize(72),
    height: normalize(72),
    borderRadius: normalize(36),
    backgroundColor: colors.buttonBgColor,
  },
});
