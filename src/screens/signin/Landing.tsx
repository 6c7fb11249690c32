import { useNavigation } from '@react-navigation/native';
import { Image, StyleSheet, Text, View } from 'react-native';

import { Button } from '#/components/controls/Button';
import { CheckBox } from '#/components/controls/CheckBox';
import { TextLink } from '#/components/controls/TextLink';
import { Loader } from '#/components/layers/Loader';
import { isTablet } from '#/foundation/device';
import { images } from '#/foundation/images';
import { colors, heightScale, normalize, textBold, textRegular, textSize } from '#/foundation/theme';
import { translate, useEdition } from '#/texts';

import { SignInField, SignInForm } from './SignInCard';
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
      <SignInField
        picture="Hash"
        label={translate('CompanyAccessCode')}
        value={code}
        onChangeText={props.changeCode}
        errorText={invalid ? translate('accessCodeIsInvalid') : ''}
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
  title: textBold(16),
  explanation: { marginTop: 6 },
  text: { ...textRegular(14, colors.grayScale3), lineHeight: textSize(20) },
  field: { marginTop: heightScale(18) },
  remember: { marginTop: 8, marginBottom: heightScale(14), marginLeft: -12 },
  or: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: heightScale(14) },
  line: { flex: 1, height: 1, backgroundColor: colors.borderGray },
  otherWay: { alignSelf: 'center' },
});
