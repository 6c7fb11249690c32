import { RouteProp, StackActions, useNavigation, useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import { toastFailure } from '#/api/toastFailure';
import type { Unit } from '#/api/units';
import { Button } from '#/components/controls/Button';
import { startAt, type StackParams } from '#/components/navigation';
import { useTapCover } from '#/components/layers/TapCover';
import { useBusy } from '#/components/useBusy';
import { useGoBack } from '#/components/useGoBack';
import { isTablet } from '#/foundation/device';
import { clearItem, storeItem } from '#/foundation/storage';
import { colors, normalize, widthScale } from '#/foundation/theme';
import { signInToUnit } from '#/session/signIn/signIn';
import { whenOnline } from '#/store/online';
import { sameUnit } from '#/store/signedIn';
import { setUserPref, userPrefDelete } from '#/store/signInActions';
import { useAppDispatch } from '#/store/store';
import { translate } from '#/texts';

import { UnitList } from './UnitList';
import { UnitPageFrame } from './UnitPageFrame';
import { useUnitList } from './useUnitList';

/** Names the unit that every sign-in opens, or chooses the one for this sign-in. */
export function SelectUnit() {
  const {
    title,
    toSetPrimary = false,
    fromWebView,
    fromSwitchUnit,
    ...given
  } = useRoute<RouteProp<StackParams, 'SelectUnit'>>().params ?? {};
  const navigation = useNavigation();
  const dispatch = useAppDispatch();
  const list = useUnitList();
  const [ticked, setTicked] = useState<Unit | null>(given.ticked ?? null);
  useTapCover(ticked); // the second tap would take the tick away, or hit the button that has just risen
  const { busy, run } = useBusy();

  const goBack = useGoBack();
  const back = () => (fromWebView ? navigation.dispatch(StackActions.popTo('Landing')) : goBack());

  async function enter(unit: Unit) {
    if (await signInToUnit(unit)) startAt('DrawerNavigator');
    else toastFailure();
  }

  async function skip(unit: Unit) {
    void dispatch(setUserPref({ prefName: 'primaryUnitSelectionSkipped', prefValue: 1, status: 1 }));
    await enter(unit);
  }

  const press = whenOnline((unit: Unit) => {
    if (toSetPrimary) setTicked(sameUnit(unit.unitId, ticked?.unitId) ? null : unit);
    else void run(() => skip(unit));
  });

  async function save(unit: Unit) {
    const saved = await dispatch(
      setUserPref({ prefName: 'primaryUnitId', prefValue: unit.unitId, status: 1 }),
    );
    if (!saved.ok) return toastFailure();
    void storeItem('primaryUnitId', String(unit.unitId));
    if (fromSwitchUnit) back();
    else await enter(unit);
  }

  async function remove() {
    const removed = await dispatch(userPrefDelete(list.preferenceId));
    if (!removed.ok) return toastFailure();
    void clearItem('primaryUnitId');
    back();
  }

  return (
    <UnitPageFrame title={title} back={back} busy={busy || list.loading}>
      <UnitList list={list} onPress={press} ticked={toSetPrimary ? ticked : null} opens={!toSetPrimary} />
      {toSetPrimary && (ticked || list.primary) && (
        <SafeAreaView edges={['bottom']} style={styles.bar}>
          {ticked ? (
            <Button
              buttonText={translate('SETASPRIMARYUNIT')}
              onButtonPress={whenOnline(() => run(() => save(ticked)))}
              filledButtonStyle={styles.button}
            />
          ) : (
            <Button
              buttonText={translate('DONECAPS')}
              onButtonPress={whenOnline(() => run(remove))}
              filledButtonStyle={styles.button}
            />
          )}
        </SafeAreaView>
      )}
    </UnitPageFrame>
  );
}

const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    alignItems: 'center',
    padding: widthScale(12),
    borderTopLeftRadius: normalize(16),
    borderTopRightRadius: normalize(16),
    backgroundColor: colors.white,
    boxShadow: '0 -4px 16px rgba(0, 24, 106, 0.12)',
  },
  button: { width: isTablet ? widthScale(288) : '100%' },
});
