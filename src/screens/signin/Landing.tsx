import { useNavigation } from '@react-navigation/native';
import { Image, StyleSheet, Text, View } from 'react-native';

import { Button } from '#/components/controls/Button';
import { CheckBox } from '#/components/controls/CheckBox';
import { DecorativeImage } from '#/components/controls/DecorativeImage';
import { TextField } from '#/components/fields/TextField';
import { TextLink } from '#/components/controls/TextLink';
import { Loader } from '#/components/layers/Loader';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, FONT_FAMILY, heightScale, normalize, textSize } from '#/foundation/theme';
import { translate, useEdition } from '#/texts';

import { SignInForm } from './SignInCard';
import { useAccessCode } from './useAccessCode';

/** The first screen: the enterprise's access code, or the way to user name and password. */
export function Landing() {
  const access = useAccessCode();
  return <LandingForm key={useEdition()} {...access} />; // its texts are looked up once
}

function LandingForm(props: ReturnType<typeof useAccessCode>) {
  const { code, invalid, busy, submit } = props;
  const navigation = useNavigation();
  return (
    <SignInForm>
      <View style={styles.head}>
        <Image source={images.Banner} alt="Plenvia" style={styles.banner} />
      </View>
      <View style={styles.rule} />
      <Text role="heading" style={styles.title}>
        {translate('LOGINWITHYOURCOMPANYPORTAL')}
      </Text>
      <Text style={[styles.text, styles.explanation]}>{translate('CompanyAccessCodeMessage')}</Text>
      <TextField
        look="underline"
        changeColorOnFocus
        picture="Hash"
        label={translate('CompanyAccessCode')}
        value={code}
        onChangeText={props.changeCode}
        errorText={invalid ? translate('accessCodeIsInvalid') : ''}
        hideStar
        trail={invalid && <DecorativeImage source={images.ErrorIcon} style={styles.error} />}
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="organization"
        returnKeyType="go"
        onSubmitEditing={() => code && submit()}
        style={styles.field}
      />
      <CheckBox
        label={translate('rememberThisSelection')}
        checked={props.remembered}
        onPress={props.toggleRemembered}
        style={styles.remember}
      />
      <Button buttonText={translate('SUBMIT')} disabled={!code} onButtonPress={submit} />
      <View style={styles.or}>
        <View style={styles.line} />
        <Text style={styles.text}>{translate('OR')}</Text>
        <View style={styles.line} />
      </View>
      <TextLink
        isUnderlined
        text={translate('LoginWithUsername')}
        onPress={() => navigation.navigate('SignIn')}
        style={styles.otherWay}
      />
      {busy && <Loader />}
    </SignInForm>
  );
}

const styles = StyleSheet.create({
  /** Takes a share of the room that a tall screen leaves. */
  head: { flexGrow: 1, maxHeight: heightScale(90), alignItems: 'center', justifyContent: 'center' },
  banner: {
    width: normalize(isTablet ? 190 : 150),
    height: normalize(isTablet ? 62 : 48),
    resizeMode: 'contain',
  },
  rule: { height: 1, marginVertical: heightScale(18), backgroundColor: colors.borderGray },
  title: { color: colors.blackShade, fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(16) },
  explanation: { marginTop: 6 },
  text: {
    color: colors.grayScale3,
    fontFamily: FONT_FAMILY.LatoRegular,
    fontSize: textSize(14),
    lineHeight: textSize(20),
  },
  field: { marginTop: heightScale(18) },
  error: { width: normalize(20), height: normalize(20), marginHorizontal: 14, tintColor: colors.redShade },
  remember: { marginTop: 8, marginBottom: heightScale(14), marginLeft: -12 },
  or: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: heightScale(14) },
  line: { flex: 1, height: 1, backgroundColor: colors.borderGray },
  otherWay: { alignSelf: 'center' },
});
