import type { ViewStyle } from 'react-native';

import { atom } from './atom';
import { pause } from './pause';

/** What devices and browsers tell alike of a view that was touched. */
export type TouchedView = Pick<Element, 'isConnected' | 'getBoundingClientRect' | 'contains'>;
type Place = { x: number; y: number };
/**
 * `isInside` is false where the finger came down outside the target's box: browsers hit up to 1 px beside it, and on
 * devices a text in a text has none. `time` is when the finger was lifted.
 */
export type Tap = Place & { target: TouchedView; isInside: boolean; time: number };

/** 0 on the view itself. */
export function distanceTo(view: Pick<TouchedView, 'getBoundingClientRect'>, { x, y }: Place): number {
  const { left, right, top, bottom } = view.getBoundingClientRect();
  return Math.hypot(Math.max(left - x, 0, x - right), Math.max(top - y, 0, y - bottom));
}

export const isAt = (place: Place, view: TouchedView | null | undefined) =>
  Boolean(view) && distanceTo(view!, place) === 0;

/** For a style: or a browser would scroll or zoom with the finger. Devices don't know this property. */
export const keepsTouch = { touchAction: 'none' } as ViewStyle;

/** A finger, or the button of a mouse. */
const isDown = atom(false);
let touch: Omit<Tap, 'time'> | null = null;

/** Lies over the place of the last tap for a moment. A touch of it is no tap. */
export const tapCover = atom<TouchedView | null>(null);

/** The last tap; null while a finger is down elsewhere than on its cover, and once the user has scrolled or dragged. */
export const lastTap = atom<Tap | null>(null);

/** In points: a finger that moves further means no tap. */
const wobble = 10;

/** Told by `platform/touches`, before the touched control hears of it. */
export const touches = {
  begin({ x, y }: Place, target: TouchedView) {
    touch = target === tapCover.get() ? null : { x, y, target, isInside: isAt({ x, y }, target) };
    if (touch) lastTap.set(null);
    isDown.set(true);
  },
  end({ x, y }: Place) {
    if (touch) {
      const isTap = Math.hypot(x - touch.x, y - touch.y) <= wobble;
      lastTap.set(isTap ? { ...touch, time: performance.now() } : null);
    }
    isDown.set(false);
  },
  cancel() {
    lastTap.set(null);
    isDown.set(false);
  },
};

export const isPressing = () => isDown.get();

const longestPress = 5000; // the release is lost when the touched view has gone

/** Waits until no finger is down, and the press has done its work. */
export async function released(): Promise<void> {
  if (isDown.get()) {
    let stop = () => {};
    const isUp = new Promise<void>((resolve) => (stop = isDown.subscribe(resolve)));
    await Promise.race([isUp, pause(longestPress)]);
    stop();
    isDown.set(false);
  }
  await pause(0);
}

const sameAim = 2000; // in ms: so soon after a press, another one is meant for the same place

/** Waits until the presses have ended, before something moves that nobody has pressed. */
export async function pressesEnded(): Promise<void> {
  await released();
  while (isDown.get() || performance.now() - (lastTap.get()?.time ?? -Infinity) < sameAim)
    await pause(100).then(released);
}
