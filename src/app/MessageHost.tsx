import { useEffect } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useAnnouncement } from '#/components/controls/AlertText';
import { Button } from '#/components/controls/Button';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { IconButton, TOUCH_TARGET } from '#/components/controls/IconButton';
import { Overlay } from '#/components/layers/Overlay';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { useAtom } from '#/foundation/atom';
import { AskedQuestion, questions, shownToast, Toast } from '#/foundation/messages';
import { colors, FONT_FAMILY, heightScale, normalize, textSize, widthScale } from '#/foundation/theme';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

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

function ToastCard({ toast: { type, text } }: { toast: Toast }) {
  useAnnouncement(text);
  useEffect(() => {
    const timer = setTimeout(hide, shownFor);
    return () => clearTimeout(timer);
  }, []);

  const color = type === 'success' ? colors.appleGreen : colors.error;
  return (
    <Overlay layer="toast" style={styles.toastPlace}>
      <View role="alert" style={styles.toast}>
        <View style={[styles.bar, { backgroundColor: color }]} />
        <DecorativeImage
          source={type === 'success' ? images.CircleCheck : images.ErrorIcon}
          style={[styles.icon, { tintColor: color }]}
        />
        <Text style={styles.toastText}>{text}</Text>
        {isTablet ? (
          <Pressable role="button" onPress={hide} style={styles.close}>
            <Text style={styles.closeText}>{translate('close')}</Text>
          </Pressable>
        ) : (
          <IconButton picture="Cross" name={a11yLabel('close')} size={16} onPress={hide} />
        )}
      </View>
    </Overlay>
  );
}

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
  toast: {
    width: isTablet ? '50%' : '90%',
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 8,
    backgroundColor: colors.white,
    overflow: 'hidden',
    boxShadow: '0 3px 12px rgba(0, 24, 106, 0.25)',
  },
  bar: { width: 6, alignSelf: 'stretch' },
  icon: { width: normalize(22), height: normalize(22), marginHorizontal: 12, resizeMode: 'contain' },
  toastText: {
    flex: 1,
    paddingVertical: 12,
    fontFamily: FONT_FAMILY.LatoRegular,
    fontSize: textSize(14),
    color: colors.blackShade,
  },
  close: { minHeight: TOUCH_TARGET, minWidth: TOUCH_TARGET, paddingHorizontal: 16, justifyContent: 'center' },
  closeText: { fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(14), color: colors.blackShade },
});
