import { StyleSheet, Text, View } from 'react-native';

import { TextField } from '#/components/fields/TextField';
import { colors, normalize, textBold } from '#/foundation/theme';
import { translate } from '#/texts';

/** Names a field in capitals. */
export const Caption = ({ text, isRequired = false }: { text: string; isRequired?: boolean }) => (
  <Text style={styles.caption}>
    {text.toUpperCase()}
    {isRequired && <Text style={styles.star}>*</Text>}
  </Text>
);

/** The note that a receipt needs when it is made without an order, and when it is closed. */
export const DeliveryNotes = (props: { value: string; onChangeText: (notes: string) => void }) => (
  <View style={styles.notes}>
    <Caption text={translate('deliveryNotes')} isRequired />
    <TextField
      {...props}
      aria-label={translate('deliveryNotes')}
      placeholder={translate('typeHere')}
      maxLength={100}
      multiline
      height={normalize(96)}
      changeColorOnFocus
    />
  </View>
);

const styles = StyleSheet.create({
  notes: { gap: 6 },
  caption: textBold(12, colors.grayScale3),
  star: { color: colors.errorText },
});
