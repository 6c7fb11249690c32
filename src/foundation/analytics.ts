import type { PostHog } from 'posthog-react-native';

import { os } from './device';
import { ANALYTICS_HOST, ANALYTICS_KEY } from './settings';

// Events and crash reports go to one service. Without a key nothing is collected, and its code is not even loaded.
// No line holds a token, a header or a body.

export type AnalyticsEventName =
  | 'ApplicationLaunched'
  | 'SignIn'
  | 'Dashboard'
  | 'Notifications'
  | 'OrderApprovals'
  | 'OrderGuides'
  | 'Catalog'
  | 'OrderHistory'
  | 'ShoppingLists'
  | 'ReceivingHome'
  | 'Receiving'
  | 'Inventory'
  | 'GlobalTextSearchScreen'
  | 'GlobalVoiceSearchScreen'
  | 'GlobalBarcodeSearchScreen'
  | 'EnhancedBarcodeFound'
  | 'ShoppingListAddedToCart'
  | 'New_Shopping_List'
  | 'CloseInventoryScreen'
  | 'InventoryClosed'
  | 'ShoppingCart'
  | 'Order_Placed';
type EventParameters = Record<string, string | number | null | undefined>;

/** The signed-in user's name and unit; null before a sign-in. */
type WhoIsHere = () => { username: string; unitId: string } | null;

const keptLines = 200;
const lines: string[] = [];
let whoIsHere: WhoIsHere = () => null;
let client: Promise<PostHog | null> = Promise.resolve(null);

/** Called once by the root, which knows the store. */
export function startReports(who: WhoIsHere): void {
  whoIsHere = who;
  if (!ANALYTICS_KEY) return;
  client = import('posthog-react-native')
    .then(
      ({ PostHog }) =>
        new PostHog(ANALYTICS_KEY, { host: ANALYTICS_HOST || undefined, captureAppLifecycleEvents: false }),
    )
    .catch(() => null);
}

type RejectionTracking = { allRejections: boolean; onUnhandled: (id: number, reason: unknown) => void };
type Hermes = { enablePromiseRejectionTracker?: (options: RejectionTracking) => void };

/** Hands every uncaught error and rejection to the crash reporter; the app goes on. */
export function catchUncaughtErrors(): void {
  if (os === 'web') {
    globalThis.addEventListener('error', (event) => recordError(event.error ?? event.message));
    globalThis.addEventListener('unhandledrejection', (event) => recordError(event.reason));
  } else {
    ErrorUtils.setGlobalHandler((error: unknown) => recordError(error));
    // React Native tracks rejected promises in development only.
    (globalThis as { HermesInternal?: Hermes }).HermesInternal?.enablePromiseRejectionTracker?.({
      allRejections: true,
      onUnhandled: (_id, reason) => recordError(reason),
    });
  }
}

export function logEvent(name: AnalyticsEventName, parameters: EventParameters): void {
  const given = Object.fromEntries(Object.entries(parameters).map(([key, value]) => [key, value ?? null]));
  void client.then((reports) => reports?.capture(name, given));
}

export function setUserId(id: string): void {
  void client.then((reports) => reports?.identify(id));
}

export function recordError(error: unknown): void {
  const recent = lines.join('\n');
  void client.then((reports) => reports?.captureException(error, { recent }));
}

/** Adds a line to the next crash report. */
export function logConsolesOnCrashlytics(message = ''): void {
  const who = whoIsHere();
  lines.push(who ? `${breadcrumbTag(who.username, who.unitId)}_(${message})` : message);
  if (lines.length > keptLines) lines.shift();
}

/** Tells users and units apart without naming them: a short hash, always the same for the same two. */
function breadcrumbTag(username: string, unitId: string): string {
  let hash = 0x811c9dc5;
  for (const char of `${username}|${unitId}`) hash = Math.imul(hash ^ (char.codePointAt(0) ?? 0), 0x01000193);
  return (hash >>> 0).toString(36);
}
