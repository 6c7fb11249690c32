import { ComponentProps, PropsWithChildren } from 'react';
import { KeyboardAvoidingView, StyleSheet, Text, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { FieldScrollView } from '#/components/fields/FieldScrollView';
import { TextField } from '#/components/fields/TextField';
import { appVersion, isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, heightScale, normalize, textRegular, widthScale } from '#/foundation/theme';
import { translate } from '#/texts';

/** The white card in the middle of the screens before the homes. */
export function SignInCard({ children }: PropsWithChildren) {
  return (
    <KeyboardAvoidingView behavior="padding" style={styles.page}>
      <SafeAreaView style={styles.middle}>
        <View style={styles.card}>{children}</View>
      </SafeAreaView>
    </KeyboardAvoidingView>
  );
}

/**
 * A card to fill in. A press beside the fields dismisses the keyboard; while it is up, the card is shorter and scrolls.
 */
export function SignInForm({ children }: PropsWithChildren) {
  return (
    <SignInCard>
      <FieldScrollView
        bounces={false}
        showsVerticalScrollIndicator={false}
        insetBottom={false}
        automaticallyAdjustKeyboardInsets={false} // the whole card makes room

        contentContainerStyle={styles.form}
      >
        <View style={styles.fields}>{children}</View>
      </FieldScrollView>
      <View style={styles.imprint}>
        <View style={styles.copyright}>
          <DecorativeImage source={images.Copyright} style={styles.sign} />
          <Text style={styles.small}>
            {translate('Copyright2021').replace('2021', String(new Date().getFullYear()))}
          </Text>
        </View>
        <Text style={styles.small}>
          {translate('plenviaVersion')} {appVersion}
        </Text>
      </View>
    </SignInCard>
  );
}

/** With an error text it is marked as wrong. */
export const SignInField = (props: ComponentProps<typeof TextField>) => (
  <TextField
    look="underline"
    changeColorOnFocus
    hideStar
    trail={props.errorText ? <DecorativeImage source={images.ErrorIcon} style={styles.error} /> : undefined}
    autoCapitalize="none"
    autoCorrect={false}
    {...props}
  />
);

const cardHeight = isTablet ? 608 : 512;

const styles = StyleSheet.create({
  error: { width: normalize(20), height: normalize(20), marginHorizontal: 14, tintColor: colors.redShade },
  page: { flex: 1, backgroundColor: colors.grayBlueShed },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingVertical: 12 },
  card: {
    width: widthScale(isTablet ? 392 : 288),
    height: Math.max(heightScale(cardHeight), cardHeight), // texts don't shrink with a low window
    maxHeight: '100%',
    borderRadius: normalize(16),
    backgroundColor: colors.white,
    boxShadow: '0 8px 32px rgba(0, 24, 106, 0.12)',
    overflow: 'hidden',
  },
  form: { flexGrow: 1 },
  fields: { flexGrow: 1, padding: widthScale(isTablet ? 32 : 20) },
  imprint: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    columnGap: 16,
    rowGap: 4,
    padding: 12,
  },
  copyright: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  sign: { width: normalize(12), height: normalize(12), resizeMode: 'contain', tintColor: colors.grey },
  small: textRegular(11, colors.grey),
});
