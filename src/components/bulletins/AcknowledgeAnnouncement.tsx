import { NavigationRouteContext } from '@react-navigation/native';
import { ReactNode, useContext, useEffect, useEffectEvent, useState } from 'react';

import type { Bulletin } from '#/api/announcements';
import { toastFailure } from '#/api/toastFailure';
import { useAtom } from '#/foundation/atom';
import { isTablet } from '#/foundation/device';
import { bulletinsAskedAt, loadBulletins, reportRead } from '#/session/bulletins';
import { whenOnline } from '#/store/online';
import { asList } from '#/store/read';
import { useAppSelector } from '#/store/store';
import { translate } from '#/texts';

import { Dialog } from '../layers/Dialog';
import { Loader } from '../layers/Loader';
import { useTypingCheck } from '../layers/Overlay';
import { inputFocusRegistry } from '../quantities/inputFocusRegistry';
import { useBusy } from '../useBusy';
import { bulletinAge, bulletinDate, mustAcknowledge } from './bulletins';
import { BulletinText } from './BulletinText';

type Host = {
  title: () => string;
  button: () => string;
  time: (dateTimeCreated: string | null, now: Date) => string;
  /**
   * Offline, the button is refused and the announcement stays. Otherwise the failed request dismisses it, so that
   * counting can go on.
   */
  refusesOffline: boolean;
  showsLoader: boolean;
  tellsFailure: boolean;
};

const anyScreen: Host = {
  title: () => 'Announcement', // English in every language, like the button
  button: () => 'ACKNOWLEDGE',
  time: bulletinAge,
  refusesOffline: false,
  showsLoader: false,
  tellsFailure: false,
};
const hosts: Partial<Record<string, Host>> = {
  DashBoardScreen: {
    title: () => translate('Announcements'),
    button: () => translate('Acknowledge').toUpperCase(),
    time: isTablet ? bulletinDate : bulletinAge,
    refusesOffline: true,
    showsLoader: true,
    tellsFailure: false,
  },
  NotificationBoard: {
    ...anyScreen,
    title: () => translate('Announcements'),
    showsLoader: true,
    tellsFailure: true,
  },
};

/**
 * Covers its screen while announcements must be acknowledged, and shows them one after the other. They can arrive at any
 * time, and never come up over a field that somebody types in.
 */
export function AcknowledgeAnnouncement() {
  const host = hosts[useContext(NavigationRouteContext)?.name ?? ''] ?? anyScreen;
  const list = asList(useAppSelector((state) => state.notificationReducer.bulletin));
  const [next] = mustAcknowledge(list);
  const [answered, setAnswered] = useState<Bulletin[] | null>(null);
  const now = useAtom(bulletinsAskedAt);
  const { busy, run } = useBusy();

  async function acknowledge({ id }: Bulletin) {
    setAnswered(list); // after a failure it is shown again with the next list
    const isTaken = await reportRead([id]);
    if (!isTaken && host.tellsFailure) toastFailure();
    if (isTaken && mustAcknowledge(list).length === 1) await loadBulletins();
  }

  if (busy && host.showsLoader) return <Loader />;
  if (!next || answered === list) return null;
  const press = () => void run(() => acknowledge(next));
  return (
    <WhenNobodyTypes>
      <Dialog
        title={host.title()}
        width={512}
        buttons={[{ text: host.button(), onPress: host.refusesOffline ? whenOnline(press) : press }]}
      >
        <BulletinText bulletin={next} time={host.time(next.dateTimeCreated, now)} />
      </Dialog>
    </WhenNobodyTypes>
  );
}

function WhenNobodyTypes({ children }: { children: ReactNode }) {
  const isTyping = useTypingCheck();
  // The keypad takes the focus from a field before it has found the next one.
  const mustWait = () => isTyping() || inputFocusRegistry.focused.get() !== null;
  const [waits, setWaits] = useState(mustWait);
  const look = useEffectEvent(() => setWaits(mustWait()));
  useEffect(() => {
    if (!waits) return;
    const timer = setInterval(() => look(), 500);
    return () => clearInterval(timer);
  }, [waits]);
  return waits ? null : children;
}
