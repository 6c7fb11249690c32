import {
  createContext,
  Fragment,
  PropsWithChildren,
  ReactNode,
  RefObject,
  useContext,
  useEffect,
  useEffectEvent,
  useId,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { KeyboardAvoidingView, Pressable, StyleProp, StyleSheet, View, ViewStyle } from 'react-native';
import { NavigationContext, NavigationRouteContext } from '@react-navigation/native';

import { os } from '#/foundation/device';
import { isTyping } from '#/foundation/platform/fieldFocus';
import { watchesTouches } from '#/foundation/platform/touches';
import { colors } from '#/foundation/theme';

import { useIsInFront } from '../useIsInFront';
import { ErrorBoundary } from './ErrorBoundary';
import { focusInside, leaveScreen, onBackKey, Opener } from './overlayFocus';
import { TapCover, useSettled } from './TapCover';

// From the lowest to the topmost; within a layer, the order of opening decides. What lies under a panel, the loader or
// a question can be neither pressed nor reached by keys or a screen reader; a banner and a toast leave the screen usable.
// A banner lies over panels: it can be the answer to a button in one.
const layers = ['panel', 'banner', 'loader', 'question', 'toast'] as const;
type Layer = (typeof layers)[number];

const isCovering = (layer: Layer) => layer !== 'banner' && layer !== 'toast';
const isDialog = (layer: Layer) => layer === 'panel' || layer === 'question';

type OverlayProps = {
  layer?: Layer;
  /** What a screen reader calls a panel or a question: its title. */
  name?: string;
  /** What the back key and Escape do. They never reach a lower layer, whether this one listens or not. */
  onClose?: () => void;
  /** A press outside the content closes as well: right for menus, wrong where something may have been typed. */
  closesBeside?: boolean;
  /** The colour over the screen; 'transparent' for a small pop-over. */
  shade?: string;
  /** Lays the content out on the whole screen; centred unless told otherwise. */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

type Entry = OverlayProps & { id: string; layer: Layer; inFront: boolean };

/**
 * Renders its children above the screen, for as long as it is mounted and its screen is in front. The children see the
 * screen's navigation, and the contexts around `OverlayHost`, but not the screen's own contexts.
 */
export function Overlay({ children, ...props }: OverlayProps) {
  const { put } = useContext(HostContext);
  const id = useId();
  const asOfScreen = useScreenWrapper();
  const inFront = useIsInFront();

  // On every render, before paint: text typed into the content must come back to it in the same tick.
  useLayoutEffect(() => {
    const layer = props.layer ?? 'panel';
    put(id, { ...props, id, layer, inFront, children: asOfScreen(children) });
  });
  useLayoutEffect(() => () => put(id, null), [id, put]);

  return null;
}

/**
 * For overlays opened from code, such as an awaited question. Returns a function that renders an element containing an
 * `Overlay`, until it is called with null or the screen unmounts.
 */
export function usePortal(): (element: ReactNode) => void {
  const { mountPortal } = useContext(HostContext);
  const id = useId();
  const asOfScreen = useScreenWrapper();
  useEffect(() => () => mountPortal(id, null), [id, mountPortal]);

  return (element) => mountPortal(id, element && asOfScreen(element));
}

/**
 * Content that `OverlayHost` renders still belongs to its screen: it sees that screen's navigation, and what it throws
 * is thrown again there, for the screen's own error boundary.
 */
function useScreenWrapper(): (content: ReactNode) => ReactNode {
  const navigation = useContext(NavigationContext);
  const route = useContext(NavigationRouteContext);
  const [fault, setFault] = useState<{ error: unknown } | null>(null);
  if (fault) throw fault.error;

  const wrap = (content: ReactNode) => (
    <ErrorBoundary fallback={() => null} onError={(error) => setFault({ error })}>
      <NavigationContext value={navigation}>
        <NavigationRouteContext value={route}>{content}</NavigationRouteContext>
      </NavigationContext>
    </ErrorBoundary>
  );
  return wrap;
}

const HostContext = createContext({
  put: (_id: string, _entry: Entry | null) => {},
  mountPortal: (_id: string, _portal: ReactNode) => {},
  isTyping,
  isAtWork: isTyping,
});

/** Returns whether somebody types, also while something lies over the field, such as the loader of a search. */
export const useTypingCheck = () => useContext(HostContext).isTyping;

/** Returns whether somebody types, or has a menu or dialog open: no time for a loader. */
export const useWorkCheck = () => useContext(HostContext).isAtWork;

const InOverlayContext = createContext(false);

/** An overlay makes room for the keyboard, so what it holds must not do that again. */
export const useIsInOverlay = () => useContext(InOverlayContext);

/** Mounted once, around everything the app renders. */
export function OverlayHost({ children }: PropsWithChildren) {
  const [entries, setEntries] = useState<readonly Entry[]>([]);
  const [portals, setPortals] = useState<Readonly<Record<string, ReactNode>>>({});
  const [openers] = useState(
    () =>
      new Map<
        string,
        { layer: Layer; wasTyping: boolean; opener: Opener; inFront: boolean; isClosed?: boolean }
      >(),
  );
  const topFrame = useRef<View>(null);

  const [host] = useState(() => ({
    put(id: string, entry: Entry | null) {
      // A screen that is kept behind another one leaves focus and keyboard alone: someone may be typing in front.
      const known = openers.get(id);
      if (entry && known) known.inFront = entry.inFront;
      else if (known) known.isClosed = true;
      else if (entry?.inFront && isCovering(entry.layer))
        openers.set(id, {
          layer: entry.layer,
          wasTyping: isTyping(),
          opener: leaveScreen(entry.layer === 'loader'),
          inFront: true,
        });
      setEntries((all) => {
        if (!entry) return all.filter((other) => other.id !== id);
        return all.some((other) => other.id === id)
          ? all.map((other) => (other.id === id ? entry : other))
          : [...all, entry];
      });
    },
    mountPortal: (id: string, portal: ReactNode) => setPortals((all) => ({ ...all, [id]: portal })),
    isTyping: () =>
      isTyping() || [...openers.values()].some(({ wasTyping, inFront }) => wasTyping && inFront),
    isAtWork: () =>
      isTyping() || [...openers.values()].some(({ layer, inFront }) => isDialog(layer) && inFront),
  }));

  const sorted = layers.flatMap((layer) => entries.filter((entry) => entry.layer === layer));
  const top = sorted.findLast((entry) => entry.inFront && isCovering(entry.layer));
  const topIndex = top ? sorted.indexOf(top) : -1;
  const topId = top?.id;

  useEffect(() => {
    // The innermost first: when several close at once, the focus ends where it was before the first of them opened. A
    // loader that has led to a dialog closes before it, and waits here: the focus comes back from both at once.
    // One that opens inside another has its opener before it is among the entries.
    for (const [id, { opener, inFront, isClosed }] of [...openers].reverse()) {
      if (!isClosed || entries.some((entry) => entry.id === id)) break;
      if (inFront) opener?.focus();
      openers.delete(id);
    }
  }, [entries, openers]);
  useEffect(() => {
    if (topId !== undefined) focusInside(topFrame.current);
  }, [topId]);

  const back = useEffectEvent(() => top?.onClose?.());
  const hasTop = top !== undefined;
  useEffect(() => (hasTop ? onBackKey(() => back()) : undefined), [hasTop]);

  return (
    <HostContext value={host}>
      <View style={styles.host} {...watchesTouches}>
        <View style={styles.host} collapsable={false} {...outOfReach(hasTop)}>
          {/* Edge to edge, Android's window no longer shrinks for the keyboard. Further in, this view would measure wrongly. */}
          <KeyboardAvoidingView behavior="padding" enabled={os === 'android'} style={styles.host}>
            {children}
          </KeyboardAvoidingView>
        </View>
        {Object.entries(portals).map(([id, portal]) => (
          <Fragment key={id}>{portal}</Fragment>
        ))}
        {sorted.map((entry, index) => (
          <Frame
            key={entry.id}
            entry={entry}
            frameRef={entry === top ? topFrame : undefined}
            covered={index < topIndex}
          />
        ))}
        <TapCover layer={topId} />
      </View>
    </HostContext>
  );
}

type FrameProps = { entry: Entry; frameRef?: RefObject<View | null>; covered: boolean };

function Frame({ entry, frameRef, covered }: FrameProps) {
  const { layer, name, onClose, closesBeside, shade = colors.modalBackground, style, children } = entry;
  const covering = isCovering(layer);
  const isSettled = useSettled();
  return (
    <View
      ref={frameRef}
      collapsable={false}
      style={[StyleSheet.absoluteFill, styles.frame, !entry.inFront && styles.hidden]}
      pointerEvents={covering ? 'auto' : 'box-none'}
      {...(isDialog(layer) && {
        role: 'dialog',
        'aria-label': name,
        'aria-modal': entry.inFront && !covered,
      })}
      {...(covering && { tabIndex: -1 })}
      {...outOfReach(covered)}
    >
      {covering && (
        <Pressable
          style={[StyleSheet.absoluteFill, { backgroundColor: shade }]}
          onPress={closesBeside && isSettled ? onClose : undefined}
          accessible={false}
          tabIndex={-1}
          aria-hidden
        />
      )}
      <KeyboardAvoidingView behavior="padding" pointerEvents="box-none" style={styles.host}>
        <View
          collapsable={false}
          pointerEvents={isDialog(layer) && !isSettled ? 'none' : 'box-none'}
          style={[styles.content, style]}
        >
          <InOverlayContext value>{children}</InOverlayContext>
        </View>
      </KeyboardAvoidingView>
    </View>
  );
}

// "inert" is known to browsers only; devices hide what is below from the screen reader.
// The view needs `collapsable={false}`: a device would create it only now, and take all its children out of the window for that.
const outOfReach = (covered: boolean) => ({ 'aria-hidden': covered || undefined, inert: covered });

const styles = StyleSheet.create({
  host: { flex: 1 },
  frame: { outlineStyle: 'solid', outlineWidth: 0 },
  hidden: { display: 'none' },
  content: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
