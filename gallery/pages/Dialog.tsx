/*
 * Shows the dialog with just a cross, with buttons, at a set width and with long content. The
 * buttons' own handlers do nothing here; closing is heard through `onClose`. The long body repeats
 * a 48-character sentence 60 times, 2,880 characters, to outgrow the screen.
 */
import { StyleSheet, Text } from 'react-native';

import { Dialog } from '#/components/layers/Dialog';
import { textRegular } from '#/foundation/theme';

import { closes, show } from '../show';

/**
 * Gives the plain text children the app's regular font at size 14.
 */
const styles = StyleSheet.create({
  text: textRegular(14),
});

export default show(Dialog, {
  hears: { onClose: closes },
  opens: true,
  common: {
    title: 'Close receipt',
    children: <Text style={styles.text}>All items have been received.</Text>,
  },
  states: {
    'with a cross only': {},
    'with buttons': {
      buttons: [
        { text: 'REVIEW', outlined: true, onPress: () => {} },
        { text: 'CLOSE RECEIPT', disabled: true, onPress: () => {} },
      ],
    },
    wide: { width: 640 },
    'longest text': {
      title: 'Close the receipt of the delivery that came without an order on Friday afternoon',
      children: (
        <Text style={styles.text}>{'All items have been received and counted twice. '.repeat(60)}</Text>
      ),
      buttons: [{ text: 'CLOSE RECEIPT', onPress: () => {} }],
    },
  },
});
