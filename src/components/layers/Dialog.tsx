import { ReactNode, useEffect, useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { isTablet } from '#/foundation/device';
import {
  colors,
  FONT_FAMILY,
  heightScale,
  normalize,
  screenWidth,
  textRegular,
  textSize,
  widthScale,
} from '#/foundation/theme';
import { TextKey, translate } from '#/texts';

import { Button } from '../controls/Button';
import { Overlay, usePortal } from './Overlay';
import { PanelBody, PanelList } from './PanelBody';
import { TitleRow } from './TitleRow';

type DialogButton = { text: string; onPress: () => void; outlined?: boolean; disabled?: boolean };

type DialogProps = {
  title: string;
  /** The cross and the back key. Without it only the buttons close the dialog. */
  onClose?: () => void;
  /** Only the cross calls `onClose`. */
  ignoresBackKey?: boolean;
  /** From left to right. */
  buttons?: readonly DialogButton[];
  /** On tablets, in design units; on phones the box is as wide as the screen allows. */
  width?: number;
  /** Instead of `width`, on phone and tablet: a share of the screen, such as 0.55. */
  widthShare?: number;
  /** A share of the screen, such as 0.8, for a long list, which then scrolls by itself. Otherwise the body scrolls. */
  height?: number;
  children: ReactNode;
};

export function Dialog({
  title,
  onClose,
  buttons = [],
  width = 360,
  height,
  children,
  ...props
}: DialogProps) {
  const { top, bottom } = useSafeAreaInsets();
  const share = props.widthShare && props.widthShare * screenWidth;
  const size = {
    width: isTablet ? widthScale(width) : undefined,
    height: height && (`${height * 100}%` as const),
  };
  return (
    <Overlay
      name={title}
      onClose={props.ignoresBackKey ? undefined : onClose}
      style={{ paddingTop: top + 12, paddingBottom: bottom + 12, paddingHorizontal: 12 }}
    >
      <View style={[styles.box, size, share !== undefined && { width: share, minWidth: 0 }]}>
        <TitleRow title={title} onClose={onClose} />
        {height === undefined ? <PanelBody>{children}</PanelBody> : <PanelList>{children}</PanelList>}
        {buttons.length > 0 && (
          <View style={styles.buttons}>
            {buttons.map(({ text, onPress, outlined, disabled }) => (
              <Button
                key={text}
                buttonText={text}
                onButtonPress={onPress}
                isEmptyButton={outlined}
                disabled={disabled}
                filledButtonStyle={[styles.button, !isTablet && buttons.length > 1 && styles.sharing]}
              />
            ))}
          </View>
        )}
      </View>
    </Overlay>
  );
}

export type Question = {
  label: string;
  message?: string;
  /** A name that ends the message, in bold and quotes, with the question mark. */
  boldText?: string;
  /** A further name before it, and the plain words that follow: "Milk" from list "Dairy"? Only together. */
  mainBoldText?: string;
  middleText?: string;
  /** No blank comes before `middleText`. */
  isJoined?: boolean;
  noBtnText?: TextKey;
  yesBtnText?: TextKey;
  hideNoButton?: boolean;
};

type ConfirmBoxProps = Question & { onPressNo: () => void; onPressYes: () => void; children?: ReactNode };

export function ConfirmBox({ onPressNo, onPressYes, children, ...question }: ConfirmBoxProps) {
  const { label, message = '', boldText, mainBoldText, middleText, isJoined } = question;
  const { noBtnText = 'No', yesBtnText = 'Yes', hideNoButton = false } = question;
  const no = { text: translate(noBtnText).toUpperCase(), onPress: onPressNo, outlined: true };
  const yes = { text: translate(yesBtnText).toUpperCase(), onPress: onPressYes };
  return (
    <Dialog title={label} onClose={onPressNo} buttons={hideNoButton ? [yes] : [no, yes]}>
      <Text style={styles.message}>
        {children}
        {boldText ? message.replace(/\s*\?\s*$/, '') : message}
        {mainBoldText && middleText && (
          <>
            <Text style={styles.bold}>{` "${mainBoldText}"${isJoined ? '' : ' '}`}</Text>
            {middleText}
          </>
        )}
        {boldText && <Text style={styles.bold}>{` "${boldText}"?`}</Text>}
      </Text>
    </Dialog>
  );
}

/**
 * Returns `confirm(question)`, which renders a `ConfirmBox` and waits for the answer. The answer is no when the screen
 * unmounts, or when the screen asks something else meanwhile.
 */
export const useConfirm = () => useCancellableConfirm().confirm;

/** With `cancel`, which answers an open question with no. */
export function useCancellableConfirm() {
  const draw = usePortal();
  const open = useRef<((yes: boolean) => void) | null>(null);
  const asked = useRef(0);
  useEffect(() => () => open.current?.(false), []);

  const cancel = () => open.current?.(false);

  function confirm(question: Question): Promise<boolean> {
    cancel();
    return new Promise((resolve) => {
      const answer = (yes: boolean) => {
        open.current = null;
        draw(null);
        resolve(yes);
      };
      open.current = answer;
      // With its key, a question that takes the place of another one is new, and so takes no press at first.
      const key = asked.current++;
      const [onPressNo, onPressYes] = [() => answer(false), () => answer(true)];
      draw(<ConfirmBox key={key} {...question} {...{ onPressNo, onPressYes }} />);
    });
  }
  return { confirm, cancel };
}

const styles = StyleSheet.create({
  box: {
    minWidth: isTablet ? undefined : '100%',
    maxWidth: '100%',
    maxHeight: '100%',
    borderRadius: normalize(8),
    backgroundColor: colors.white,
    boxShadow: '0 8px 24px rgba(0, 24, 106, 0.3)',
  },
  buttons: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    gap: widthScale(8),
    paddingHorizontal: widthScale(isTablet ? 24 : 16),
    paddingVertical: heightScale(12),
    borderTopWidth: 1,
    borderTopColor: colors.grayScale1,
  },
  button: { minWidth: '35%', maxWidth: '100%' },
  sharing: { flexGrow: 1, flexBasis: '40%' },
  message: { ...textRegular(isTablet ? 16 : 14), lineHeight: textSize(isTablet ? 24 : 20) },
  bold: { fontFamily: FONT_FAMILY.LatoBold },
});

/** For the texts of a dialog's body. */
export const dialogTexts = { message: styles.message, bold: styles.bold };
