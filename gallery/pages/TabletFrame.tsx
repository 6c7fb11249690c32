/*
 * Shows the tablet frame around a panel of test buttons, and once around two fields with the
 * keypad. The frame's surroundings are driven through the app's store: the buttons dispatch sample
 * answers, failures and changes of the connection. Since that store is shared, a press in one
 * state also reaches whatever else on the page reads it.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { Button } from '#/components/controls/Button';
import { Counter } from '#/components/quantities/QuantityField';
import { TabletFrame } from '#/components/frames/TabletFrame';
import { isTablet } from '#/foundation/device';
import type { Quantity } from '#/foundation/quantity';
import { textRegular } from '#/foundation/theme';
import { store } from '#/store/store';

import { answers, failures } from '../headerSamples';
import { Page, State, Tell } from '../show';

/**
 * Makes a state from the frame's properties; `children` is left out of the type because the panel
 * with the buttons fills that place.
 */
const inFrame = (frame: Omit<Parameters<typeof TabletFrame>[0], 'children'>): State =>
  function Framed() {
    return (
      <TabletFrame {...frame}>
        <ScrollView contentContainerStyle={styles.panel}>
          <Button buttonText="Every request fails" onButtonPress={() => failures.forEach(store.dispatch)} />
          <Button buttonText="Every request succeeds" onButtonPress={() => answers.forEach(store.dispatch)} />
          <Button
            buttonText="Lose the connection in two seconds"
            onButtonPress={() => connect(false, 2000)}
          />
          <Button buttonText="Connect" onButtonPress={() => connect(true)} />
        </ScrollView>
      </TabletFrame>
    );
  };

/**
 * The keypad is asked for only where `isTablet` is true; its Done press is reported to the
 * gallery.
 */
const WithKeypad: State = ({ tell }) => (
  <TabletFrame keypad={isTablet} onDonePress={() => tell('onDonePress')}>
    <View style={styles.panel}>
      {['Milk, case', 'Oats, case'].map((name, row) => (
        <Field key={name} {...{ name, row, tell }} />
      ))}
    </View>
  </TabletFrame>
);

/**
 * Each field holds its own value, so an entry in 'Milk, case' leaves 'Oats, case' alone.
 */
function Field({ name, row, tell }: { name: string; row: number; tell: Tell }) {
  // Null is the empty start; both handlers below replace it.
  const [value, setValue] = useState<Quantity>(null);
  return (
    <Counter
      name={name}
      value={value}
      position={[row, 0]}
      onChangeText={(text) => {
        // Typed text is reported and then kept, while a press on the counter is kept without a
        // report.
        tell('onChangeText', text);
        setValue(text);
      }}
      onPressCounter={(_, next) => setValue(next)}
    />
  );
}

/**
 * Without a delay the dispatch still goes through a timer, so it runs after the press handler has
 * returned. `connect(false, 2000)` leaves two seconds to get to the part to be watched.
 */
const connect = (payload: boolean, delay = 0) =>
  setTimeout(() => store.dispatch({ type: 'NETWORK_STATE_CHANGE', payload }), delay);

const styles = StyleSheet.create({
  panel: { padding: 16, gap: 12, alignItems: 'flex-start' },
  text: textRegular(16),
});

/**
 * Written out as a page, because the frame needs children and `show` passes on only plain
 * properties.
 */
export default {
  states: {
    'of a home': inFrame({}),
    'with a notice in the place of the header': inFrame({
      notice: <Text style={styles.text}>Automatic sync is off.</Text>,
    }),
    'accounts icon without an action': inFrame({ accountHide: 'action' }),
    'with the keypad': WithKeypad,
    'of one task': inFrame({ task: { title: 'Assign Barcode', back: () => {} } }),
  },
  wide: true,
  height: 420,
} satisfies Page;
