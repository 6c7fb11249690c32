/*
 * Shows the ring in two uses: counting stock towards a total, and counting down days, where `text`
 * replaces the figures.
 */
import { CircularProgressBar } from '#/components/controls/ProgressRing';

import { show } from '../show';

/**
 * Progress is a percentage of the 48: 12 counted is 12 / 48 = 25. Change the total and the figures
 * in the states must follow.
 */
const counting = { isTakingInventory: true, label: 'Items Counted', size: 120, totalToShow: 48 };

export default show(CircularProgressBar, {
  hears: {},
  states: {
    'nothing counted': { ...counting, progress: 0, progressToShow: 0 },
    'some counted': { ...counting, progress: 25, progressToShow: 12 },
    'all counted': { ...counting, progress: 100, progressToShow: 48 },
    'longest text': {
      ...{ ...counting, progress: 99.9, progressToShow: 123456, totalToShow: 123457 },
      label: 'Emplacements terminés',
    },
    'many days left': { progress: 80, text: 24 },
    'some days left': { progress: 40, text: 12 },
    'few days left': { progress: 10, text: 3 },
    overdue: { progress: -3, text: -3 },
  },
});
