import NetInfo from '@react-native-community/netinfo';

import { os } from '#/foundation/device';
import { BASE_URL } from '#/foundation/settings';

import { fetchWithTimeout, uncached } from './timeout';

// Online means that the service can be reached: any answer from its origin counts. A system's own verdict does not:
// Android's stands against a network that blocks its probe, and would report a closed one as offline for ever.

const address = os === 'web' && BASE_URL === globalThis.location.origin ? '/' : BASE_URL;
const patience = 10_000;
/** Until the service is asked again. */
const interval = { online: 60_000, offline: 5000 };

NetInfo.configure({ reachabilityShouldRun: () => false });

// Where a browser describes its connection, NetInfo listens to that alone, and not every browser reports a loss there.
if (os === 'web')
  for (const event of ['online', 'offline']) globalThis.addEventListener(event, () => void NetInfo.refresh());

/** Reports at every change of the network, and whenever the service was asked. Returns the function that stops it. */
export function watchConnection(report: (isOnline: boolean) => void): () => void {
  let isOnline = false; // until the service has answered
  let timer: ReturnType<typeof setTimeout> | undefined;
  let newest = 0;

  function tell(next: boolean) {
    isOnline = next;
    report(next);
  }

  async function ask() {
    const mine = ++newest;
    const request = fetchWithTimeout(address, { method: 'HEAD', headers: uncached }, patience);
    const answered = await request.then(
      () => true,
      () => false,
    );
    if (mine !== newest) return;
    tell(answered);
    timer = setTimeout(ask, answered ? interval.online : interval.offline);
  }

  function stop() {
    newest++;
    clearTimeout(timer);
  }

  const stopListening = NetInfo.addEventListener(({ isConnected }) => {
    stop();
    tell(isConnected === true && isOnline);
    if (isConnected) timer = setTimeout(ask); // one question for the reports that come together
  });
  return () => {
    stopListening();
    stop();
  };
}
