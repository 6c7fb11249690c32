import { touches } from '../touch';

// On the window, since a field that is pressed takes the focus before React hears of the press.
const listen = (
  type: 'pointerdown' | 'pointerup' | 'pointercancel' | 'wheel',
  told: (event: PointerEvent) => void,
) => window.addEventListener(type, (event) => told(event as PointerEvent), { capture: true, passive: true });

/** The whole control: the texts and pictures on it may change below the finger. */
const controlAt = (target: Element) => target.closest('button, input, [tabindex="0"]') ?? target;

listen('pointerdown', (event) => touches.begin(event, controlAt(event.target as Element)));
listen('pointerup', touches.end);
listen('pointercancel', touches.cancel); // the finger scrolls
listen('wheel', touches.cancel);

export const watchesTouches = {};
