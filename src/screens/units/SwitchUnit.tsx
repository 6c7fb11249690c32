import { RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { Unit } from '#/api/units';
import { ToastMessage } from '#/components/layers/Banner';
import { TextLink } from '#/components/controls/TextLink';
import { leaveHome } from '#/components/homes';
import { showHome, type StackParams } from '#/components/navigation';
import { useBusy } from '#/components/useBusy';
import { useGoBack } from '#/components/useGoBack';
import { isTablet, os } from '#/foundation/device';
import { toast } from '#/foundation/messages';
import { colors, textBold, textRegular, widthScale } from '#/foundation/theme';
import { switchUnit } from '#/session/signIn/switchUnit';
import { useAppSelector } from '#/store/store';
import { translate } from '#/texts';

import { UnitList, UnitRow } from './UnitList';
import { UnitPageFrame } from './UnitPageFrame';
import { useUnitList } from './useUnitList';

/** Changes to another unit; the one that a sign-in opens stands above the others. */
export function SwitchUnit() {
  const title = useRoute<RouteProp<StackParams, 'SwitchUnit'>>().params?.title;
  const navigation = useNavigation();
  const goBack = useGoBack();
  const list = useUnitList({ lasting: true });
  const { primary } = list;
  const current = useAppSelector((state) => state.inventoryReducer.selectedUnit);
  const sending = useAppSelector((state) => state.inventoryReducer.upsyncInProgress);
  const { busy, run } = useBusy();
  const [switched, setSwitched] = useState(false);

  const change = (unit: Unit) =>
    run(async () => {
      const { switched: isDone, message } = await switchUnit(unit);
      if (message) toast.error(translate(message));
      if (isDone) setSwitched(true);
    });

  function back() {
    // On a tablet the screen below may show a product or an order of the former unit.
    if (isTablet && switched) showHome('DashBoardScreen');
    else if (navigation.canGoBack()) goBack();
    else leaveHome('SwitchUnit');
  }

  const choosePrimary = () =>
    navigation.navigate('SelectUnit', {
      title: translate('SelectYourPrimaryUnit'),
      toSetPrimary: true,
      fromSwitchUnit: true,
      ticked: primary ?? current,
    });

  return (
    <UnitPageFrame title={title} back={back} busy={busy || list.loading}>
      <UnitList
        list={list}
        onPress={change}
        ticked={current}
        apart={primary}
        header={
          <View style={styles.primary}>
            <View style={styles.row}>
              <Text role="heading" style={styles.label}>
                {translate('PRIMARYUNIT1')}
              </Text>
              <TextLink text={translate(primary ? 'Change' : 'selectUnit')} onPress={choosePrimary} />
            </View>
            {primary ? (
              <UnitRow unit={primary} onPress={change} ticked={current} />
            ) : (
              <Text style={styles.none}>{translate('NoUnitSelected')}</Text>
            )}
          </View>
        }
      />
      {sending && <ToastMessage type={4} top={os === 'ios' ? 68 : 45} ShouldShowLoader />}
    </UnitPageFrame>
  );
}

const side = widthScale(isTablet ? 8 : 16);

const styles = StyleSheet.create({
  primary: { marginBottom: 12, borderBottomWidth: 8, borderBottomColor: colors.grayBlueShed },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingLeft: side,
  },
  label: { ...textBold(12, colors.greenText), letterSpacing: 0.5 },
  none: { paddingHorizontal: side, paddingBottom: 16, ...textRegular(14, colors.grayScale3) },
});
