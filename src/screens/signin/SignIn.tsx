import { useNavigation } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { StyleSheet, Text, TextInput, View } from 'react-native';

import { toastFailure } from '#/api/toastFailure';
import { Button } from '#/components/controls/Button';
import { IconButton } from '#/components/controls/IconButton';
import { TextLink } from '#/components/controls/TextLink';
import { Loader } from '#/components/layers/Loader';
import { useGoBack } from '#/components/useGoBack';
import { isTablet } from '#/foundation/device';
import { colors, heightScale, textBold, textRegular, textSize } from '#/foundation/theme';
import { whenOnline } from '#/store/online';
import { signInUser, switchRecentLoggedIn } from '#/store/signInActions';
import { useAppDispatch } from '#/store/store';
import { translate, useEdition } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { SignInField, SignInForm } from './SignInCard';
import { useSignInFlow } from './useSignInFlow';

/** Sign-in by user name and password. What was typed stays when the user comes back, also in another language. */
export function SignIn() {
  const signIn = useSignIn();
  return <SignInFields key={useEdition()} {...signIn} />;
}

function useSignIn() {
  const dispatch = useAppDispatch();
  const { busy, run, finishSignIn } = useSignInFlow('password');
  const [username, setUsername] = useState('');
  const [password, setPassword] = useState('');
  const [refused, setRefused] = useState(false);

  const typed = (keep: (text: string) => void) => (text: string) => {
    setRefused(false);
    keep(text);
  };
  async function logIn() {
    dispatch(switchRecentLoggedIn(true));
    const answer = dispatch(signInUser({ username, password }));
    const accepted = await finishSignIn(answer.then(({ ok, data }) => (ok ? data : null)));
    const isAnswered = !((await answer).data instanceof Error);
    setRefused(!accepted && isAnswered);
    if (!isAnswered) toastFailure();
  }

  return {
    username,
    changeUsername: typed(setUsername),
    password,
    changePassword: typed(setPassword),
    refused,
    busy,
    logIn: whenOnline(() => void run(logIn), 'noInternet'),
  };
}

function SignInFields(props: ReturnType<typeof useSignIn>) {
  const { username, password, refused, busy, logIn } = props;
  const navigation = useNavigation();
  const passwordField = useRef<TextInput>(null);
  const [visible, setVisible] = useState(false);
  const readPolicy = whenOnline(() => navigation.navigate('PrivacyPolicy', { showBack: true }), 'noInternet');

  return (
    <SignInForm>
      <View style={styles.header}>
        <IconButton picture="Back" name={a11yLabel('back')} onPress={useGoBack()} style={styles.back} />
        <Text style={styles.title}>{translate('LoginWithUserCredentials')}</Text>
      </View>
      <View style={styles.rule} />
      <Text role="heading" style={styles.heading}>
        {translate('LOGIN')}
      </Text>
      <SignInField
        picture="UserIcon"
        label={translate('Username')}
        value={username}
        onChangeText={props.changeUsername}
        errorText={refused ? translate('usernameIsInvalid') : ''}
        autoComplete="username"
        returnKeyType="next"
        shouldNotDismissKeyboard
        onSubmitEditing={() => passwordField.current?.focus()}
        style={styles.field}
      />
      <SignInField
        picture="Key"
        label={translate('Password')}
        value={password}
        onChangeText={props.changePassword}
        errorText={refused ? translate('passwordIsInvalid') : ''}
        trail={
          <IconButton
            picture={refused ? 'ErrorIcon' : visible ? 'EyeOpen' : 'EyeClosed'}
            color={refused ? colors.redShade : colors.grayScale3}
            name={a11yLabel(visible ? 'hidePassword' : 'showPassword')}
            onPress={() => setVisible(!visible)}
          />
        }
        secureTextEntry={!visible}
        autoComplete="current-password"
        reference={passwordField}
        style={styles.field}
      />
      <View style={styles.policy}>
        <Text style={styles.text}>{translate('byLoginYouAgree')}</Text>
        <TextLink isInline isUnderlined text={translate('PrivacyPolicy')} onPress={readPolicy} />
      </View>
      <Button buttonText={translate('LOGIN')} disabled={!username || !password} onButtonPress={logIn} />
      {busy && <Loader />}
    </SignInForm>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center' },
  back: { marginLeft: -12 },
  title: { flexShrink: 1, ...textBold(16) },
  rule: { height: 1, marginTop: 8, marginBottom: heightScale(24), backgroundColor: colors.borderGray },
  heading: textBold(22),
  field: { marginTop: heightScale(isTablet ? 20 : 16) },
  policy: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 4,
    marginTop: heightScale(14),
    marginBottom: heightScale(6),
  },
  text: { ...textRegular(13, colors.grayScale3), lineHeight: textSize(20) },
});
