import { BottomFloatingButton } from '#/components/search/BottomFloatingButton';

import { noted, show } from '../show';

export default show(BottomFloatingButton, {
  hears: { onPressText: noted, onPressMic: noted, onPressScan: noted },
  wide: true,
  height: 260,
  states: { 'over a screen': {} },
});
