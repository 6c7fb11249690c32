/*
 * Shows the frame around forms, in the middle or at either side.
 */
import { ScrollView } from 'react-native';

import { Button } from '#/components/controls/Button';
import { FormFrame } from '#/components/fields/FormFrame';
import { isTablet } from '#/foundation/device';

import { closes, show } from '../show';

/**
 * Makes a scrolling column of buttons. With 40 rows the 39 gaps of 16 alone take 624, more than
 * the page's height of 420, so the content has to scroll.
 */
const content = (rows: number) => (
  <ScrollView contentContainerStyle={{ padding: 16, gap: 16 }}>
    {Array.from({ length: rows }, (_, index) => (
      <Button key={index} buttonText={`Reason ${index + 1}`} isEmptyButton />
    ))}
  </ScrollView>
);

/**
 * The sides come with widths of their own, 360 and 420; the middle keeps the default.
 */
export default show(FormFrame, {
  hears: { onClose: closes },
  opens: isTablet, // on phones it is a screen, not a layer
  height: 420,
  common: { title: 'Inventory Reminder', children: content(3) },
  states: {
    'in the middle': {},
    'at the left': { place: 'left', width: 360 },
    'at the right': { place: 'right', width: 420 },
    'longest text': {
      title: 'Confirmation that the inventory of this unit is closed for the fiscal week',
      children: content(40),
    },
  },
});
