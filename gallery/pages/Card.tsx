/*
 * Shows the card once around a line of text and once with no children at all.
 */
import { Text } from 'react-native';

import { Card } from '#/components/controls/Card';

import { show } from '../show';

export default show(Card, {
  hears: {},
  states: { filled: { children: <Text>Weekly budget</Text> }, empty: {} },
});
