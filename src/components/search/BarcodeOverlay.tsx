import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { isTablet } from '#/foundation/device';
import { colors } from '#/foundation/theme';
import { whenOnline } from '#/store/online';
import { translate } from '#/texts';

import { Loader } from '../layers/Loader';
import { Overlay } from '../layers/Overlay';
import { useConnectionLoss } from '../useConnectionLoss';
import { useIsInFront } from '../useIsInFront';
import { useOnHomeShown } from '../useOnHomeShown';
import { BarcodeEnter } from './barcode/BarcodeEnter';
import { cameraBackground } from './barcode/BarcodePage';
import { NoResultPrompt } from './barcode/NoResultPrompt';
import { Scanner } from './barcode/Scanner';
import { BarcodeMode, CodeSource, useCodeSearch } from './barcode/useCodeSearch';
import { RecentList } from './RecentList';

type Options = {
  mode?: BarcodeMode;
  onCode?: (code: string, source: CodeSource) => void;
  /** The overlay was closed without a code. */
  onClose?: () => void;
  /** The camera is open from the start. */
  startsOpen?: boolean;
  /** Refuses to open, and closes, without a connection. */
  internetCheck?: boolean;
};

/** A barcode by camera or typed. The caller calls `open` and renders `element`. */
export function useBarcodeOverlay({ mode = 'capture', onCode, onClose, startsOpen, internetCheck }: Options) {
  const [source, setSource] = useState<CodeSource | null>(startsOpen ? 'camera' : null);

  function close() {
    setSource(null);
    onClose?.();
  }
  const open = () => setSource('camera');
  useConnectionLoss(() => internetCheck && source && close());
  useOnHomeShown(() => setSource(null));

  return {
    open: internetCheck ? whenOnline(open) : open,
    element: source && (
      <WhileInFront
        mode={mode}
        source={source}
        onSwitch={setSource}
        onClose={close}
        onCode={(code) => {
          setSource(null);
          onCode?.(code, source);
        }}
      />
    ),
  };
}

type BarcodeOverlayProps = {
  mode: BarcodeMode;
  source: CodeSource;
  onSwitch: (source: CodeSource) => void;
  onCode: (code: string) => void;
  onClose: () => void;
};

/** A covered screen's overlay would only be hidden. Unmounted, it frees the camera, and starts fresh on return. */
function WhileInFront(props: BarcodeOverlayProps) {
  return useIsInFront() ? <BarcodeOverlay {...props} /> : null;
}

function BarcodeOverlay({ mode, source, onSwitch, onCode, onClose }: BarcodeOverlayProps) {
  const [typed, setTyped] = useState('');
  const [isExpanded, setExpanded] = useState(false);
  const search = useCodeSearch(mode, source, () => onSwitch('camera'));
  const isCamera = source === 'camera';
  const searchesCatalog = mode === 'catalog' || mode === 'assign';
  const take = searchesCatalog || mode === 'inventory' ? search.start : onCode;
  const isPrompting = search.status === 'prompt';
  const offersRecents = searchesCatalog || (mode === 'handOver' && isCamera);

  function switchTo(next: CodeSource) {
    search.reset();
    setExpanded(false);
    onSwitch(next);
  }
  function leaveTyping() {
    setTyped('');
    switchTo('camera');
  }

  return (
    <>
      <Overlay
        name={translate(isCamera ? 'barcdeScanMessage' : 'BarcodeEnterMessage')}
        onClose={isCamera ? onClose : leaveTyping}
        shade={isCamera ? cameraBackground : colors.white}
        style={styles.whole}
      >
        {isCamera ? (
          <Scanner
            paused={search.status !== 'ready'}
            isError={search.isError}
            isRaised={isExpanded}
            setSearch={(code) => {
              if (mode === 'inventory') setTyped(code);
              take(code);
            }}
            toggleScanner={onClose}
            onPressKeyboard={() => switchTo('typedCode')}
          />
        ) : (
          <BarcodeEnter
            value={typed}
            isError={search.isError}
            changeBarCodeNumber={(code) => {
              setTyped(code);
              search.reset();
            }}
            onFocus={() => setExpanded(false)}
            onPressClose={leaveTyping}
            onPressScan={() => switchTo('camera')}
            onSearch={take}
          />
        )}
        {offersRecents && (!isPrompting || (isTablet && isCamera)) && (
          <RecentList kind="barcode" onPick={take} fold={{ isExpanded, onChange: setExpanded }} />
        )}
      </Overlay>
      {isPrompting && (
        <NoResultPrompt code={search.code} offersAssignment={mode === 'assign'} onClose={search.reset} />
      )}
      {search.status === 'searching' && <Loader />}
    </>
  );
}

const styles = StyleSheet.create({ whole: { alignItems: 'stretch', justifyContent: 'flex-start' } });
