import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { isTablet } from '#/foundation/device';
import { heightScale, textRegular } from '#/foundation/theme';
import { translate } from '#/texts';

import { EntryFrame } from '../fields/EntryFrame';
import { Counter } from '../quantities/QuantityField';

type ListTimesProps = {
  /** How many times the list is in the cart already: pressing the button with the same number would change nothing. */
  inCart?: number;
  /** Where the parent keeps the number, from one opening to the next. */
  kept?: readonly [times: number, setTimes: (times: number) => void];
  buttonText: string;
  onClose: () => void;
  onSubmit: (times: number) => void;
};

/** How many times a whole shopping list goes into the cart: in a sheet on phones, in a dialog on tablets. */
export function ListTimes({ inCart, kept, buttonText, onClose, onSubmit }: ListTimesProps) {
  const own = useState(inCart ?? 1);
  const [times, setTimes] = kept ?? own;
  const message = translate('ShoppingListHowManyAdd');
  return (
    <EntryFrame
      title={isTablet ? translate('addShoppingListToCart') : message}
      buttonText={buttonText}
      disabled={times === 0 || times === inCart}
      onSubmit={() => onSubmit(times)}
      onClose={onClose}
    >
      {isTablet && <Text style={styles.message}>{message}</Text>}
      <View style={styles.counter}>
        <Counter
          name={translate('ShoppingLists')}
          value={times}
          isShoppingAllList
          onChangeText={(text) => setTimes(Number(text))}
          onPressCounter={(_, next) => setTimes(next ?? 0)}
        />
      </View>
    </EntryFrame>
  );
}

const styles = StyleSheet.create({
  message: textRegular(14),
  counter: { alignItems: 'center', marginTop: heightScale(isTablet ? 16 : 0) },
});
