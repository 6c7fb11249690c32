import { RouteProp, useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Button } from '#/components/controls/Button';
import { CheckBox } from '#/components/controls/CheckBox';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { TextLink } from '#/components/controls/TextLink';
import { Loader } from '#/components/layers/Loader';
import type { StackParams } from '#/components/navigation';
import { useGoBack } from '#/components/useGoBack';
import { PRIVACY_POLICY_URL } from '#/foundation/settings';
import { colors, textBold, widthScale } from '#/foundation/theme';
import { clearDevice } from '#/session/signIn/signOut';
import { asRecord } from '#/store/read';
import { acceptPrivacyPolicy } from '#/store/signInActions';
import { store, useAppDispatch } from '#/store/store';
import { translate } from '#/texts';

import { SignInCard } from './SignInCard';
import { useSignInFlow } from './useSignInFlow';
import { WebPage } from './WebPage';

/** How close to its end the page must be scrolled before it counts as read. */
const nearTheEnd = 1000;

/** The privacy policy: to read, or as the gate that a new user passes by accepting it. */
export function PrivacyPolicy() {
  const isToRead = useRoute<RouteProp<StackParams, 'PrivacyPolicy'>>().params?.showBack === true;
  const goBack = useGoBack();
  const [loading, setLoading] = useState(true);
  const [read, setRead] = useState(false);

  return (
    <SignInCard>
      <View style={styles.header}>
        <Text role="heading" style={styles.title}>
          {translate('PrivacyPolicy')}
        </Text>
        {isToRead && <TextLink text={translate('close')} onPress={goBack} />}
      </View>
      <WebPage
        url={PRIVACY_POLICY_URL}
        title={translate('PrivacyPolicy')}
        onLoadEnd={() => setLoading(false)}
        onScroll={(offset, height) => {
          if (!loading && offset + nearTheEnd >= height) setRead(true);
        }}
      />
      {!isToRead && <Consent read={read} />}
      {loading && <Loader />}
    </SignInCard>
  );
}

function Consent({ read }: { read: boolean }) {
  const goBack = useGoBack();
  const dispatch = useAppDispatch();
  const { busy, run, finishSignIn } = useSignInFlow('policy');
  const [checked, setChecked] = useState(false);

  const accept = () =>
    run(() =>
      finishSignIn(
        dispatch(acceptPrivacyPolicy()).then(({ ok }) =>
          ok ? asRecord(store.getState().signInReducer.signIn, 'token') : null,
        ),
      ),
    );

  function decline() {
    clearDevice();
    goBack();
  }

  return (
    <View style={styles.consent}>
      <CheckBox
        label={translate('AcceptPrivacyPolicy')}
        checked={checked}
        onPress={() => setChecked(!checked)}
        style={styles.check}
      />
      <View style={styles.buttons}>
        <Button
          isEmptyButton
          buttonText={translate('DECLINE')}
          onButtonPress={decline}
          filledButtonStyle={styles.button}
        />
        <Button
          buttonText={translate('ACCEPT')}
          disabled={!read || !checked}
          onButtonPress={accept}
          filledButtonStyle={styles.button}
        />
      </View>
      {busy && <Loader />}
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    minHeight: TOUCH_TARGET + 8,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingLeft: widthScale(16),
    borderBottomWidth: 1,
    borderBottomColor: colors.borderGray,
  },
  title: { flexShrink: 1, ...textBold(18) },
  consent: {
    gap: 8,
    padding: widthScale(12),
    borderTopWidth: 1,
    borderTopColor: colors.borderGray,
  },
  check: { marginLeft: -8 },
  buttons: { flexDirection: 'row', justifyContent: 'space-between' },
  button: { width: '45%' },
});
