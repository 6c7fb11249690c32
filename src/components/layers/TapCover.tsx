import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';

import { atom, useAtom } from '#/foundation/atom';
import { leavesFocus } from '#/foundation/platform/fieldFocus';
import { isAt, lastTap, Tap, tapCover, TouchedView } from '#/foundation/touch';

import { navigation } from '../navigation';

/** In ms; the second tap of a double tap comes up to 350 ms after the first. */
const doubleTapTime = 400;
const coverTime = 450;

/** False in the first moments of a component: a tap in them was meant for what stood there before. */
export function useSettled(time = doubleTapTime): boolean {
  const [isSettled, setSettled] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(true), time);
    return () => clearTimeout(timer);
  }, [time]);
  return isSettled;
}

const changes = atom(0);
const coverTap = () => changes.set(changes.get() + 1);

/** For a press after which the same control, at the same place, does something else: the second tap would undo it. */
export function useTapCover(change: unknown): void {
  useLayoutEffect(coverTap, [change]);
}

/**
 * A tap reaches what the user saw when the finger came down, or nothing. So the place of the last tap is covered for a
 * moment when the tapped control leaves it, or is hidden by another screen or layer. Lists see to themselves, as a cover
 * would keep them from being scrolled.
 */
export function TapCover({ layer = '' }: { layer?: string }) {
  const screen = useSyncExternalStore(onScreenChange, currentScreen, currentScreen);
  useEffect(() => lastTap.subscribe(() => watch(lastTap.get())), []);
  return <Cover key={`${screen} ${layer} ${useAtom(changes)}`} />;
}

type TappedList = { view: () => TouchedView | null; rest: (time: number) => void };
const lists = new Set<TappedList>();

/** `rest` is called when what was tapped in the list has moved: its rows must take no press for so many milliseconds. */
export function listensToTaps(list: TappedList): () => void {
  lists.add(list);
  return () => void lists.delete(list);
}
const listAround = (tap: Tap) =>
  [...lists].find((list) => list.view()?.contains(tap.target as unknown as Node));

/** After slow work the next press is meant. A slow device may take its time to render, though. */
const isFresh = (tap: Tap) => performance.now() - tap.time < 2 * doubleTapTime;

function watch(tap: Tap | null, list = tap && listAround(tap)): void {
  if (!tap || tap !== lastTap.get() || !isFresh(tap)) return;
  const isInList = isAt(tap, list?.view());
  const stands = tap.target.isConnected && (isAt(tap, tap.target) || !tap.isInside);
  if (stands && (isInList || !list)) requestAnimationFrame(() => watch(tap, list));
  else if (isInList) list?.rest(coverTime);
  else coverTap();
}

/** In points: the second tap strays this far from the first. */
const reach = 30;

function placeOfTap() {
  const tap = lastTap.get();
  return tap && isFresh(tap) ? { left: tap.x - reach, top: tap.y - reach } : null;
}

function Cover() {
  const [place] = useState(placeOfTap);
  if (useSettled(coverTime) || !place) return null;
  const remember = (view: View | null) => tapCover.set(view as unknown as TouchedView | null);
  return <View ref={remember} collapsable={false} style={[styles.cover, place]} {...leavesFocus} />;
}

const currentScreen = () => (navigation.isReady() ? navigation.getCurrentRoute()?.key : undefined);
const onScreenChange = (changed: () => void) => navigation.addListener('state', changed);

const styles = StyleSheet.create({ cover: { position: 'absolute', width: 2 * reach, height: 2 * reach } });
