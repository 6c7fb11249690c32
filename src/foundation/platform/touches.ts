import type { GestureResponderEvent } from 'react-native';

import { touches, TouchedView } from '../touch';

const placeOf = ({ nativeEvent }: GestureResponderEvent) => ({ x: nativeEvent.pageX, y: nativeEvent.pageY });

/** For the view around the whole app: it sees every touch, and takes none. */
export const watchesTouches = {
  onTouchStartCapture: (event: GestureResponderEvent) =>
    touches.begin(placeOf(event), event.target as unknown as TouchedView),
  onTouchEndCapture: (event: GestureResponderEvent) => touches.end(placeOf(event)),
  onTouchCancelCapture: touches.cancel,
};
