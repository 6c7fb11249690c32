import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { CartSummary } from '#/api/cart';
import { colors, normalize, widthScale } from '#/foundation/theme';
import { useRights } from '#/session/rights';
import { whenOnline } from '#/store/online';
import { a11yLabel } from '#/texts/labels';

import { AcknowledgeAnnouncement } from '../bulletins/AcknowledgeAnnouncement';
import { HEADER_HEIGHT, useCartSummary } from './HeaderBar';
import { KeyboardBottomView } from '../quantities/KeyboardBottomView';
import { Loader } from '../layers/Loader';
import { navigation, openUnitSwitch } from '../navigation';
import { Notifications } from '../bulletins/Notifications';
import { OrderCutoff } from './OrderCutoff';
import { Overlay } from '../layers/Overlay';
import { RailProps, Tabbar } from './Tabbar';
import { OfflineText, TabHeader, useHeaderPanel } from './TabHeader';

type TabletFrameProps = RailProps & {
  children: ReactNode;
  /** Covers the screen with the loader. */
  busy?: boolean;
  /** Called when the accounts panel has changed the choice. */
  onAccountChange?: () => void;
  /** Called instead of opening the cart. */
  onCartPress?: () => void;
  /** Overrides the cart figures last received from the service. */
  summary?: CartSummary | null;
  /** 'action' keeps the accounts icon, which then does nothing. */
  accountHide?: boolean | 'action';
  /** Whether announcements that must be acknowledged stop the user here. */
  acknowledge?: boolean;
  /** Quantities are typed with the app's own keypad. */
  keypad?: boolean;
  /** The header's response to a press while offline. */
  offlineText?: OfflineText;
  /** Replaces the header. */
  notice?: ReactNode;
  /** One task with a way back: no rail and no icons. */
  task?: { title: string; trail?: string; back: () => void };

  // The app does not use this.
  /** Called whenever the keypad closes, not only by Done. */
  onDonePress?: () => void;
};

/** The frame around every tablet screen. */
export function TabletFrame({ children, busy = false, task, ...props }: TabletFrameProps) {
  const { internetCheck, showInternetBoxAlert, onChangeTab, acknowledge = true, notice } = props;
  return (
    <View style={styles.frame}>
      {!task && <Tabbar {...{ internetCheck, showInternetBoxAlert, onChangeTab }} />}
      <View style={styles.column}>
        {notice ??
          (task ? (
            <TabHeader headerText={task.title} trail={task.trail} showBack goBack={task.back} hideCartView />
          ) : (
            <WiredHeader {...props} />
          ))}
        <View style={styles.content}>
          {props.keypad ? (
            <KeyboardBottomView onDonePress={props.onDonePress}>{children}</KeyboardBottomView>
          ) : (
            children
          )}
        </View>
      </View>
      {acknowledge && <AcknowledgeAnnouncement />}
      {busy && <Loader />}
    </View>
  );
}

function WiredHeader(props: Omit<TabletFrameProps, 'children'>) {
  const { accountHide = false, offlineText } = props;
  const [open, setOpen] = useHeaderPanel<'accounts' | 'notifications'>();
  const { top } = useSafeAreaInsets();
  const may = useRights();
  const known = useCartSummary();
  const summary = props.summary ?? known;
  // The icons to the right of the bell shift the bell, and with it the panel below it.
  const besideBell = !may('ACCESS_MOBILE_APP_ORDERING_MODULE') ? 12 : summary?.itemCount ? 104 : 52;
  const online = (action: () => void) => whenOnline(action, offlineText);
  const openCart = () => navigation.navigate('TabScHome');
  const close = () => setOpen(null);
  return (
    <>
      <TabHeader
        showUnitName
        onUnitNamePress={online(openUnitSwitch)}
        accountHide={accountHide === true}
        onAlarmPress={accountHide ? undefined : online(() => setOpen('accounts'))}
        showBell
        onBellPress={online(() => setOpen('notifications'))}
        applyBellStyle={open === 'notifications'}
        onCartPress={online(props.onCartPress ?? openCart)}
        summary={summary}
        offlineText={offlineText}
      />
      {open === 'accounts' && (
        <Overlay name={a11yLabel('accounts')} style={styles.rightEdge}>
          <View style={styles.accounts}>
            <OrderCutoff onPressCross={close} onAccountChange={props.onAccountChange} />
          </View>
        </Overlay>
      )}
      {open === 'notifications' && (
        <Overlay
          name={a11yLabel('notifications')}
          shade="transparent"
          closesBeside
          onClose={close}
          style={[
            styles.belowBell,
            { paddingTop: top + HEADER_HEIGHT, paddingRight: widthScale(besideBell) },
          ]}
        >
          <Notifications closeNotificationModal={close} />
        </Overlay>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, flexDirection: 'row', backgroundColor: colors.screenBackground },
  column: { flex: 1 },
  content: { flex: 1 },
  rightEdge: { alignItems: 'flex-end' },
  accounts: {
    flex: 1,
    width: '36%',
    minWidth: 320,
    borderTopLeftRadius: normalize(16),
    overflow: 'hidden',
    backgroundColor: colors.white,
  },
  belowBell: { alignItems: 'flex-end', justifyContent: 'flex-start' },
});
