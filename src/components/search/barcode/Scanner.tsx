import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, Vibration, View } from 'react-native';

import { isTablet } from '#/foundation/device';
import { colors, heightScale, normalize, textRegular, widthScale } from '#/foundation/theme';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { AlertText } from '../../controls/AlertText';
import { Button } from '../../controls/Button';
import { IconButton } from '../../controls/IconButton';
import { BarcodePage } from './BarcodePage';

type ScannerProps = {
  /** The parent is busy with a code. When the pause ends, the next one is read. */
  paused?: boolean;
  isError?: boolean;
  /** Makes room for the open list of recent codes. */
  isRaised?: boolean;
  setSearch: (code: string) => void;
  /** Called with false when the user dismisses it. */
  toggleScanner: (show: false) => void;
  onPressKeyboard: () => void;
};

type Camera = typeof import('./BarcodeCamera').BarcodeCamera;

export const loadCamera = () => import('./BarcodeCamera');

/** Reads one barcode at a time. Where there is no camera, it offers to type the code. */
export function Scanner(props: ScannerProps) {
  const { paused = false, isError, isRaised, setSearch, toggleScanner, onPressKeyboard } = props;
  const [camera, setCamera] = useState<{ View: Camera } | 'missing' | null>(null);
  const [torchActive, setTorchActive] = useState(false);
  const [isUnusable, setUnusable] = useState(false);
  useEffect(() => {
    loadCamera().then(
      ({ BarcodeCamera }) => setCamera({ View: BarcodeCamera }),
      () => setCamera('missing'),
    );
  }, []);

  // A ref, because a camera reports the same code many times before the next render.
  const hasRead = useRef(false);
  useEffect(() => {
    hasRead.current = paused;
  }, [paused]);

  function take(code: string) {
    if (hasRead.current) return;
    Vibration.vibrate();
    setUnusable(!code);
    if (!code) return;
    hasRead.current = true;
    setSearch(code);
  }

  const isMissing = camera === 'missing';
  return (
    <BarcodePage
      dark
      title={isMissing ? undefined : translate('barcdeScanMessage')}
      gap={isRaised ? 0 : isTablet ? 76 : 16}
      onClose={() => toggleScanner(false)}
      tools={
        <>
          <IconButton
            picture="Keyboard"
            name={translate('BarcodeEnterMessage')}
            color={colors.white}
            onPress={onPressKeyboard}
          />
          <IconButton
            picture={torchActive ? 'FlashOn' : 'FlashOff'}
            name={a11yLabel(torchActive ? 'lightOff' : 'lightOn')}
            color={colors.white}
            onPress={() => setTorchActive(!torchActive)}
          />
        </>
      }
    >
      {!isMissing && <Text style={styles.text}>{translate('ScanningWillStartAutomatically')}</Text>}
      <View style={[styles.window, isMissing ? styles.noCamera : styles.picture]}>
        {isMissing ? (
          <>
            <AlertText style={styles.text}>{translate('accessToCameraNeeded')}</AlertText>
            <Button buttonText={translate('BarcodeEnterMessage')} onButtonPress={onPressKeyboard} />
          </>
        ) : (
          camera && (
            <camera.View
              light={torchActive}
              paused={paused}
              onCode={take}
              onMissing={() => setCamera('missing')}
              onBackground={() => setTorchActive(false)}
            />
          )
        )}
      </View>
      {(isError || isUnusable) && (
        <AlertText style={styles.text}>{translate('invalidBarcodeTryAgain')}</AlertText>
      )}
    </BarcodePage>
  );
}

const styles = StyleSheet.create({
  text: {
    paddingHorizontal: 16,
    paddingVertical: 8,
    textAlign: 'center',
    ...textRegular(isTablet ? 18 : 14, colors.white),
  },
  window: {
    alignSelf: 'center',
    width: isTablet ? widthScale(530) : '100%',
    maxWidth: '92%',
    marginTop: heightScale(12),
    borderRadius: normalize(8),
  },
  picture: {
    height: heightScale(isTablet ? 275 : 180),
    borderWidth: 2,
    borderColor: colors.white,
    overflow: 'hidden',
  },
  noCamera: {
    minHeight: heightScale(isTablet ? 275 : 180),
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    padding: 16,
    borderWidth: 1,
    borderColor: colors.grayScale2,
  },
});
