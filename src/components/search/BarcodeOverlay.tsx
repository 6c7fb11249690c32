import { ReactNode, useEffect, useState } from 'react';
import { StyleSheet, Text, Vibration, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { isTablet } from '#/foundation/device';
import { colors, FONT_FAMILY, heightScale, normalize, textSize, widthScale } from '#/foundation/theme';
import { whenOnline } from '#/session/rights';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { AlertText } from '../controls/AlertText';
import { Button } from '../controls/Button';
import { FieldScrollView } from '../fields/FieldScrollView';
import { TextField } from '../fields/TextField';
import { IconButton } from '../controls/IconButton';
import { Overlay } from '../layers/Overlay';
import { useConnectionLoss } from '../useConnectionLoss';

type Options = {
  onCode: (code: string, source: 'camera' | 'typedCode') => void;
  /** The overlay was closed without a code. */
  onClose?: () => void;
  /** The camera is open from the start. */
  startsOpen?: boolean;
  /** Refuses to open, and closes, without a connection. */
  internetCheck?: boolean;
  /** Below the camera and below the typed code. */
  below?: ReactNode;
};

/** A barcode by camera or typed. Its host calls `open` and draws `element`. */
export function useBarcodeOverlay({ onCode, onClose, startsOpen, internetCheck = false, below }: Options) {
  const [view, setView] = useState<'camera' | 'typed' | null>(startsOpen ? 'camera' : null);
  const [code, setCode] = useState('');
  useConnectionLoss(() => internetCheck && view && close());

  function close() {
    setView(null);
    onClose?.();
  }
  function showCamera() {
    setCode('');
    setView('camera');
  }
  function take(found: string) {
    setView(null);
    onCode(found, view === 'camera' ? 'camera' : 'typedCode');
  }

  return {
    open: internetCheck ? whenOnline(showCamera) : showCamera,
    element: view && (
      <Overlay
        name={translate(view === 'camera' ? 'barcdeScanMessage' : 'BarcodeEnterMessage')}
        onClose={view === 'camera' ? close : showCamera}
        style={styles.whole}
      >
        {view === 'camera' ? (
          <Scanner
            setSearch={take}
            toggleScanner={close}
            onPressKeyboard={() => setView('typed')}
            below={below}
          />
        ) : (
          <BarcodeEnter
            value={code}
            changeBarCodeNumber={setCode}
            onPressClose={showCamera}
            onPressScan={() => setView('camera')}
            onSearch={take}
            below={below}
          />
        )}
      </Overlay>
    ),
  };
}

type ScannerProps = {
  setSearch: (code: string) => void;
  /** Called with false: the user has seen enough. */
  toggleScanner: (show: false) => void;
  onPressKeyboard: () => void;
  below?: ReactNode;
};

type Camera = typeof import('./BarcodeCamera').BarcodeCamera;

/** Reads one barcode. Where there is no camera, it offers to type the code. */
export function Scanner({ setSearch, toggleScanner, onPressKeyboard, below }: ScannerProps) {
  const [camera, setCamera] = useState<{ View: Camera } | 'missing' | null>(null);
  const [light, setLight] = useState(false);
  const [read, setRead] = useState<'nothing' | 'unusable' | 'code'>('nothing');
  useEffect(() => {
    import('./BarcodeCamera').then(
      ({ BarcodeCamera }) => setCamera({ View: BarcodeCamera }),
      () => setCamera('missing'),
    );
  }, []);

  function take(code: string) {
    Vibration.vibrate();
    setRead(code ? 'code' : 'unusable');
    if (code) setSearch(code);
  }

  return (
    <Page dark>
      <View style={styles.head}>
        <IconButton
          picture="Close"
          name={a11yLabel('close')}
          color={colors.white}
          onPress={() => toggleScanner(false)}
        />
        <View style={styles.gap} />
        <IconButton
          picture="Keyboard"
          name={translate('BarcodeEnterMessage')}
          color={colors.white}
          onPress={onPressKeyboard}
        />
        <IconButton
          picture={light ? 'FlashOn' : 'FlashOff'}
          name={a11yLabel(light ? 'lightOff' : 'lightOn')}
          color={colors.white}
          onPress={() => setLight(!light)}
        />
      </View>
      {camera !== 'missing' && (
        <>
          <Text role="heading" style={[styles.title, styles.light]}>
            {translate('barcdeScanMessage')}
          </Text>
          <Text style={[styles.text, styles.light]}>{translate('ScanningWillStartAutomatically')}</Text>
        </>
      )}
      <View style={[styles.window, camera === 'missing' ? styles.noCamera : styles.picture]}>
        {camera === 'missing' ? (
          <>
            <AlertText style={[styles.text, styles.light]}>{translate('accessToCameraNeeded')}</AlertText>
            <Button buttonText={translate('BarcodeEnterMessage')} onButtonPress={onPressKeyboard} />
          </>
        ) : (
          camera && (
            <camera.View
              light={light}
              paused={read === 'code'}
              onCode={take}
              onMissing={() => setCamera('missing')}
            />
          )
        )}
      </View>
      {read === 'unusable' && (
        <AlertText style={[styles.text, styles.light]}>{translate('invalidBarcodeTryAgain')}</AlertText>
      )}
      {below}
    </Page>
  );
}

type BarcodeEnterProps = {
  value: string;
  changeBarCodeNumber: (code: string) => void;
  onPressClose: () => void;
  onPressScan: () => void;
  onSearch: (code: string) => void;
  below?: ReactNode;
};

/** The same code, typed. The return key only closes the keyboard. */
export function BarcodeEnter(props: BarcodeEnterProps) {
  const { value, changeBarCodeNumber, onPressClose, onPressScan, onSearch, below } = props;
  return (
    <Page>
      <View style={styles.head}>
        <IconButton picture="Close" name={a11yLabel('close')} onPress={onPressClose} />
        <View style={styles.gap} />
        <IconButton picture="Scan" name={a11yLabel('scanBarcode')} onPress={onPressScan} />
      </View>
      <Text role="heading" style={styles.title}>
        {translate('BarcodeEnterMessage')}
      </Text>
      <View style={styles.form}>
        <TextField
          label={translate('BarcodeNumber')}
          value={value}
          onChangeText={changeBarCodeNumber}
          maxLength={150}
          autoFocus
          autoCorrect={false}
          autoCapitalize="none"
          returnKeyType="done"
          changeColorOnFocus
          showCross={value !== ''}
          onPressCross={() => changeBarCodeNumber('')}
        />
        <Button
          buttonText={translate('Search').toUpperCase()}
          disabled={value === ''}
          onButtonPress={() => onSearch(value)}
        />
      </View>
      {below}
    </Page>
  );
}

function Page({ dark = false, children }: { dark?: boolean; children: ReactNode }) {
  const { top } = useSafeAreaInsets();
  return (
    <FieldScrollView
      style={dark ? styles.dark : styles.white}
      contentContainerStyle={{ paddingTop: top, paddingBottom: 16 }}
      alwaysBounceVertical={false}
    >
      {children}
    </FieldScrollView>
  );
}

const styles = StyleSheet.create({
  whole: { alignItems: 'stretch', justifyContent: 'flex-start' },
  dark: { flex: 1, backgroundColor: 'rgba(0,0,0,0.92)' },
  white: { flex: 1, backgroundColor: colors.white },
  head: { flexDirection: 'row', padding: normalize(4) },
  gap: { flex: 1 },
  title: {
    paddingHorizontal: 16,
    paddingTop: heightScale(16),
    textAlign: 'center',
    color: colors.blackShade,
    fontFamily: FONT_FAMILY.LatoBold,
    fontSize: textSize(isTablet ? 24 : 20),
  },
  text: {
    paddingHorizontal: 16,
    paddingVertical: 8,
    textAlign: 'center',
    fontFamily: FONT_FAMILY.LatoRegular,
    fontSize: textSize(isTablet ? 18 : 14),
  },
  light: { color: colors.white },
  window: {
    alignSelf: 'center',
    width: isTablet ? widthScale(530) : '100%',
    maxWidth: '92%',
    marginVertical: heightScale(isTablet ? 24 : 16),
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
  form: {
    alignSelf: 'center',
    width: isTablet ? widthScale(400) : '100%',
    gap: heightScale(16),
    padding: 16,
    paddingTop: heightScale(24),
  },
});
