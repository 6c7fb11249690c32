import { NavigationContext } from '@react-navigation/native';
import { useContext, useEffect, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { CartSummary } from '#/api/cart';
import { images } from '#/foundation/images';
import { colors, FONT_FAMILY, normalize, textBold, textRegular, textSize } from '#/foundation/theme';
import { useRights } from '#/session/rights';
import { useIsOnline, whenOnline } from '#/store/online';
import { asList } from '#/store/read';
import { servesSeveral, useLoginInfo } from '#/store/signedIn';
import { useAppSelector } from '#/store/store';
import { translate } from '#/texts';
import { a11yLabel } from '#/texts/labels';

import { BudgetClip, TabBudgetHeader } from './BudgetStatus';
import { Button } from '../controls/Button';
import { DecorativeImage } from '../controls/DecorativeImage';
import { CartButton, HeaderBar, useBudgets, useCartSummary } from './HeaderBar';
import { IconButton, TOUCH_TARGET } from '../controls/IconButton';

type TabHeaderProps = {
  /** The unit and its accounts at the left; otherwise a title. */
  showUnitName?: boolean;
  onUnitNamePress?: () => void;
  headerText?: string;
  /** The screen that led here, before the title. It cannot be pressed. */
  trail?: string;
  showBack?: boolean;
  goBack?: () => void;
  /** A receipt's state after the title, and the arrow that shows or hides what is known of it. */
  showInProgressView?: boolean;
  onPressInfoDropdown?: () => void;
  showReceiptInfo?: boolean;
  showCross?: boolean;
  onPressCross?: () => void;
  /** Shown below the screen's own header. */
  isSecondBar?: boolean;
} & IconGroupProps &
  ReceiptActionsProps;

type IconGroupProps = {
  hideCartView?: boolean;
  accountHide?: boolean;
  /** Without it the accounts icon only tells whether a cut-off is near. */
  onAlarmPress?: () => void;
  showBell?: boolean;
  /** Without it the bell only tells whether something is unread. */
  onBellPress?: () => void;
  /** Whether the bell's panel is open. */
  applyBellStyle?: boolean;
  onCartPress?: () => void;
  /** Overrides the cart figures last received from the service. */
  summary?: CartSummary | null;
  offlineText?: OfflineText;
};
export type OfflineText = Parameters<typeof whenOnline>[1];

type ReceiptActionsProps = {
  showReceiptIcon?: boolean;
  onTrashPress?: () => void;
  showEditIcon?: boolean;
  onPressEdit?: () => void;
  onPlusPress?: () => void;
  onPressRejectAll?: () => void;
  rejectAllDisabled?: boolean;
  onPressMarkAsReceived?: () => void;
  /** Despite the name, true disables the button. */
  canCloseReceipt?: boolean;
};

/** The title bar of tablet screens. */
export function TabHeader(props: TabHeaderProps) {
  return (
    <HeaderBar
      isSecondBar={props.isSecondBar}
      right={
        <>
          {props.showReceiptIcon && <ReceiptActions {...props} />}
          {!props.hideCartView && <IconGroup {...props} />}
          {props.showCross && (
            <IconButton picture="Close" name={a11yLabel('close')} onPress={props.onPressCross} />
          )}
        </>
      }
    >
      {props.showUnitName ? <UnitBlock onPress={props.onUnitNamePress} /> : <TitleRow {...props} />}
    </HeaderBar>
  );
}

function UnitBlock({ onPress }: { onPress?: () => void }) {
  const info = useLoginInfo();
  const unit = useAppSelector((state) => state.inventoryReducer.selectedUnit);
  const accounts = asList(useAppSelector((state) => state.dashBoardReducer.accounts));
  const canSwitch = servesSeveral(info?.unitId);
  return (
    <Pressable role="button" disabled={!canSwitch} onPress={onPress} style={styles.unit}>
      <Text numberOfLines={1} style={[styles.unitName, canSwitch && styles.link]}>
        {unit ? `${unit.unitName ?? ''} - #${unit.unitCode ?? ''}` : ' '}
      </Text>
      <Text numberOfLines={1} style={styles.small}>
        {accounts.length}
        {'  '}
        {translate('accounts')}
      </Text>
    </Pressable>
  );
}

function TitleRow({ headerText = '', ...props }: TabHeaderProps) {
  return (
    <View style={styles.row}>
      {props.showBack && <IconButton picture="Back" name={a11yLabel('back')} onPress={props.goBack} />}
      {props.trail !== undefined && (
        <>
          <Text numberOfLines={1} style={[styles.title, styles.trail]}>
            {props.trail}
          </Text>
          <DecorativeImage source={images.RightArrow} style={styles.chevron} />
        </>
      )}
      <Text role="heading" numberOfLines={1} style={styles.title}>
        {headerText}
      </Text>
      {props.showInProgressView && (
        <>
          <InProgressChip />
          <IconButton
            picture="DownArrow"
            name={translate('details')}
            size={14}
            onPress={props.onPressInfoDropdown}
            style={props.showReceiptInfo && styles.turned}
          />
        </>
      )}
    </View>
  );
}

/** The state of every receipt that can be edited. */
export const InProgressChip = () => (
  <View style={styles.pill}>
    <View style={styles.pillDot} />
    <Text style={styles.pillText}>{translate('INPROGRESS')}</Text>
  </View>
);

function IconGroup({ offlineText, ...props }: IconGroupProps) {
  const may = useRights();
  const budgets = useBudgets();
  const known = useCartSummary();
  const accounts = asList(useAppSelector((state) => state.dashBoardReducer.accounts));
  const bulletins = asList(useAppSelector((state) => state.notificationReducer.bulletin));
  const [open, setOpen] = useHeaderPanel<'budget'>();
  return (
    <>
      {budgets[0] && (
        <BudgetClip budget={budgets[0]} onPress={whenOnline(() => setOpen('budget'), offlineText)} />
      )}
      {open && <TabBudgetHeader budgetResponse={budgets} onCross={() => setOpen(null)} />}
      {!props.accountHide && (
        <IconButton
          picture="Accounts"
          name={a11yLabel('accounts')}
          color={null}
          dot={accounts.some(({ accountCutOffTimes }) => accountCutOffTimes?.[0]?.isCloseToCutoff)}
          disabled={!props.onAlarmPress}
          onPress={props.onAlarmPress}
        />
      )}
      {props.showBell && (
        <IconButton
          picture="Bell"
          name={a11yLabel('notifications')}
          dot={bulletins.some(({ unRead }) => unRead)}
          disabled={!props.onBellPress}
          onPress={props.onBellPress}
          style={props.applyBellStyle && styles.behindBell}
        />
      )}
      {may('ACCESS_MOBILE_APP_ORDERING_MODULE') && (
        <CartButton summary={props.summary ?? known} onPress={props.onCartPress} />
      )}
    </>
  );
}

/** What a header has opened over its screen, if anything. It closes when the connection drops or the screen leaves. */
export function useHeaderPanel<Name extends string>() {
  const navigation = useContext(NavigationContext);
  const isConnected = useIsOnline();
  const [open, setOpen] = useState<Name | null>(null);
  if (open !== null && !isConnected) setOpen(null);
  useEffect(() => navigation?.addListener('blur', () => setOpen(null)), [navigation]);
  return [open, setOpen] as const;
}

function ReceiptActions(props: ReceiptActionsProps) {
  return (
    <>
      <IconButton picture="Trash" name={a11yLabel('delete')} onPress={props.onTrashPress} />
      {props.showEditIcon && (
        <IconButton picture="Edit" name={a11yLabel('edit')} onPress={props.onPressEdit} />
      )}
      <IconButton picture="Plus" name={a11yLabel('plus')} onPress={props.onPlusPress} />
      <View style={styles.divider} />
      <Button
        buttonText={translate('rejectAll').toUpperCase()}
        disabled={props.rejectAllDisabled}
        disabledColor="#FFDD85"
        onButtonPress={props.onPressRejectAll}
        filledButtonStyle={[styles.action, { backgroundColor: '#FFDD85' }]}
        filledbuttonText={styles.actionText}
        disabledEmptyButtonStyle={styles.faded}
      />
      <Button
        buttonText={translate('markAsReceived').toUpperCase()}
        disabled={props.canCloseReceipt}
        disabledColor="#DFE2E2"
        onButtonPress={props.onPressMarkAsReceived}
        filledButtonStyle={[styles.action, { backgroundColor: '#FFBF5F' }]}
        filledbuttonText={styles.actionText}
        disabledEmptybuttonText={{ color: '#8C9798' }}
      />
    </>
  );
}

const styles = StyleSheet.create({
  unit: {
    minHeight: TOUCH_TARGET,
    maxWidth: '100%',
    alignSelf: 'flex-start',
    justifyContent: 'center',
    paddingHorizontal: 12,
  },
  unitName: textBold(16),
  link: { color: colors.blueShade, textDecorationLine: 'underline' },
  small: textRegular(12, colors.grayScale3),
  row: { flexDirection: 'row', alignItems: 'center' },
  title: { flexShrink: 1, paddingHorizontal: 12, ...textBold(18) },
  trail: { color: colors.blueShade, fontFamily: FONT_FAMILY.LatoRegular },
  chevron: { width: 14, height: 14, resizeMode: 'contain', tintColor: colors.grayScale3 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: normalize(14),
    backgroundColor: '#FFF4D9',
  },
  pillDot: { width: 8, height: 8, borderRadius: 4, backgroundColor: '#F1AA48' },
  pillText: textBold(11, '#846548'),
  turned: { transform: [{ rotate: '180deg' }] },
  behindBell: { borderRadius: TOUCH_TARGET / 2, backgroundColor: '#E3F2FD' },
  divider: { width: 1, height: 28, marginHorizontal: 10, backgroundColor: colors.borderGray },
  action: { flexShrink: 1, marginHorizontal: 4 },
  actionText: { color: '#2C3A3A', fontSize: textSize(13) },
  faded: { opacity: 0.6 },
});
