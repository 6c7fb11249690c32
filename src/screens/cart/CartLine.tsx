import { memo, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';

import type { CartLine as Line } from '#/api/cart';
import { TextLink } from '#/components/controls/TextLink';
import { openProductDetails } from '#/components/navigation';
import { AddItemNote } from '#/components/products/AddItemNote';
import { counterOf, UnitPrice } from '#/components/products/CartCounters';
import { ProductPicture, ProductRow, QuantityRow } from '#/components/products/ProductCells';
import { isTablet } from '#/foundation/device';
import { lineTotal, numberOf } from '#/foundation/quantity';
import type { CartQuantities } from '#/ordering/cartEdits';
import { useCartQuantities } from '#/ordering/cartWrites';
import { nameFor, rowKey, unitsOf } from '#/ordering/productRow';
import { currencyFormat } from '#/session/prices';
import { useIsOnline } from '#/store/online';
import { translate } from '#/texts';

import type { CartNotes } from './cartNotes';
import { LineFacts } from './pieces';
import type { Cart } from './useCart';

export type LineAction = { displayName: string; onPressAction: () => void };

type CountersProps = Pick<Cart, 'changeQuantities' | 'focusLine'> & {
  line: Line;
  askedAt: number;
  /** In the list, for Next and the keypad. */
  index: number;
};

type CartLineProps = CountersProps &
  Pick<Cart, 'deleteLine' | 'saveForLater'> & {
    notes: CartNotes;
    takesNotes: boolean;
    /** Makes room below a row for its note box. */
    revealNote: (index: number) => void;
    /** Phones offer the actions in a menu, tablets as links. */
    openMenu: (actions: readonly LineAction[]) => void;
  };

export const CartLine = memo(function CartLine(props: CartLineProps) {
  const { line, askedAt, index, notes, takesNotes, revealNote, openMenu } = props;
  const { changeQuantities, focusLine, deleteLine, saveForLater } = props;
  const note = useSyncExternalStore(notes.all.subscribe, () => notes.all.get()[rowKey(line)]);
  const isNoteOpen = note?.isOpen ?? false;
  const openDetails = () => openProductDetails({ data: line, fromCart: true });

  function addNote() {
    revealNote(index);
    notes.open(line);
  }
  const actions: LineAction[] = [
    ...(takesNotes && !isNoteOpen
      ? [{ displayName: translate('AddItemNotes'), onPressAction: addNote }]
      : []),
    { displayName: translate('saveForLater'), onPressAction: () => void saveForLater(line) },
    { displayName: translate('Delete'), onPressAction: () => void deleteLine(line) },
  ];

  return (
    <ProductRow
      picture={<ProductPicture uri={line.imageName} size={72} onPress={openDetails} />}
      facts={
        <LineFacts
          product={line}
          onPress={openDetails}
          onMenu={isTablet ? undefined : () => openMenu(actions)}
        />
      }
      quantities={<Counters {...{ line, askedAt, index, changeQuantities, focusLine }} />}
    >
      <AddItemNote
        isItemNoteText
        data={note?.text}
        status={isNoteOpen}
        isApiToBeCalled={note?.held !== ''}
        onChangeText={(text) => notes.type(line, text)}
        onChangeItemNote={({ data }) => notes.save(line, data)}
      />
      {isTablet && (
        <View style={styles.links}>
          {[...actions].reverse().map(({ displayName, onPressAction }) => (
            <TextLink
              isInline
              key={displayName}
              text={displayName}
              name={nameFor(line, displayName)}
              onPress={onPressAction}
            />
          ))}
        </View>
      )}
    </ProductRow>
  );
});

/** A separate component, so that a digit re-renders nothing else of the line. */
function Counters({ line, askedAt, index, changeQuantities, focusLine }: CountersProps) {
  const quantities = useCartQuantities(line, askedAt);
  const isLocked = !useIsOnline() && isTablet;
  const onChange = (next: CartQuantities, isTyped: boolean) => changeQuantities(line, next, isTyped);
  return unitsOf(line).map((unit, column) => {
    const counter = counterOf({ row: line, quantities, onChange }, unit);
    const amount = currencyFormat(lineTotal(line, unit, counter.value) ?? 0, true);
    return (
      <QuantityRow
        key={unit}
        price={<UnitPrice row={line} unit={unit} prices="service" />}
        counter={{
          ...counter,
          position: [index, column],
          showTrash: isTablet && numberOf(counter.value) <= 1,
          onFocus: () => focusLine(line),
          onBlur: () => focusLine(null),
        }}
        locked={isLocked}
        total={
          isTablet && line.pricesNotAvailable ? undefined : { label: `*${translate('Total1')}`, text: amount }
        }
      />
    );
  });
}

const styles = StyleSheet.create({
  links: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 28, marginVertical: -8 },
});
