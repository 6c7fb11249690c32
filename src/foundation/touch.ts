import { atom } from './atom';
import { pause } from './pause';

/** What devices and browsers tell alike of a view that was touched. */
export type TouchedView = Pick<
  Element,
  | 'isConnected'
  | 'childElementCount'
  | 'firstElementChild'
  | 'textContent'
  | 'getBoundingClientRect'
  | 'contains'
>;
type Place = { x: number; y: number };
/** `text` is what the target said when the finger came down, `time` when it was lifted. */
export type Tap = Place & { target: TouchedView; text: string | null; time: number };

/** What a control says, also when it is touched beside its text. The texts of a whole row change for many reasons. */
export function wordsOn(view: TouchedView): string | null {
  const inside = view.childElementCount === 1 && view.firstElementChild;
  if (inside) return wordsOn(inside);
  return view.childElementCount === 0 ? view.textContent : null;
}

/** A finger, or the button of a mouse. */
const isDown = atom(false);
let touch: Omit<Tap, 'time'> | null = null;

/** The last tap; null while a finger is down, and once the user has scrolled or dragged. */
export const lastTap = atom<Tap | null>(null);

/** In points: a finger that moves further means no tap. */
const wobble = 10;

/** Told by `platform/touches`, before the touched control hears of it. */
export const touches = {
  begin({ x, y }: Place, target: TouchedView) {
    touch = { x, y, target, text: wordsOn(target) };
    lastTap.set(null);
    isDown.set(true);
  },
  end({ x, y }: Place) {
    const isTap = touch && Math.hypot(x - touch.x, y - touch.y) <= wobble;
    lastTap.set(touch && isTap ? { ...touch, time: performance.now() } : null);
    isDown.set(false);
  },
  cancel() {
    lastTap.set(null);
    isDown.set(false);
  },
};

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
