/*
 * Holds the sizes that rows, titles and scrolling share, and draws one product's row from the
 * columns it is given. Heights and widths are computed from the font scale instead of being
 * measured, so the table can find a row or a column by arithmetic. For each column the row picks a
 * cell component by the kind of the cell. Most of these are memoized and get plain values, while
 * the count fields and the grip report back through the table's handlers.
 */
import { memo } from 'react';
import { PixelRatio, Pressable, StyleSheet, Text, View } from 'react-native';

import { CheckBox } from '#/components/controls/CheckBox';
import { TOUCH_TARGET } from '#/components/controls/IconButton';
import { PlainPicture } from '#/components/controls/PlainPicture';
import { TabInput } from '#/components/quantities/QuantityField';
import { ProductPicture, StatusMarks } from '#/components/products/ProductCells';
import { colors, normalize, textSize } from '#/foundation/theme';
import { keepsTouch } from '#/foundation/touch';
import { kindsShown } from '#/offline/counts';
import type { Login } from '#/offline/counts';
import type { ProductRow } from '#/offline/schema';
import { useLoginInfo } from '#/store/signedIn';
import { a11yLabel } from '#/texts/labels';

import { countField, CountingProps } from '../../products/ProductCounts';
import { marksOf } from '../../products/ProductInfo';
import { shared } from '../styles';
import { ShownColumn, TableMode, unitLines } from './columns';

/**
 * It occurs three times in a row's height: above, between and below the two fields.
 */
const gap = 4;
/**
 * Never lower than a touch target, and higher once enlarged text needs it: a text size of 16 at a
 * font scale of 2 needs 1.5 * 16 * 2 = 48.
 */
const lineHeight = Math.max(TOUCH_TARGET, Math.ceil(1.5 * textSize(15) * PixelRatio.getFontScale()));
/** Two count fields. It is the same for all rows, so that a row's place follows from its number. */
export const rowHeight = 2 * lineHeight + 3 * gap;

/**
 * Scales the design width by the font, so that enlarged text still fits. A scaled size of 88 at a
 * font scale of 1.1 gives 97 + 20 = 117, of which the padding in `cellStyle` takes 16.
 */
const cellWidth = ({ width }: ShownColumn) => Math.ceil(textSize(width) * PixelRatio.getFontScale()) + 20;
/**
 * Adds up the widths after rounding, so that the sum matches the cells as drawn. No columns give
 * 0, as needed for the left edge of a first column.
 */
export const widthOf = (columns: readonly ShownColumn[]) =>
  columns.reduce((sum, column) => sum + cellWidth(column), 0);
export const cellStyle = (column: ShownColumn) => ({ width: cellWidth(column), paddingHorizontal: 8 });

type Counting = Omit<CountingProps, 'canEmpty'>;

type TableRowProps = Counting & {
  mode: TableMode;
  columns: readonly ShownColumn[];
  hasGrips: boolean;
  isChosen: boolean;
  isLifted: boolean;
  /** Without it the row has no check box. */
  selectProd?: (row: ProductRow) => void;
  /**
   * `index` is the row's place in the list; `y` is the finger's place on the page, not within the
   * row.
   */
  lift: (index: number, y: number) => void;
  releaseGrip: () => void;
};

/** The cells get texts, not the row: a count renders only those that it changes. */
export const TableRow = memo(function TableRow(props: TableRowProps) {
  const { row, index, mode, columns, isChosen, selectProd, lift, releaseGrip, edit, enter, leave } = props;
  const login = useLoginInfo();
  // Also the label of the check box and part of the grip's, hence a text even where the
  // description is null.
  const name = row.productDescription ?? '';

  // The cells that are plain strings must be dealt with first, because `in` throws on a string.
  function renderCell(column: ShownColumn) {
    const { key, cell } = column;
    if (cell === 'counts') return <Counts key={key} {...{ column, row, index, login, edit, enter, leave }} />;
    if (cell === 'description') return <Description key={key} {...{ column, name }} uri={row.imageUrl} />;
    if (cell === 'attributes')
      return <Attributes key={key} column={column} list={row.productAttributeList} />;
    if ('field' in cell) return <TextCell key={key} column={column} text={String(row[cell.field] ?? '')} />;
    // A product with a single kind leaves `eaches` undefined, which drops the second line; an
    // empty text would keep it as a blank one.
    const [cases = '', eaches] = unitLines(cell.byUnit, row, login, mode);
    return <UnitCell key={key} {...{ column, cases, eaches }} isSpread={mode === 'taking'} />;
  }

  // The order of the styles matters, as later ones win: the highlight of a chosen row covers the
  // stripe, and the look of a lifted row covers both.
  return (
    <View
      style={[
        styles.row,
        index % 2 === 1 && shared.stripe,
        isChosen && styles.chosen,
        props.isLifted && styles.lifted,
      ]}
    >
      {props.hasGrips && <Grip {...{ name, index, lift, releaseGrip }} />}
      {selectProd && (
        <CheckBox label={name} checked={isChosen} onPress={() => selectProd(row)}>
          {null}
        </CheckBox>
      )}
      {columns.map(renderCell)}
    </View>
  );
});

type GripProps = Pick<TableRowProps, 'index' | 'lift' | 'releaseGrip'> & { name: string };

/**
 * Lifts only after a press of 300 ms, so a short touch doesn't start a drag. `onPressOut` also
 * follows such a short touch, so `releaseGrip` gets called without a `lift` before it.
 */
const Grip = memo(function Grip({ name, index, lift, releaseGrip }: GripProps) {
  return (
    <Pressable
      role="button"
      aria-label={`${name}, ${a11yLabel('drag')}`}
      tabIndex={-1}
      delayLongPress={300}
      onLongPress={({ nativeEvent }) => lift(index, nativeEvent.pageY)}
      onPressOut={releaseGrip}
      style={[styles.grip, keepsTouch]}
    >
      <PlainPicture picture="DraggableDots" edge={normalize(18)} />
    </Pressable>
  );
});

type CellProps = { column: ShownColumn };

/**
 * The text is compared by value, so a new row object with the same text doesn't render the cell.
 * That works only while `column` stays the same object, which the table's memoized columns
 * provide.
 */
const TextCell = memo(function TextCell({ column, text }: CellProps & { text: string }) {
  return (
    <Text numberOfLines={2} style={[shared.cellText, cellStyle(column), { textAlign: column.align }]}>
      {text}
    </Text>
  );
});

type UnitCellProps = CellProps & {
  cases: string;
  eaches?: string;
  /** Beside the count fields. */ isSpread: boolean;
};

/**
 * A blank stands in for an empty text to hold the height of its line; otherwise the each's text
 * would move up to the case's place. Spread, a line is as high as a count field and has the same
 * gap, so both texts stand level with their fields.
 */
const UnitCell = memo(function UnitCell({ column, cases, eaches, isSpread }: UnitCellProps) {
  const style = [shared.cellText, { textAlign: column.align }, isSpread && styles.spread];
  return (
    <View style={[styles.lines, cellStyle(column)]}>
      <Text numberOfLines={1} style={style}>
        {cases || ' '}
      </Text>
      {eaches !== undefined && (
        <Text numberOfLines={1} style={style}>
          {eaches || ' '}
        </Text>
      )}
    </View>
  );
});

const Description = memo(function Description({
  column,
  name,
  uri,
}: CellProps & { name: string; uri: string | null }) {
  return (
    <View style={[styles.description, cellStyle(column)]}>
      <View>
        <ProductPicture uri={uri} size={48} isRound />
      </View>
      <Text numberOfLines={2} style={[shared.cellText, styles.name]}>
        {name}
      </Text>
    </View>
  );
});

/**
 * Takes the stored string, which `memo` can compare by value, and derives the marks only when it
 * renders.
 */
const Attributes = memo(function Attributes({ column, list }: CellProps & { list: string | null }) {
  return (
    <View style={cellStyle(column)}>
      <StatusMarks marks={marksOf({ productAttributeList: list })} />
    </View>
  );
});

/**
 * Not memoized, since it needs the row itself, which a count changes. `onChangeText` comes after
 * the spread, so it wins over one that `countField` might supply.
 */
const Counts = ({ column, login, edit, ...counting }: CellProps & Counting & { login: Login }) => (
  <View style={[styles.lines, cellStyle(column)]}>
    {kindsShown(counting.row, login).map((kind) => (
      <View key={kind} style={styles.field}>
        <TabInput
          isInventory
          {...countField(counting, kind, login)}
          onChangeText={(typed) => edit(counting.row, kind, { typed })}
        />
      </View>
    ))}
  </View>
);

/**
 * The row's height is fixed to `rowHeight`, whatever its cells contain; the list's layout and the
 * drag count on it.
 */
const styles = StyleSheet.create({
  row: { height: rowHeight, flexDirection: 'row', alignItems: 'center', userSelect: 'none' },
  chosen: { backgroundColor: colors.highlight },
  lifted: { backgroundColor: colors.white, boxShadow: `inset 0 0 0 2px ${colors.blueShade}` },
  grip: { width: TOUCH_TARGET, height: '100%', alignItems: 'center', justifyContent: 'center' },
  lines: { gap },
  spread: { lineHeight },
  field: { height: lineHeight, flexDirection: 'row', backgroundColor: colors.white },
  description: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { flex: 1, fontSize: textSize(14) },
});
