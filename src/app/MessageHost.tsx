import { useEffect, useSyncExternalStore } from 'react';
import { AppState, StyleSheet, Text, View } from 'react-native';

import { Button } from '#/components/controls/Button';
import { NoticeCard } from '#/components/layers/NoticeCard';
import { Overlay } from '#/components/layers/Overlay';
import { isTablet } from '#/foundation/device';
import { useAtom } from '#/foundation/atom';
import { AskedQuestion, questions, shownToast, Toast } from '#/foundation/messages';
import { colors, FONT_FAMILY, heightScale, normalize, textSize, widthScale } from '#/foundation/theme';

/** Renders what `ask` and `toast` hold, above every screen. */
export function MessageHost() {
  const toast = useAtom(shownToast);
  return (
    <>
      {useAtom(questions).map((question) => (
        <QuestionBox key={question.id} question={question} />
      ))}
      {toast && <ToastCard key={toast.id} toast={toast} />}
    </>
  );
}

function QuestionBox({ question: { title, message, buttons, answer } }: { question: AskedQuestion }) {
  const keys = Object.keys(buttons);
  return (
    <Overlay layer="question" name={title}>
      <View style={styles.box}>
        <Text role="heading" style={styles.title}>
          {title}
        </Text>
        {message && <Text style={styles.message}>{message}</Text>}
        <View style={styles.buttons}>
          {keys.map((key) => (
            <Button
              key={key}
              buttonText={buttons[key]!}
              isEmptyButton={key !== keys.at(-1)}
              filledButtonStyle={styles.button}
              onButtonPress={() => answer(key)}
            />
          ))}
        </View>
      </View>
    </Overlay>
  );
}

const shownFor = 3000;

/** In a browser: whether the page is hidden. */
const isAway = () => AppState.currentState === 'background';

function onAppState(changed: () => void) {
  const listener = AppState.addEventListener('change', changed);
  return () => listener.remove();
}

function ToastCard({ toast: { type, text } }: { toast: Toast }) {
  const isUnseen = useSyncExternalStore(onAppState, isAway, isAway);
  useEffect(() => {
    if (isUnseen) return;
    const timer = setTimeout(hide, shownFor);
    return () => clearTimeout(timer);
  }, [isUnseen]);

  const look = type === 'success' ? success : failure;
  return (
    <Overlay layer="toast" style={styles.toastPlace}>
      <NoticeCard {...look} text={text} onClose={hide} />
    </Overlay>
  );
}

const success = { icon: 'CircleCheck', color: colors.appleGreen } as const;
const failure = { icon: 'ErrorIcon', color: colors.error } as const;

const hide = () => shownToast.set(null);

const styles = StyleSheet.create({
  box: {
    width: isTablet ? widthScale(400) : '88%',
    padding: widthScale(20),
    borderRadius: normalize(10),
    backgroundColor: colors.white,
    gap: heightScale(12),
  },
  title: { fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(18), color: colors.blackShade },
  message: {
    fontFamily: FONT_FAMILY.LatoRegular,
    fontSize: textSize(15),
    lineHeight: textSize(21),
    color: colors.grayScale3,
  },
  buttons: { flexDirection: 'row', gap: widthScale(12), marginTop: heightScale(6) },
  button: { flex: 1 },
  toastPlace: { justifyContent: 'flex-start', paddingTop: heightScale(45) },
});
