/*
 * Shows the input fields for one entry of a rejection and reports edits to its owner, keeping no
 * state itself. An entry with an `item` gets a counter for the received quantity, and a partial
 * rejection adds one for the rejected quantity. Counter edits go out through `change` as functions
 * from entry to entry, while the reason is chosen elsewhere after `onPick`. The rules on
 * quantities and reasons come from the rejection module.
 */
import { ComponentProps } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { MaterialTouchable } from '#/components/fields/MaterialTouchable';
import { Counter } from '#/components/quantities/QuantityField';
import { dialogTexts } from '#/components/layers/Dialog';
import type { RejectionMode } from '#/components/navigation';
import { numberOf } from '#/foundation/quantity';
import { colors } from '#/foundation/theme';
import type { UnitKind } from '#/ordering/productRow';
import { translate } from '#/texts';

import { unitText } from '../productPieces';
import { canRejectMore, Entry, isOverRejected, needsReason, withRejected } from './rejection';

type EntryFieldsProps = {
  entry: Entry;
  from: RejectionMode;
  /**
   * Spreads the entry that `change` passes in, not the rendered one, so other fields keep their
   * current values. The rejected quantity is not adjusted here.
   */
  cap: number;
  /**
   * `changed` should build on its argument and return a new entry, as the calls below do.
   */
  change: (unit: UnitKind, changed: (entry: Entry) => Entry) => void;
  isPicking: boolean;
  onPick: (unit: UnitKind) => void;
};

/** The counters and the reason of the cases or the eaches; of the whole delivery, the reason alone. */
export function EntryFields({ entry, from, cap, change, isPicking, onPick }: EntryFieldsProps) {
  const { unit, item } = entry;
  // `||` rather than `??`, so an empty unit of measure also falls back to the short name of the
  // unit.
  const measure = item?.receivedUnitOfMeasure || unitText(unit);
  const setReceived = (received: number) => change(unit, (now) => ({ ...now, received }));
  return (
    <View style={styles.entry}>
      {item && (
        <LabelledCounter
          name={`${translate('received')} ${measure}`}
          value={entry.received}
          cap={cap}
          onChangeText={(text) => setReceived(numberOf(text))}
          onPressCounter={(_, next) => setReceived(next ?? 0)}
        />
      )}
      {from === 'PARTIAL_REJECTION' && (
        <LabelledCounter
          name={`${translate('rejected')} ${measure}`}
          value={entry.rejected}
          cap={cap}
          addDisabled={!canRejectMore(entry)}
          showErrorBorder={isOverRejected(entry)}
          onChangeText={(text) => change(unit, (now) => withRejected(now, numberOf(text), 'typing'))}
          onPressCounter={(action, next) => change(unit, (now) => withRejected(now, next ?? 0, action))}
        />
      )}
      <MaterialTouchable
        label={item ? `${translate('SelectReason')} (${measure.toUpperCase()})` : translate('SelectReason')}
        showStar={!item}
        value={entry.reason?.rejectionReasonName ?? ''}
        placeholder={translate('filledText')}
        isDisabled={!needsReason(entry, from)}
        onPressInput={() => onPick(unit)}
        inputFocus={isPicking}
        changeColorOnFocus
        showDropDown
        style={styles.reason}
      />
    </View>
  );
}

/**
 * The name is both the visible label and the counter's own name, so the two can't differ. The two
 * flags follow the spread and therefore hold whatever the caller passes.
 */
const LabelledCounter = (props: ComponentProps<typeof Counter>) => (
  <View style={styles.counter}>
    <Text style={[dialogTexts.message, dialogTexts.bold]}>{props.name}</Text>
    <Counter {...props} isInventory minusDisabledOnZero />
  </View>
);

const styles = StyleSheet.create({
  entry: { gap: 8, paddingBottom: 16, borderBottomWidth: 1, borderBottomColor: colors.rule },
  counter: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
  },
  reason: { marginTop: 10 },
});
