/*
 * Shows the progress rectangle beside a second one that is fixed at 1 of 1 with an empty label.
 * Only the first takes the state's properties, which `show` spreads over the common ones.
 */
import { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';

import { RectangleProgress } from '#/components/controls/ProgressBar';
import { translate } from '#/texts';

import { show } from '../show';

/** The boxes stand in a row. */
const Boxes = (props: ComponentProps<typeof RectangleProgress>) => (
  <View style={styles.row}>
    <RectangleProgress {...props} />
    <RectangleProgress progressToShow={1} totalToShow={1} label="" />
  </View>
);

/**
 * A state's own label replaces the common one, as in 'a large unit'.
 */
export default show(Boxes, {
  hears: {},
  common: { label: translate('LocationsCompleted') },
  states: {
    'some completed': { progressToShow: 2, totalToShow: 12 },
    'nothing to complete': { progressToShow: 0, totalToShow: 0 },
    'a large unit': { progressToShow: 19_999, totalToShow: 20_000, label: translate('ItemsCounted') },
  },
});

/**
 * `Boxes` reads this only when it is drawn, after the module has run.
 */
const styles = StyleSheet.create({ row: { flexDirection: 'row', gap: 16 } });
