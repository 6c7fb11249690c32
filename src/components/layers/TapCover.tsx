import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react';
import { GestureResponderEvent, StyleSheet, View } from 'react-native';

import { atom, useAtom } from '#/foundation/atom';

import { navigation } from '../navigation';
import { leavesFocus } from '../quantities/fieldFocus';

/** In ms; the second tap of a double tap comes up to 300 ms after the first. */
const doubleTapTime = 400;

/** False in the first moments of a component: a tap in them was meant for what stood there before. */
export function useSettled(): boolean {
  const [isSettled, setSettled] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(true), doubleTapTime);
    return () => clearTimeout(timer);
  }, []);
  return isSettled;
}

/** In points: the second tap strays this far from the first. */
const reach = 30;

let lastTap = { place: { left: 0, top: 0 }, time: 0, isDown: false };
const onRelease = () => void (lastTap.isDown = false);

/** For the view around the whole app: it sees every touch, and takes none. */
export const watchesTaps = {
  onStartShouldSetResponderCapture({ nativeEvent: { pageX, pageY } }: GestureResponderEvent): boolean {
    lastTap = { place: { left: pageX - reach, top: pageY - reach }, time: Date.now(), isDown: true };
    return false;
  },
  onTouchEndCapture: onRelease,
  onPointerUp: onRelease,
};

const moves = atom(0);

/**
 * For a press that puts one control in another's place, or gives it another meaning: rows move up when one of them
 * leaves, an open search has its cross where its icon was, and Back leads on from the next level.
 */
export function useTapCover(change: unknown): void {
  useLayoutEffect(() => moves.set(moves.get() + 1), [change]);
}

/**
 * Lies for a moment where the screen was tapped last, whenever another screen or layer has come to the front: the
 * second tap of a double tap on Back would press the Back of the screen below, and that on NO what the question hid.
 * After quick work under a loader it would find its button at rest again, or with another meaning.
 */
export function TapCover({ layer = '' }: { layer?: string }) {
  const screen = useSyncExternalStore(onScreenChange, currentScreen, currentScreen);
  return <Cover key={`${screen} ${layer} ${useAtom(moves)}`} />;
}

/**
 * None after slow work: the next press is meant. A slow device may take its time to render, though. And none below a
 * finger that is still down: its press has changed nothing yet, and would be lost.
 */
function placeOfTap() {
  const { place, time, isDown } = lastTap;
  return !isDown && Date.now() - time < 2 * doubleTapTime ? place : null;
}

function Cover() {
  const [place] = useState(placeOfTap);
  if (useSettled() || !place) return null;
  return <View collapsable={false} style={[styles.cover, place]} {...leavesFocus} />;
}

const currentScreen = () => (navigation.isReady() ? navigation.getCurrentRoute()?.key : undefined);
const onScreenChange = (changed: () => void) => navigation.addListener('state', changed);

const styles = StyleSheet.create({ cover: { position: 'absolute', width: 2 * reach, height: 2 * reach } });
