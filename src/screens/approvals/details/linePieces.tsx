import { useEffect, useSyncExternalStore } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { AddItemNote } from '#/components/products/AddItemNote';
import { ProductPicture } from '#/components/products/ProductCells';
import { isTablet } from '#/foundation/device';
import { colors, textBold, textRegular, textSize } from '#/foundation/theme';
import type { Draft, DraftLine } from '#/ordering/draft';
import { canBeOrdered, UnitKind, unitLabel } from '#/ordering/productRow';
import { useIsOnline } from '#/store/online';
import { translate } from '#/texts';

import { useShownUnits } from '../ProductPieces';
import type { Notes } from './notes';

// Pieces shared by the phone's and the tablet's lines. Each subscribes to its own fields of the draft, so a digit
// re-renders only a counter.

export type LineProps = { draft: Draft; line: DraftLine };

/** One field of a listed line, as it is now. */
export function useDraftLine<Field extends keyof DraftLine>({ draft, line }: LineProps, field: Field) {
  return useSyncExternalStore(draft.lines.subscribe, () => (draft.lines.get()[line.index] ?? line)[field]);
}

/** A replacement takes the row over, so the list keeps its place. */
export const keyOfLine = ({ index }: DraftLine) => String(index);

export const useIsLocked = (line: DraftLine) => !useIsOnline() || !canBeOrdered(line);

export function LineNote({ notes, ...props }: LineProps & { notes: Notes }) {
  const { index } = props.line;
  const status = useDraftLine(props, 'itemNoteStatus');
  const text = useDraftLine(props, 'previousOrderItemNote');
  const isStored = useDraftLine(props, 'isOrderNotesApiToBeCalled');
  // A note box that unmounts (by scrolling, searching or with its screen) gets no blur event.
  useEffect(() => () => notes.commit(index), [notes, index]);
  return (
    <AddItemNote
      status={status}
      data={text}
      isApiToBeCalled={isStored}
      onChangeText={(typed) => notes.type(index, typed)}
      onChangeItemNote={({ data }) => notes.saveNote(index, data ?? '')}
    />
  );
}

/** Below a replacement. Phones name the submitted quantities, tablets those that it had when it was replaced. */
export function PreviousItem({ original }: { original: DraftLine }) {
  const units = useShownUnits(original);
  function quantityText(unit: UnitKind) {
    const label = unitLabel(original, unit);
    const [submitted, last] =
      unit === 'cs'
        ? [original.previousOrderedCaseQuantity, original.cartCaseQuantity]
        : [original.previousOrderedEachQuantity, original.cartEachQuantity];
    return isTablet ? `${translate('Qty')}: ${last || 0}${label}` : `${submitted ?? 0} ${label}`;
  }
  return (
    <View style={styles.previous}>
      <Text style={styles.tag}>{translate('PREVIOUSITEM')}</Text>
      <View style={styles.product}>
        <View style={styles.dimmed}>
          <ProductPicture uri={original.imageName} size={48} />
        </View>
        <View style={styles.texts}>
          <Text style={[styles.text, styles.name]}>{original.productDescription}</Text>
          {units.map((unit) => (
            <Text key={unit} style={styles.text}>
              {quantityText(unit)}
            </Text>
          ))}
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  previous: { gap: 8, paddingTop: 10, borderTopWidth: 1, borderTopColor: colors.rule },
  tag: {
    alignSelf: 'flex-start',
    paddingHorizontal: 8,
    paddingVertical: 3,
    backgroundColor: colors.grayScale1,
    ...textBold(11, colors.grayScale3),
  },
  product: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  /** Only the picture is dimmed: text at half opacity could not be read. */
  dimmed: { opacity: 0.5 },
  texts: { flex: 1, gap: 2 },
  text: textRegular(12, colors.grayScale3),
  name: { fontSize: textSize(14) },
});
