import { progressOf } from '#/offline/progress';
import type { Reminder } from '#/session/reminder';
import { translate } from '#/texts';

import { CircularProgressBar } from './ProgressRing';

type Locations = Parameters<typeof progressOf>[0];

/** How far a unit's count has come. */
export function countParts(locations: Locations) {
  const progress = progressOf(locations);
  return [
    { label: translate('ItemsCounted'), ...progress.items },
    { label: translate('LocationsCompleted'), ...progress.locations },
  ];
}

export const CountRings = ({ locations, size }: { locations: Locations; size?: number }) =>
  countParts(locations).map(({ label, done, all }) => (
    <CircularProgressBar
      key={label}
      isTakingInventory
      size={size}
      label={label}
      progressToShow={done}
      totalToShow={all}
      progress={all ? (done / all) * 100 : 0}
    />
  ));

/** The days until the next inventory. */
export const DaysRing = ({ reminder, size }: { reminder: Reminder; size?: number }) => {
  const { daysLeft, daysInAll } = reminder;
  return (
    <CircularProgressBar
      size={size}
      text={daysLeft}
      progress={daysLeft < 0 ? daysLeft : (daysLeft / daysInAll) * 100}
    />
  );
};
