import { useNavigation } from '@react-navigation/native';

import type { SignInReply } from '#/api/signIn';
import { startAt } from '#/components/navigation';
import { useBusy } from '#/components/useBusy';
import { ask, toast } from '#/foundation/messages';
import { continueSignIn, Next, SignInFlow } from '#/session/signIn/signIn';
import { translate } from '#/texts';

/**
 * What the three sign-in screens do with an accepted sign-in. They begin it in `run`, and show a loader until the next
 * screen is known.
 */
export function useSignInFlow(flow: SignInFlow) {
  const navigation = useNavigation();
  const { busy, run } = useBusy();

  async function follow(answered: Promise<SignInReply | null>): Promise<Next> {
    const answer = await answered;
    return answer ? continueSignIn(flow, answer) : { message: 'refused' };
  }

  /** `answered` gives null when the service refuses. Tells whether the sign-in was accepted, wherever it then led. */
  async function finishSignIn(answered: Promise<SignInReply | null>): Promise<boolean> {
    const next = await follow(answered);
    if ('message' in next) {
      if (next.message === 'noInternet') toast.error(translate('noInternet'));
      if (next.message === 'somethingWentWrong')
        void ask({ title: translate('somethingWentWrong'), buttons: { ok: translate('Ok') } });
      return next.message !== 'refused';
    }
    if (next.route === 'DrawerNavigator') startAt('DrawerNavigator');
    else if (next.route === 'SelectUnit') navigation.navigate('SelectUnit', next.params);
    else if (next.route === 'PrimaryUnit') navigation.navigate('PrimaryUnit', next.params);
    else navigation.navigate('PrivacyPolicy', next.params);
    return true;
  }

  return { busy, run, finishSignIn };
}
