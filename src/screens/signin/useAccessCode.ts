import { RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { getSignOnPage } from '#/api/signIn';
import type { StackParams } from '#/components/navigation';
import { useBusy } from '#/components/useBusy';
import { useWhenInFront } from '#/components/useGoBack';
import { getItem, storeItem } from '#/foundation/storage';
import { whenOnline } from '#/store/online';
import { useAppDispatch } from '#/store/store';

import { signOnAddress } from './signOnPage';

/** The enterprise's access code, and the way from it to the enterprise's sign-on page. */
export function useAccessCode() {
  const navigation = useNavigation();
  const { params } = useRoute<RouteProp<StackParams, 'Landing'>>();
  const dispatch = useAppDispatch();
  const [code, setCode] = useState('');
  const [remembered, setRemembered] = useState(false);
  const [invalid, setInvalid] = useState(false);
  const { busy, run } = useBusy();
  const whenInFront = useWhenInFront();

  /** Brings the stored code back; a remembered one leads straight on to the sign-on page. */
  async function restore(): Promise<void> {
    const remember = (await getItem('rememberAccessCode')) === 'true';
    const stored = (await getItem('accessCode')) ?? '';
    setRemembered(remember);
    setCode(stored);
    // A page that signs in by itself with a token that is refused would loop for ever.
    const refusals = params?.refusals ?? 0;
    if (stored && remember && refusals < 2) await run(() => openSignOnPage(stored, remember, refusals));
  }
  const restoreNow = useEffectEvent(restore);
  const restored = useRef<object | null | undefined>(null);
  useEffect(() => {
    // The screens that choose a unit lead back without parameters: no page was refused, and none is to open again.
    const isDue = restored.current === null || (params && params !== restored.current);
    restored.current = params;
    if (isDue) void restoreNow();
  }, [params]);

  async function openSignOnPage(sent: string, remember: boolean, refusals = 0): Promise<void> {
    const url = signOnAddress(await getSignOnPage(sent).catch(() => ''));
    setInvalid(url === null);
    if (url === null) return;
    whenInFront(() => {
      const flag = String(remember);
      void storeItem('accessCode', sent);
      void storeItem('rememberAccessCode', flag);
      dispatch({ type: 'REMEMBER_ACCESS_CODE', payload: flag });
      dispatch({ type: 'SAVE_ACCESS_CODE', payload: sent });
      navigation.navigate('SSOWebView', { url, refusals });
    })();
  }

  const lookUp = whenOnline((sent: string) => void run(() => openSignOnPage(sent, remembered)), 'noInternet');

  return {
    code,
    changeCode(next: string) {
      setInvalid(false);
      setCode(next);
    },
    remembered,
    toggleRemembered: () => setRemembered(!remembered),
    invalid,
    busy,
    submit() {
      const trimmed = code.trim();
      if (/[^A-Za-z]/.test(trimmed)) setInvalid(true);
      else lookUp(trimmed);
    },
  };
}
