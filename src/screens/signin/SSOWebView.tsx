import { RouteProp, StackActions, useNavigation, useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import { IconButton } from '#/components/controls/IconButton';
import { Loader } from '#/components/layers/Loader';
import type { StackParams } from '#/components/navigation';
import { useGoBack } from '#/components/useGoBack';
import { toast } from '#/foundation/messages';
import { colors } from '#/foundation/theme';
import { whenOnline } from '#/store/online';
import { ssoTokenLogin } from '#/store/signInActions';
import { useAppDispatch } from '#/store/store';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { signOnToken } from './signOnPage';
import { useSignInFlow } from './useSignInFlow';
import { WebPage } from './WebPage';

/** The enterprise's own sign-on page. It ends at an address that holds a token, which signs the user in. */
export function SSOWebView() {
  const { url, refusals } = useRoute<RouteProp<StackParams, 'SSOWebView'>>().params;
  const navigation = useNavigation();
  const dispatch = useAppDispatch();
  const { busy, run, finishSignIn } = useSignInFlow('singleSignOn');
  const [loading, setLoading] = useState(true);

  function onAddress(address: string, isLoading: boolean) {
    const token = isLoading ? null : signOnToken(address, url);
    // Several events report the same address in one tick.
    if (token) void run(async () => whenOnline(signIn, 'noInternet')(token));
  }

  async function signIn(token: string) {
    const accepted = await finishSignIn(
      dispatch(ssoTokenLogin(token)).then(({ ok, data }) => (ok ? data : null)),
    );
    if (accepted) return;
    toast.error(translate('loginFailedPlsTryAgain'));
    navigation.dispatch(StackActions.popTo('Landing', { refusals: refusals + 1 }));
  }

  return (
    <SafeAreaView style={styles.page}>
      <IconButton picture="Back" name={a11yLabel('back')} onPress={useGoBack()} style={styles.back} />
      <WebPage
        url={url}
        title={translate('LOGINWITHYOURCOMPANYPORTAL')}
        onLoadEnd={() => setLoading(false)}
        onAddress={onAddress}
      />
      {(loading || busy) && <Loader />}
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  back: { alignSelf: 'flex-start' },
});
