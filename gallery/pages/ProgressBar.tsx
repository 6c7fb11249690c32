/*
 * Shows the progress bar at fixed counts; it hears no messages, so only the given numbers decide
 * what is drawn. The total of 0 covers the case where progress can't be divided by it.
 */
import { ProgressBar } from '#/components/controls/ProgressBar';

import { show } from '../show';

export default show(ProgressBar, {
  hears: {},
  common: { label: 'Items Counted' },
  states: {
    'some counted': { progress: 3, total: 10 },
    'nothing counted': { progress: 0, total: 5 },
    'nothing to count': { progress: 0, total: 0 },
    'almost everything counted': { progress: 1999, total: 2000 },
    'everything counted, without texts': { progress: 48, total: 48, hideProgressText: true },
  },
});
