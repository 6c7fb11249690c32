import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { AppState, StyleSheet, View } from 'react-native';

import { Loader } from '#/components/layers/Loader';
import { startAt } from '#/components/navigation';
import { locale } from '#/foundation/device';
import { storeItem } from '#/foundation/storage';
import { colors } from '#/foundation/theme';
import { applyStoredLanguage } from '#/session/signIn/language';
import { startCheck } from '#/session/signIn/start';

/** Decides where the user goes. Coming back to the app, from the store's page say, restarts the decision. */
export function EntrySplash() {
  const [busy, setBusy] = useState(true);
  const isFocused = useIsFocused();

  async function check() {
    setBusy(true);
    const start = await startCheck(() => setBusy(false));
    if ('goTo' in start) startAt(start.goTo);
  }
  const checkAgain = useEffectEvent(() => {
    if (isFocused) void check();
  });

  useEffect(() => {
    void storeItem('deviceLanguage', locale);
    void applyStoredLanguage().then(checkAgain);
    let former = AppState.currentState;
    const listener = AppState.addEventListener('change', (state) => {
      if (state === 'active' && /inactive|background/.test(former)) checkAgain();
      former = state;
    });
    return () => listener.remove();
  }, []);

  return <View style={styles.page}>{busy && <Loader />}</View>;
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
});
