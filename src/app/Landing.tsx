import { useState } from 'react';
import { StyleSheet, Text, TextInput, View } from 'react-native';

import { Button } from '#/components/Button';
import { Loader } from '#/components/Loader';
import { startAt } from '#/components/navigation';
import { toast } from '#/foundation/messages';
import { storeItem } from '#/foundation/storage';
import { colors, FONT_FAMILY, textSize } from '#/foundation/theme';
import { applyLoginInfo } from '#/session/language';
import { decodeToken } from '#/session/token';
import { changeUnit } from '#/store/inventoryActions';
import { fetchLoginInfo, signInUser } from '#/store/signInActions';
import { useRequest } from '#/store/useRequest';
import { translate } from '#/texts';

/** Signs in a user of one unit by name and password. */
export function Landing() {
  const run = useRequest();
  const [username, setUsername] = useState('');
  const [password, setPassword] = useState('');
  const [busy, setBusy] = useState(false);

  async function signIn() {
    setBusy(true);
    try {
      const answer = await run('sign in', signInUser({ username, password }));
      const claims = answer?.ok ? decodeToken(answer.data.token) : null;
      if (!answer?.ok || !claims) return toast.error(translate('passwordIsInvalid'));
      void storeItem('accessToken', answer.data.token);
      void storeItem('refreshToken', answer.data.refreshToken);
      const { unitId, unitName, unitCode } = claims;
      const unit = { unitId: Number(unitId), unitName, unitCode };
      void storeItem('unitData', JSON.stringify(unit));
      const info = await run('login info', fetchLoginInfo(''));
      if (!info?.ok) return toast.error(translate('somethingWentWrong'));
      void storeItem('loginInfo', JSON.stringify(info.data));
      await run('unit', (dispatch) => Promise.resolve(dispatch(changeUnit(unit))));
      applyLoginInfo(info.data);
      startAt('DrawerNavigator');
    } finally {
      setBusy(false);
    }
  }

  return (
    <View style={styles.page}>
      <Text role="heading" style={styles.title}>
        {translate('LoginWithUserCredentials')}
      </Text>
      <TextInput
        aria-label={translate('Username')}
        placeholder={translate('Username')}
        value={username}
        onChangeText={setUsername}
        autoCapitalize="none"
        style={styles.field}
      />
      <TextInput
        aria-label={translate('Password')}
        placeholder={translate('Password')}
        value={password}
        onChangeText={setPassword}
        secureTextEntry
        style={styles.field}
      />
      <Button buttonText={translate('LOGIN')} onButtonPress={signIn} disabled={!username || !password} />
      {busy && <Loader />}
    </View>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    justifyContent: 'center',
    alignSelf: 'center',
    width: '100%',
    maxWidth: 420,
    padding: 24,
    gap: 16,
  },
  title: { fontFamily: FONT_FAMILY.LatoBold, fontSize: textSize(18), color: colors.blackShade },
  field: {
    minHeight: 52,
    borderWidth: 1,
    borderColor: colors.grayScale2,
    borderRadius: 8,
    paddingHorizontal: 14,
    fontFamily: FONT_FAMILY.LatoRegular,
    fontSize: textSize(16),
    backgroundColor: colors.white,
  },
});
