import { StyleSheet, Text } from 'react-native';

import { BottomSheet } from '#/components/layers/BottomSheet';
import { textRegular } from '#/foundation/theme';

import { closes, show } from '../show';

const styles = StyleSheet.create({
  text: { ...textRegular(14), margin: 16 },
});

export default show(BottomSheet, {
  hears: { onClose: closes },
  opens: true,
  common: {
    title: 'Products not added to cart',
    children: <Text style={styles.text}>The following items can not be added to the shopping cart:</Text>,
  },
  states: {
    'as high as its content': {},
    'most of the screen, closed by a swipe too': { height: 0.8, swipe: true },
    'longest text': {
      children: <Text style={styles.text}>{'This item is not available. '.repeat(120)}</Text>,
    },
  },
});
